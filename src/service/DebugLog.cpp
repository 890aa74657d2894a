/*
 * Cuts the raw bytes of each direction into whole tags and texts, and writes them indented by
 * nesting to a file and unindented to the game's log. add() appends a block to what was waiting,
 * DebugPrint() takes out the complete pieces, and the rest stays for the next block. Each
 * direction keeps its own remainder and censor mark, so the two can interleave.
 */
#include "service/DebugLog.h"

#include <algorithm>
#include <fstream>

#include "base/LocalTime.h"
#include "base/Log.h"

namespace carrom {
namespace {

constexpr std::uintmax_t kLargest = 4 << 20;
constexpr std::string_view kSecrets[] = {"auth",      "devicetoken", "deviceid",     "token",
                                         "signature", "otp",         "mobilenumber", "password"};

bool opensSecret(std::string_view tag) {  // "<prefix:name attribute=...>"
  tag.remove_prefix(std::min<std::size_t>(tag.find('<') + 1, tag.size()));
  // For "<x:Token id='1'>" the name is cut to "x:Token", then to "Token", which matches "token" as
  // case is ignored.
  std::string_view name = tag.substr(0, tag.find_first_of(" \t\r\n/>"));
  if (const auto colon = name.find(':'); colon != name.npos) name.remove_prefix(colon + 1);
  const auto same = [name](std::string_view secret) {
    return std::equal(name.begin(), name.end(), secret.begin(), secret.end(),
                      [](char a, char b) { return (a >= 'A' && a <= 'Z' ? a + 32 : a) == b; });
  };
  return std::any_of(std::begin(kSecrets), std::end(kSecrets), same);
}

std::string now() { return localTimeText("%F %T"); }

}  // namespace

void DebugLog::add(Direction& direction, std::string_view bytes) try {
  direction.waiting += bytes;
  if (direction.waiting.empty()) return;
  const std::string head = now() + "\n" + std::string(direction.title) + "\n";
  const Printed traffic = DebugPrint(direction);
  write(head + traffic.indented);
  logDetail(head + "Complete XML Packet : " + traffic.plain);
} catch (const std::exception&) {
}

DebugLog::Printed DebugLog::DebugPrint(Direction& direction) {
  Printed text;
  std::size_t start = 0;
  int indent = 2;
  const auto add = [&](std::string_view segment) {
    // The indent starts at 2 for each block, so a block that begins with several closing tags can
    // drive it below zero.
    text.indented.append(static_cast<std::size_t>(std::max(indent, 0)), ' ').append(segment);
    text.plain += segment;
  };
  const std::string_view bytes = direction.waiting;
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    if (bytes[i] == '>') {
      const std::string_view tag = bytes.substr(start, i + 1 - start);
      const bool closes = tag.starts_with("</"), whole = tag.ends_with("/>");
      if (closes) indent -= 2;
      add(tag);
      if (!closes && !whole) indent += 2;
      // The mark outlives the call, so a text that comes in a later block than its opening tag is
      // still masked.
      direction.censor = !closes && !whole && opensSecret(tag);
      start = i + 1;
    } else if (bytes[i] == '<' && i > start) {
      add(direction.censor ? "## TEXT REMOVED ##" : bytes.substr(start, i - start));
      start = i;
    }
  }
  // Must come last, since bytes is a view into this string. After "<a>he" the "he" stays waiting.
  direction.waiting.erase(0, start);
  return text;
}

void DebugLog::write(const std::string& entry) const {
  const auto file = directory_ / "logs.txt";
  std::error_code missing;
  // The limit of 4 MiB is tested before writing, so one entry can carry the file past it. A
  // missing file skips the renaming.
  if (const auto size = std::filesystem::file_size(file, missing); !missing && size > kLargest)
    std::filesystem::rename(file, directory_ / "logs.old.txt");
  std::ofstream(file, std::ios::app | std::ios::binary) << entry;
}

}  // namespace carrom
