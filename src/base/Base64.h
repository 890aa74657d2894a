#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Text.h"

namespace carrom {

// `toBase64` and `fromBase64` in the forms that a login's mechanisms may want.
struct Base64 {
  static constexpr std::string_view kAlphabet =
      "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

  // With `lineSep`, CR LF stands between lines of 76 characters.
  static std::string encodeToString(std::string_view bytes, bool lineSep) {
    constexpr std::size_t kBytesInLine = 76 / 4 * 3;
    if (!lineSep) return toBase64(bytes);
    std::vector<std::string> lines;
    for (std::size_t at = 0; at < bytes.size(); at += kBytesInLine)
      lines.push_back(toBase64(bytes.substr(at, kBytesInLine)));
    return join(lines, "\r\n");
  }

  // --- Not reached by any flow

  static std::string encodeToChar(std::string_view bytes, bool lineSep) {
    return encodeToString(bytes, lineSep);
  }
  static std::string encodeToByte(std::string_view bytes, bool lineSep) {
    return encodeToString(bytes, lineSep);
  }
  static std::optional<std::string> decode(std::string_view text) { return fromBase64(text); }
  static std::optional<std::string> decodeFast(std::string_view text) { return fromBase64(text); }
  static bool IsBase64Char(char ch) { return kAlphabet.find(ch) != kAlphabet.npos; }  // "=" is none
  static bool IsBase64Encoded(std::string_view text) { return std::ranges::all_of(text, IsBase64Char); }
};

}  // namespace carrom
