#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/Base64.h"
#include "xmpp/legacy/helpers/ByteArrays.h"

namespace carrom::legacy {

// Ids and texts from a small generator, for one thread at a time. They can be foretold: none suits a secret.
class Helpers {
 public:
  static constexpr std::string_view BASE64 = Base64::kAlphabet;

  static int GetRandom();  // 0 to 32767
  static std::int64_t GetRandomSeed() { return static_cast<std::int64_t>(g_seed); }
  static void SetRandomSeed(std::uint64_t seed);
  static void InitRandom(std::u16string_view client_unique = {});  // from the text and the clock

  static std::uint32_t CreateRandomId();
  static std::uint32_t CreateRandomNonZeroId();
  // These two seed the generator first where nobody has.
  static std::string CreateRandomString(std::size_t len);
  static Bytes CreateRandomBytes(std::size_t len);  // only the first two of each whole four are drawn

  static bool IsBase64Char(char ch) { return Base64::IsBase64Char(ch); }
  static bool IsBase64Encoded(std::string_view str) { return Base64::IsBase64Encoded(str); }
  static std::uint32_t max(std::uint32_t a, std::uint32_t b) { return std::max(a, b); }
  static std::uint32_t min(std::uint32_t a, std::uint32_t b) { return std::min(a, b); }

 private:
  static inline std::uint64_t g_seed = 1;
  static inline bool s_initrandom = false;
};

struct HelperFunctions {
  // Characters drawn from the set, which must not be empty. They suit no secret either.
  static std::string GetRandomNumber(std::size_t length, std::string_view characterSet);

  // A moment for a list of messages, in seconds since 1970: the time of day, behind the weekday within a
  // week, behind day and month within the year, and else the date alone. One still to come counts as now.
  static std::string GetTimeFormat(double totalSeconds);
  static std::string GetTimeFormat(double totalSeconds, std::int64_t now);
};

// All orders of a text's characters:
//
//   all.InputSet = all.MakeCharArray("abc");
//   all.CalcPermutation(0);
class Recursion {
 public:
  std::string InputSet;
  int PermutationCount = 0;

  std::string MakeCharArray(std::string InputString);
  void CalcPermutation(std::size_t k);
  void OutputPermutation(const std::vector<int>& value);
  const std::vector<std::string>& Permutations() const { return permutations; }

 private:
  int elementLevel = -1;
  std::vector<int> permutationValue;  // for each place, from 1, which character stands there; 0: none yet
  std::vector<std::string> permutations;
};

}  // namespace carrom::legacy
