#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/Event.h"

namespace carrom {

class NearbyFolder;

// The side of the app that belongs to the phone: its activity and plugins. The game calls their methods by
// name, and they call back by name. A desktop has only a few of them; the others have no effect and answer
// with an empty text.
class Phone {
 public:
  using Texts = std::vector<std::string>;

  Phone();

  std::string call(const std::string& method, const Texts& arguments = {}) const;
  // Whoever builds a feature puts in what stands for the phone's part of it.
  std::map<std::string, std::function<std::string(const Texts& arguments)>> methods;

  // A call back reaches its listeners with the next frame.
  Subscription listen(const std::string& name, std::function<void(const std::string& text)> listener);
  void callBack(std::string name, std::string text = {}) {
    coming_.emplace_back(std::move(name), std::move(text));
  }

  // True while any network is up; the machine's own counts too. "isNetworkAvailable" asks for a call back to
  // "NetworkAvailableListner" with "True" or "False"; from then on each change brings another.
  bool online() const;
  bool networkAllowed = true;  // false: as if there were none

  // From now on the games that use the same folder are near this one.
  void findNearbyIn(const std::filesystem::path& folder);

  void step();  // once a frame

 private:
  std::map<std::string, Event<const std::string&>> listeners_;
  std::vector<std::pair<std::string, std::string>> coming_;
  std::optional<bool> toldOnline_;  // none: nobody has asked
  std::int64_t lookedAt_ = 0;
  std::shared_ptr<NearbyFolder> nearby_;
};

}  // namespace carrom
