#include "xmpp/legacy/helpers/Helpers.h"

#include <unicode/datefmt.h>

#include <chrono>
#include <ctime>
#include <memory>
#include <random>

#include "base/LocalTime.h"
#include "xmpp/threads/Time.h"

namespace carrom::legacy {
namespace {

// Takes over the format.
std::string formatted(icu::DateFormat* made, std::time_t seconds) {
  const std::unique_ptr<icu::DateFormat> format(made);
  icu::UnicodeString text;
  if (format) format->format(static_cast<UDate>(seconds) * 1000, text);
  std::string utf8;
  return text.toUTF8String(utf8);
}

}  // namespace

int Helpers::GetRandom() {
  g_seed = g_seed * 214013 + 2531011;
  return static_cast<int>(g_seed >> 16 & 0x7FFF);
}

void Helpers::SetRandomSeed(std::uint64_t seed) {
  s_initrandom = true;
  g_seed = seed;
}

void Helpers::InitRandom(std::u16string_view client_unique) {
  std::uint32_t hash = 0;
  for (const char16_t code : client_unique) hash = hash * 5 + code;
  SetRandomSeed(hash ^ Time::CurrentTime());
}

std::uint32_t Helpers::CreateRandomId() {
  std::uint32_t id = 0;
  for (int shift = 0; shift < 32; shift += 8) id |= static_cast<std::uint32_t>(GetRandom() & 0xFF) << shift;
  return id;
}

std::uint32_t Helpers::CreateRandomNonZeroId() {
  std::uint32_t id = 0;
  while (id == 0) id = CreateRandomId();
  return id;
}

std::string Helpers::CreateRandomString(std::size_t len) {
  if (!s_initrandom) InitRandom();
  std::string text(len, ' ');
  for (char& letter : text) letter = BASE64[GetRandom() & 63];
  return text;
}

Bytes Helpers::CreateRandomBytes(std::size_t len) {
  if (!s_initrandom) InitRandom();
  Bytes bytes(len);
  for (std::size_t group = 0; group + 4 <= len; group += 4) {
    GetRandom();
    const int drawn = GetRandom();
    bytes[group] = static_cast<std::uint8_t>(drawn);
    bytes[group + 1] = static_cast<std::uint8_t>(drawn >> 8);
  }
  return bytes;
}

std::string HelperFunctions::GetRandomNumber(std::size_t length, std::string_view characterSet) {
  if (characterSet.empty()) throw std::invalid_argument("there are no characters to draw from");
  const std::uint32_t fiveDigits = std::random_device()() % 100000;
  const auto ticks = std::chrono::system_clock::now().time_since_epoch() / std::chrono::nanoseconds(100);
  std::mt19937 generator(fiveDigits + static_cast<std::uint32_t>(ticks));
  std::string text(length, ' ');
  for (char& letter : text) letter = characterSet[generator() % 256 % characterSet.size()];
  return text;
}

std::string HelperFunctions::GetTimeFormat(double totalSeconds) {
  return GetTimeFormat(totalSeconds, std::time(nullptr));
}

std::string HelperFunctions::GetTimeFormat(double totalSeconds, std::int64_t now) {
  constexpr const char* kDays[] = {"Su", "Mo", "Tu", "We", "Th", "Fr", "Sa"};
  constexpr const char* kMonths[] = {" Jan ", " Feb ", " Mar ", " Apr ", " May ", " Jun ",
                                     " Jul ", " Aug ", " Sep ", " Oct ", " Nov ", " Dec "};
  constexpr double kYearOne = -62135596800;
  const std::time_t moment = totalSeconds < static_cast<double>(now)
                                 ? static_cast<std::time_t>(std::max(totalSeconds, kYearOne))
                                 : now;
  const std::tm then = localTime(moment), today = localTime(now);
  using icu::DateFormat;
  if (then.tm_year != today.tm_year)
    return formatted(DateFormat::createDateInstance(DateFormat::kShort), moment);
  const std::string time = formatted(DateFormat::createTimeInstance(DateFormat::kShort), moment);
  if (then.tm_yday == today.tm_yday) return time;
  if (today.tm_yday - then.tm_yday < 7) return kDays[then.tm_wday] + (" " + time);
  return std::to_string(then.tm_mday) + kMonths[then.tm_mon] + time;
}

std::string Recursion::MakeCharArray(std::string InputString) {
  permutationValue.resize(InputString.size());
  return InputString;
}

void Recursion::CalcPermutation(std::size_t k) {
  permutationValue.at(k) = elementLevel + 1;
  if (++elementLevel == std::ssize(permutationValue)) {
    OutputPermutation(permutationValue);
  } else {
    for (std::size_t i = 0; i < permutationValue.size(); ++i)
      if (permutationValue[i] == 0) CalcPermutation(i);
  }
  --elementLevel;
  permutationValue[k] = 0;
}

void Recursion::OutputPermutation(const std::vector<int>& value) {
  std::string& order = permutations.emplace_back();
  for (const int number : value) order += InputSet.at(static_cast<std::size_t>(number) - 1);
  ++PermutationCount;
}

}  // namespace carrom::legacy
