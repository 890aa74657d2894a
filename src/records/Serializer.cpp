/*
 * Writes a record with all it refers to into one file, and builds it again from there. The Saved
 * tables name the members of a class; Saving and Loading both walk these rows, so a new member
 * needs one row and no further code if its type has a save and a load. Between records and bytes
 * stands an ObjectGraph, a list of objects that refer to each other by number, counted from 1,
 * with 0 for none. Save fills the whole graph before it touches the file, and Load hands out a
 * record only when it has been read completely.
 */
#include "records/Serializer.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <tuple>
#include <unordered_map>
#include <utility>

#include "base/Enumerators.h"
#include "base/Log.h"
#include "engine/system/Storage.h"
#include "records/CampaignRecords.h"
#include "records/Friend.h"
#include "records/ObjectGraph.h"

namespace carrom {
namespace {

// How a record is kept: the name of its class, and a row for each member with its name in the file.
template <class T>
struct Saved;

// Owner is the class that declares the member, so a row of CurrentUser can hold a pointer to a
// member of Friend; it applies to the derived record just as well.
template <class Owner, class Member>
struct Row {
  const char* name;
  Member Owner::*member;
};
template <class Owner, class Member>
Row(const char*, Member Owner::*) -> Row<Owner, Member>;

template <>
struct Saved<CurrentUser> {
  static constexpr const char* name = "Carrom.Structs.CurrentUser";
  // Loading finds a value by the text in its row. A changed text makes it skip the value in files
  // written before, without an error, while rows can change their order and the C++ members their
  // names.
  static constexpr std::tuple rows = {
      Row{"m_Jid", &Friend::FriendJid},
      Row{"m_Id", &Friend::FriendId},
      Row{"m_Level", &Friend::Level},
      Row{"m_XP", &Friend::Xp},
      Row{"m_XPNextLevel", &Friend::xpNextLevel},
      Row{"m_Wins", &Friend::Wins},
      Row{"m_Loses", &Friend::Loses},
      Row{"m_WinStreak", &Friend::WinStreak},
      Row{"m_potScored", &Friend::PotScored},
      Row{"m_avatarImage", &Friend::AvatarImage},
      Row{"Gender", &Friend::Gender},
      Row{"Money", &Friend::Money},
      Row{"Hash", &Friend::Hash},
      Row{"m_status", &Friend::m_status},
      Row{"imageUrl", &Friend::ImageUrl},
      Row{"isMidWaySprite", &Friend::IsMidWaySprite},
      Row{"isGlobalFriend_", &Friend::isGlobalFriend},
      Row{"IsSelected_", &Friend::IsSelected},
      Row{"name_", &Friend::FriendName},
      Row{"money_", &CurrentUser::Money},
      Row{"gems_", &CurrentUser::gems},
  };
};

// Without rows this isn't Kept, so a Gender goes to the overloads for enumerations.
template <>
struct Saved<Gender> {
  static constexpr const char* name = "Gender";
};

template <>
struct Saved<SinglePlayerCampaignInfo> {
  static constexpr const char* name = "Carrom.Structs.SinglePlayerCampaignInfo";
  static constexpr std::tuple rows = {
      Row{"World_", &SinglePlayerCampaignInfo::World},
      Row{"worldCount_", &SinglePlayerCampaignInfo::worldCount},
      Row{"PlayedCount_", &SinglePlayerCampaignInfo::PLayedCount},
      Row{"hashKey_", &SinglePlayerCampaignInfo::HashKey},
      Row{"WorldUpdate", &SinglePlayerCampaignInfo::WorldUpdate},
      Row{"allModeDescription_", &SinglePlayerCampaignInfo::AllModeDescriptionData},
      Row{"CurrentLevel", &SinglePlayerCampaignInfo::CurrentLevel},
      Row{"CurrentWorld", &SinglePlayerCampaignInfo::CurrentWorld},
      Row{"UpdatedFromServer", &SinglePlayerCampaignInfo::UpdatedFromServer},
      Row{"PropertyChanged", &SinglePlayerCampaignInfo::PropertyChanged},
  };
};

template <>
struct Saved<SinglePlayerCampaignWorld> {
  static constexpr const char* name = "Carrom.Structs.SinglePlayerCampaignWorld";
  static constexpr std::tuple rows = {
      Row{"timerMode", &SinglePlayerCampaignWorld::timerMode},
      Row{"ModeType_", &SinglePlayerCampaignWorld::ModeType},
      Row{"LevelDataList_", &SinglePlayerCampaignWorld::LevelDataList},
      Row{"worldNumber_", &SinglePlayerCampaignWorld::worldNumber},
      Row{"PropertyChanged", &SinglePlayerCampaignWorld::PropertyChanged},
  };
};

template <>
struct Saved<SinglePlayerCampaignInfoData> {
  using Level = SinglePlayerCampaignInfoData;
  static constexpr const char* name = "Carrom.Structs.SinglePlayerCampaignInfoData";
  static constexpr std::tuple rows = {
      Row{"mode_id_", &Level::mode_id},
      Row{"gameModeName_", &Level::gameModeName},
      Row{"starRating_", &Level::starRating},
      Row{"levelNumber_", &Level::levelNumber},
      Row{"raylength_", &Level::raylength},
      Row{"TotalTimeAllocated_", &Level::TotalTimeAllocated},
      Row{"NumberOfCarromensToWin_", &Level::NumberOfCarromensToWin},
      Row{"NumberOfShots_", &Level::NumberOfShots},
      Row{"NumberOfWhiteCarromens_", &Level::NumberOfWhiteCarromens},
      Row{"NumberOfBlackCarromens_", &Level::NumberOfBlackCarromens},
      Row{"NumberOfQueen_", &Level::NumberOfQueen},
      Row{"ScoreRestrictor_", &Level::ScoreRestrictor},
      Row{"ArrayOfPotsActive_", &Level::ArrayOfPotsActive},
      Row{"ArrayOfTimersForPockets_", &Level::ArrayOfTimersForPockets},
      Row{"DictionaryOfPotsAssociatedWithCarromens_", &Level::DictionaryOfPotsAssociatedWithCarromens},
      Row{"regionBeanData_", &Level::regionBeanData},
      Row{"NeedToUpdateServer_", &Level::NeedToUpdateServer},
      Row{"worldNumberLevelBelongsTo_", &Level::worldNumberLevelBelongsTo},
      Row{"ModeType", &Level::ModeType},
      Row{"IsCurrentLevel", &Level::IsCurrentLevel},
  };
};

template <>
struct Saved<SinglePlayerCampaignGameType> {
  static constexpr const char* name = "SinglePlayerCampaignGameType";
};

template <>
struct Saved<AssociatedCarromensWithPot> {
  static constexpr const char* name = "AssociatedCarromensWithPot";
  static constexpr std::tuple rows = {
      Row{"numberOfWhiteCarromenRestricted", &AssociatedCarromensWithPot::numberOfWhiteCarromenRestricted},
      Row{"numberOfBlackCarromenRestricted", &AssociatedCarromensWithPot::numberOfBlackCarromenRestricted},
  };
};

template <>
struct Saved<RegionBeanData> {
  static constexpr const char* name = "Carrom.Structs.RegionBeanData";
  static constexpr std::tuple rows = {Row{"regionBeanlist", &RegionBeanData::regionBeanlist}};
};

template <>
struct Saved<RegionBean> {
  static constexpr const char* name = "Carrom.Structs.RegionBean";
  static constexpr std::tuple rows = {
      Row{"regionNumber", &RegionBean::regionNumber},
      Row{"carromenPositionsData", &RegionBean::carromenPositionsData},
  };
};

template <>
struct Saved<CarromenData> {
  static constexpr const char* name = "Carrom.Structs.CarromenData";
  static constexpr std::tuple rows = {
      Row{"carromenType", &CarromenData::carromenType},
      Row{"carromenPositionsData", &CarromenData::carromenPositionsData},
  };
};

template <>
struct Saved<AllModeDescription> {
  static constexpr const char* name = "Carrom.Structs.AllModeDescription";
  static constexpr std::tuple rows = {
      Row{"modeDescriptionDataList", &AllModeDescription::modeDescriptionDataList}};
};

template <>
struct Saved<ModeDescriptionData> {
  static constexpr const char* name = "Carrom.Structs.ModeDescriptionData";
  static constexpr std::tuple rows = {
      Row{"mode_id", &ModeDescriptionData::mode_id},
      Row{"mode_description", &ModeDescriptionData::mode_description},
  };
};

template <class T>
concept Number = std::is_arithmetic_v<T>;
template <class T>
concept Kept = requires {
  Saved<T>::rows;
};

// Calls the action in the order of the rows. Saving relies on this: the names from classOf() and
// the values from save() are two lists that match by position.
template <class T, class Action>
void eachRow(const Action& action) {
  std::apply([&](const auto&... row) { (action(row), ...); }, Saved<T>::rows);
}

using Value = ObjectGraph::Value;
using Reference = ObjectGraph::Reference;

// The layout in the file: numbers and texts stand in their record. All else is an object of its own, to which
// the record refers: a record, an array of bytes, numbers or references, and for a map a record of two
// arrays. The value of an enumeration is a record too.
const auto enumerationMembers = std::vector<std::string>{"value__"};
const auto mapMembers = std::vector<std::string>{"keys", "values"};

// Serves for one file: the graph and the places of shared records build up during the walk.
class Saving {
 public:
  ObjectGraph graph;

  template <Kept T>
  Value save(const T& record) {
    // The empty object holds the place, so the outermost record gets number 1, where
    // Serializer::Load begins. Its members are added behind it.
    const Reference place = add({});  // before all that it refers to
    std::vector<Value> values;
    eachRow<T>([&](const auto& row) { values.push_back(save(record.*row.member)); });
    // The place is looked up by number only now, because saving the members has added objects to
    // the list in the meantime.
    graph.objects[static_cast<std::size_t>(place.id - 1)] =
        ObjectGraph::Record{classOf<T>(), std::move(values)};
    return place;
  }

 private:
  using Class = std::shared_ptr<const ObjectGraph::Class>;

  // The number is the size after adding: the first object gets 1 and stands at index 0. So 0 stays
  // free to mean none.
  Reference add(ObjectGraph::Object object) {
    graph.objects.push_back(std::move(object));
    return {static_cast<std::int32_t>(graph.objects.size())};
  }
  // Made once for each T, so all records of a class point to the same Class.
  template <class T>
  static Class classOf() {
    static const Class type = [] {
      std::vector<std::string> members;
      // Has to be decided at compile time, as eachRow() can't be compiled for an enumeration,
      // which has no rows.
      if constexpr (Enumeration<T>)
        members = enumerationMembers;
      else
        eachRow<T>([&](const auto& row) { members.emplace_back(row.name); });
      return std::make_shared<ObjectGraph::Class>(ObjectGraph::Class{Saved<T>::name, std::move(members)});
    }();
    return type;
  }

  // The value keeps its exact type, and load() demands the same one: an int member that becomes a
  // float no longer fits older files.
  template <Number T>
  Value save(T number) {
    return number;
  }
  Value save(const std::string& text) { return text; }
  Value save(const Jid& address) { return address.Str(); }
  template <class... Args>
  Value save(const Event<Args...>&) {  // who listens is not kept
    return Reference();
  }
  // The file shows no trace of the wrapper, so a member can become a Property or cease to be one
  // without a change of the layout.
  template <class T>
  Value save(const Property<T>& property) {
    return save(property());
  }
  Value save(const AvatarProperty& picture) { return save(picture.own()); }
  Value save(const PictureBytes& picture) {
    return picture ? add(ObjectGraph::Bytes{*picture}) : Reference();
  }
  // Makes a new object for each value, even for equal ones, since take() refuses an object that is
  // used twice.
  template <Enumeration T>
  Value save(T value) {
    return add(ObjectGraph::Record{classOf<T>(), {static_cast<std::int32_t>(value)}});
  }
  template <Kept T>
  Value save(const Handle<T>& record) {
    if (!record) return Reference();
    const auto known = shared_.find(record.get());
    if (known != shared_.end()) return known->second;
    // The right side runs first, so the record is known only once it is written whole. Two handles
    // to one record then give the same number, but handles must not form a circle: the walk would
    // never end.
    return shared_[record.get()] = std::get<Reference>(save(*record));
  }
  // Numbers need this overload: the template below expects a reference from each element, which an
  // int doesn't give.
  Value save(const std::vector<int>& numbers) { return add(numbers); }
  // Elements must be of a kind that is saved as an object. A list of texts would throw here, and
  // Serializer::Save would return false.
  template <class T>
  Value save(const std::vector<T>& all) {
    ObjectGraph::List list;
    for (const T& one : all) list.push_back(std::get<Reference>(save(one)));
    return add(std::move(list));
  }
  // The two arrays match by position: {3: a, 7: b} becomes the keys 3, 7 and the values a, b.
  template <class T>
  Value save(const std::map<int, T>& map) {
    static const Class type = std::make_shared<ObjectGraph::Class>(ObjectGraph::Class{"Map", mapMembers});
    std::vector<int> keys;
    std::vector<T> values;
    for (const auto& [key, value] : map) {
      keys.push_back(key);
      values.push_back(value);
    }
    std::vector<Value> both = {save(keys), save(values)};
    return add(ObjectGraph::Record{type, std::move(both)});
  }

  // Holds only records reached through a handle, by their address; they must stay alive during the
  // walk.
  std::unordered_map<const void*, Reference> shared_;
};

// Tells the class and the member that what stands in the file doesn't fit.
struct Misfit : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Makes records again from a graph. One of another class than expected, or used twice though it isn't shared,
// ends it with an exception.
class Loading {
 public:
  // Keeps a reference to the graph, which must outlive this object.
  explicit Loading(const ObjectGraph& graph) : graph_(graph), used_(graph.objects.size()) {}

  // Members are matched by name, not by position. One that the file lacks keeps the value that the
  // record was made with, and one that only the file has is ignored.
  template <Kept T>
  void load(const Value& value, T& record) {
    const auto& kept = take<ObjectGraph::Record>(value);
    if (kept.type->name != Saved<T>::name)
      throw std::runtime_error("it is no " + std::string(Saved<T>::name));
    eachRow<T>([&](const auto& row) {
      const auto& names = kept.type->members;
      const auto name = std::find(names.begin(), names.end(), row.name);
      if (name == names.end()) return;  // the file is of an older version
      try {
        load(kept.values[static_cast<std::size_t>(name - names.begin())], record.*row.member);
      } catch (const Misfit&) {
        // Passed on as it is, so the message names only the innermost place, such as
        // "Carrom.Structs.RegionBean.regionNumber: ...", and not the whole path to it. This must
        // come before the general catch, which would take a Misfit too.
        throw;
      } catch (const std::exception& error) {
        throw Misfit(Saved<T>::name + ("." + std::string(row.name)) + ": " + error.what());
      }
    });
  }

 private:
  static void expect(bool condition) {
    if (!condition) throw std::runtime_error("a record that isn't what it should be");
  }
  // Claims an object for one use. It is marked before its members are read, so a file whose
  // objects refer back to themselves ends in an exception instead of an endless descent. The
  // reference 0 is refused too; where none is allowed, the caller has to check for it first. An
  // object of another kind makes std::get throw.
  template <class T>
  const T& take(const Value& value) {
    const auto place = static_cast<std::size_t>(std::get<Reference>(value).id);
    expect(place > 0 && !used_[place - 1]);
    used_[place - 1] = true;
    return std::get<T>(graph_.objects[place - 1]);
  }

  template <Number T>
  void load(const Value& value, T& number) {
    number = std::get<T>(value);
  }
  void load(const Value& value, std::string& text) { text = std::get<std::string>(value); }
  void load(const Value& value, Jid& address) { address = Jid(std::get<std::string>(value)); }
  template <class... Args>
  void load(const Value&, Event<Args...>&) {}
  // Goes through a plain value, so the property is assigned once, and not at all if loading
  // throws.
  template <class T>
  void load(const Value& value, Property<T>& property) {
    T loaded{};
    load(value, loaded);
    property = std::move(loaded);
  }
  void load(const Value& value, AvatarProperty& picture) {
    PictureBytes loaded;
    load(value, loaded);
    picture = std::move(loaded);
  }
  void load(const Value& value, PictureBytes& picture) {
    if (std::get<Reference>(value).id != 0)
      picture = make<const std::string>(take<ObjectGraph::Bytes>(value).bytes);
  }
  template <Enumeration T>
  void load(const Value& value, T& into) {
    const auto& kept = take<ObjectGraph::Record>(value);
    expect(kept.type->name == Saved<T>::name && kept.type->members == enumerationMembers);
    const auto number = std::get<std::int32_t>(kept.values[0]);
    // Takes for granted that the enumerators count from 0 without gaps: with three of them 0 to 2
    // pass, while -1 and 3 are refused. The test for negative numbers is needed, as
    // cmp_greater_equal compares by true value and would let -1 through.
    if (number < 0 || std::cmp_greater_equal(number, enumeratorNames<T>().size()))
      throw std::runtime_error(std::to_string(number) + " is no " + Saved<T>::name);
    into = static_cast<T>(number);
  }
  template <Kept T>
  void load(const Value& value, Handle<T>& into) {
    const auto place = std::get<Reference>(value).id;
    if (place == 0) return;
    // The class is part of the key because the pointer is kept without its type. If a file refers
    // to one object as two classes, the second finds no entry here, and take() refuses the used
    // object. The reference stays valid while nested records are added, as a std::map doesn't move
    // its entries.
    auto& known = shared_[{place, Saved<T>::name}];
    if (!known) {
      auto record = std::make_shared<T>();
      load(value, *record);
      // Entered only when complete: a circle in the file finds an empty entry and fails in take().
      known = record;
    }
    into = std::static_pointer_cast<T>(known);
  }
  void load(const Value& value, std::vector<int>& numbers) { numbers = take<ObjectGraph::Numbers>(value); }
  template <class T>
  void load(const Value& value, std::vector<T>& all) {
    // Appends to what is there, unlike the overload for numbers, which replaces it.
    for (const Reference one : take<ObjectGraph::List>(value)) load(one, all.emplace_back());
  }
  template <class T>
  void load(const Value& value, std::map<int, T>& map) {
    const auto& kept = take<ObjectGraph::Record>(value);
    expect(kept.type->members == mapMembers);
    std::vector<int> keys;
    std::vector<T> values;
    load(kept.values[0], keys);
    load(kept.values[1], values);
    expect(keys.size() == values.size());
    // Of two equal keys in the file the later one wins.
    for (std::size_t i = 0; i < keys.size(); ++i) map[keys[i]] = std::move(values[i]);
  }

  const ObjectGraph& graph_;
  std::vector<bool> used_;
  // The void pointers still destroy their records properly, as a shared_ptr remembers the type it
  // was made with.
  std::map<std::pair<std::int32_t, std::string_view>, std::shared_ptr<void>> shared_;
};

}  // namespace

template <class T>
bool Serializer::Save(const std::filesystem::path& file, const T& record) {
  try {
    Saving saving;
    saving.save(record);
    // Reached only when the whole graph is built, so a record that can't be saved leaves the old
    // file untouched.
    engine::replaceFile(file, saving.graph.write());
    return true;
  } catch (const std::exception& error) {
    log(file.string() + " couldn't be saved: " + error.what());
    return false;
  }
}

template <class T>
Handle<T> Serializer::Load(const std::filesystem::path& file) {
  if (!std::filesystem::exists(file)) return {};
  try {
    const auto bytes = engine::readFile(file);
    if (!bytes) throw std::runtime_error("it can't be opened");
    const auto graph = ObjectGraph::read(*bytes);
    const auto record = make<T>();
    // The outermost record is number 1, as Saving reserves its place first. If this throws, the
    // half-filled record is dropped and the caller gets none.
    Loading(graph).load(Reference{1}, *record);
    return record;
  } catch (const std::exception& error) {
    log(file.string() + ": " + error.what());
    engine::setAside(file);
    return {};
  }
}

// The templates are defined in this file only, so another type of record needs its lines here, or
// the program won't link.
template bool Serializer::Save(const std::filesystem::path&, const CurrentUser&);
template bool Serializer::Save(const std::filesystem::path&, const SinglePlayerCampaignInfo&);
template Handle<CurrentUser> Serializer::Load(const std::filesystem::path&);
template Handle<SinglePlayerCampaignInfo> Serializer::Load(const std::filesystem::path&);

}  // namespace carrom
