/*
 * Reads and writes the note beside a cached avatar, and builds and reads the lookup that finds a
 * picture's address. Both the note and the reply are JSON whose members are found by position, so
 * their order is part of the format. Text that can't be parsed leads to an empty address rather
 * than an exception, because memberAt and textOf pass a missing member through.
 */
#include "app/SocialPicture.h"

#include <ctime>
#include <nlohmann/json.hpp>

#include "base/LocalTime.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/system/LateFiles.h"
#include "engine/system/Storage.h"
#include "records/AppData.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

using Json = nlohmann::ordered_json;  // members are told by their place in the text

constexpr double kFreshFor = 2 * 24 * 60 * 60;  // seconds

std::filesystem::path sidecarOf(std::filesystem::path file) { return file.replace_extension(".txt"); }

// Takes null, so that calls can be nested: one missing level makes the whole path null.
const Json* memberAt(const Json* object, std::size_t place) {
  if (!object || !object->is_object() || place >= object->size()) return nullptr;
  return &*std::next(object->begin(), static_cast<std::ptrdiff_t>(place));
}

std::string textOf(const Json* member) {
  return member && member->is_string() ? member->get<std::string>() : "";
}

Json parse(std::string_view text) {
  constexpr int kDeepest = 8;  // deeper members are left out, since copying them has no bound
  return Json::parse(
      text, [](int depth, Json::parse_event_t, Json&) { return depth < kDeepest; }, false);
}

// Bytes that aren't UTF-8 are replaced, where dump would throw by default.
std::string inQuotes(std::string_view text) {
  return Json(text).dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool isRecent(const std::string& time) {
  std::tm local{};
  if (!strptime(time.c_str(), AppData::DATE_TIME_FORMAT, &local)) return false;
  // Lets mktime find out whether summer time applied; a fixed 0 could put the age off by an hour.
  local.tm_isdst = -1;
  const double age = std::difftime(std::time(nullptr), std::mktime(&local));
  // A time in the future, as after the clock was set back, isn't recent.
  return age >= 0 && age < kFreshFor;
}

}  // namespace

SocialPicture SocialPicture::read(const std::filesystem::path& file) {
  // A picture without its note counts as missing.
  const auto sidecar = readFile(sidecarOf(file));
  const CachedImage image = sidecar ? ImageCache::kept({"", file, false}) : CachedImage();
  if (!image) return {};
  const Json noted = parse(*sidecar);
  const std::string address = textOf(memberAt(&noted, 1));
  return {image.bytes, address, !address.empty() && isRecent(textOf(memberAt(&noted, 2)))};
}

void SocialPicture::writeSidecar(const std::filesystem::path& file, std::string_view account,
                                 std::string_view address) {
  const std::string now = localTimeText(AppData::DATE_TIME_FORMAT);
  // The order matters to read, which takes the address from place 1 and the time from place 2.
  replaceFileLater(sidecarOf(file),
                   std::make_shared<const std::string>("{\n\"fbid\" : " + inQuotes(account) +
                                                       ",\n\"hash\" : " + inQuotes(address) +
                                                       ",\n\"time\" : " + inQuotes(now) + "\n}"));
}

std::string SocialPicture::lookupAddress(std::string_view account) {
  const std::string base = setting("social_lookup_address");
  // A base that starts with a slash is a path below the content address; another base stands by
  // itself.
  return (base.starts_with('/') ? setting("content_address") : "") + base + "v2.1/" + escapeUrl(account) +
         "/picture?width=200&height=200&redirect=false";
}

std::optional<std::string> SocialPicture::addressIn(std::string_view lookupReply) {
  const Json reply = parse(lookupReply);
  // The address is the third member of the object that comes first in the reply.
  const std::string address = textOf(memberAt(memberAt(&reply, 0), 2));
  return address.empty() ? std::nullopt : std::optional(address);
}

}  // namespace carrom
