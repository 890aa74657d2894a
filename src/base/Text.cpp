#include "base/Text.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>

#include "base/Base64.h"

namespace carrom {
namespace {

template <class T>
std::optional<T> readWhole(std::string_view text) {
  // `from_chars` takes no leading plus, so it is dropped here. "+-5" keeps its plus and is
  // refused; without the second check it would read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The number must reach to the end: "12a" stops at the letter and gives none. A value out of the
  // range of `T` gives none too.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return value;
}

template <class T>
std::string write(T value) {
  const T size = std::abs(value);
  // NaN and the infinities fail these comparisons and take the scientific branch.
  const bool plain = size == 0 || (size >= T(1e-5) && size < T(1e15));  // "100000", not "1e+05"
  std::array<char, 64> buffer;
  const auto result = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value,
                                    plain ? std::chars_format::fixed : std::chars_format::scientific);
  return {buffer.data(), result.ptr};
}

constexpr std::string_view kBase64 = Base64::kAlphabet;

}  // namespace

std::optional<std::int64_t> readInteger(std::string_view text) { return readWhole<std::int64_t>(trim(text)); }

std::optional<double> readDecimal(std::string_view text) {
  std::string plain(trim(text));
  // One comma is turned at most, so "1,5" is 1.5, while "1,234,5" keeps its second comma and is
  // refused. Commas are thus not separators of thousands: "1,234" is 1.234.
  if (const auto comma = plain.find(','); comma != plain.npos) plain[comma] = '.';
  const auto value = readWhole<double>(plain);
  constexpr double most = std::numeric_limits<float>::max();  // many are kept as floats, and must stay finite
  // `from_chars` accepts "inf" and "nan". An infinity exceeds the limit, and a comparison with NaN
  // is false, so both end as none.
  return value && std::abs(*value) <= most ? value : std::nullopt;
}

std::string writeDecimal(double value) { return write(value); }
std::string writeDecimal(float value) { return write(value); }

std::string writeRounded(float value) {
  char text[32];
  // Seven significant digits, not seven behind the point: 1.2345678 becomes "1.234568", and
  // 12345678 becomes "1.234568e+07".
  return {text, std::to_chars(std::begin(text), std::end(text), value, std::chars_format::general, 7).ptr};
}

int toInt(std::string_view text, int fallback) {
  const auto value = readInteger(text);
  // The text is read with 64 bits first, so "3000000000" is a valid number that doesn't fit and
  // gives the fallback instead of a wrapped value.
  const bool fits =
      value && *value >= std::numeric_limits<int>::min() && *value <= std::numeric_limits<int>::max();
  return fits ? static_cast<int>(*value) : fallback;
}
std::int64_t toLong(std::string_view text, std::int64_t fallback) {
  return readInteger(text).value_or(fallback);
}
double toDouble(std::string_view text, double fallback) { return readDecimal(text).value_or(fallback); }

bool toBool(std::string_view text) { return lower(trim(text)) == "true"; }

// The result is a view into the caller's characters and must not outlive them.
std::string_view trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\f\v";
  const auto first = text.find_first_not_of(blanks);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

std::vector<std::string> split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  for (;;) {
    const auto end = text.find(separator);
    // Without a further separator `end` is `npos`, and `substr` takes the whole rest. "a,,b" gives
    // "a", "" and "b"; "a," ends with an empty part.
    parts.emplace_back(text.substr(0, end));
    if (end == text.npos) return parts;
    text.remove_prefix(end + 1);
  }
}

std::string join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string all;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    if (i > 0) all += separator;
    all += parts[i];
  }
  return all;
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with) {
  // An empty `what` would be found at each position, and the loop would not end.
  if (what.empty()) return text;
  // The search goes on behind the inserted text, so replacing "a" with "aa" doubles each one and
  // doesn't find its own work again.
  for (auto at = text.find(what); at != text.npos; at = text.find(what, at + with.size()))
    text.replace(at, what.size(), with);
  return text;
}

std::string lower(std::string_view text) {
  std::string result(text);
  for (char& c : result)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  return result;
}

std::string shorten(std::string_view text, std::size_t most, std::string_view end) {
  std::size_t characters = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // In UTF-8 the bytes after the first of a character look like 10xxxxxx; any other byte begins
    // one. The cut is made where character `most` + 1 begins, so none is split, and a text of
    // exactly `most` characters stays whole, without `end`.
    const bool begins = (static_cast<unsigned char>(text[i]) & 0xC0) != 0x80;
    if (begins && characters++ == most) return std::string(text.substr(0, i)) + std::string(end);
  }
  return std::string(text);
}

std::string fill(std::string_view pattern, const std::vector<std::string>& arguments) {
  std::string result;
  while (!pattern.empty()) {
    const auto open = pattern.find('{');
    result += pattern.substr(0, open);
    if (open == pattern.npos) break;
    pattern.remove_prefix(open);
    const auto close = pattern.find('}');
    // `pattern` now begins with the brace: in "{1}" `close` is 2 and one character is read.
    // Arguments go straight into the result, so braces inside them are not filled.
    const auto index = close == pattern.npos ? std::nullopt : readInteger(pattern.substr(1, close - 1));
    if (index && *index >= 0 && static_cast<std::size_t>(*index) < arguments.size()) {
      result += arguments[static_cast<std::size_t>(*index)];
      pattern.remove_prefix(close + 1);
    } else {
      // Not a usable index: the brace is kept and stepped over alone, so in "{x {0}" the second
      // one is still filled.
      result += '{';
      pattern.remove_prefix(1);
    }
  }
  return result;
}

// The rows must rise, as the first that fits wins. A value equal to `highest` belongs to its row.
std::string bucket(double value, std::initializer_list<Bucket> rows, const char* above) {
  for (const auto& [highest, name] : rows)
    if (value <= highest) return name;
  return above;
}

std::string escapeUrl(std::string_view text) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string result;
  for (const char c : text) {
    // `isalnum` needs a value that isn't negative, which a plain `char` above 127 may be.
    const auto byte = static_cast<unsigned char>(c);
    if (std::isalnum(byte) || std::string_view("-_.~").find(c) != std::string_view::npos) {
      result += c;
    } else {
      result += '%';
      result += digits[byte >> 4];
      result += digits[byte & 15];
    }
  }
  return result;
}

std::string toBase64(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
    std::uint32_t group = 0;
    for (std::size_t k = 0; k < 3; ++k)
      group = group << 8 | (k < count ? static_cast<unsigned char>(bytes[i + k]) : 0);
    // `count` bytes fill `count` + 1 digits, and '=' makes up four: one byte gives two digits and
    // "==", two give three and "=".
    for (std::size_t k = 0; k < 4; ++k) text += k <= count ? kBase64[group >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

std::optional<std::string> fromBase64(std::string_view text) {
  std::string bytes;
  std::uint32_t group = 0;
  std::size_t digits = 0, padding = 0;
  for (const char c : text) {
    if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
    if (c == '=') {
      ++padding;
      continue;
    }
    const auto digit = kBase64.find(c);
    if (digit == kBase64.npos || padding > 0) return {};
    group = group << 6 | static_cast<std::uint32_t>(digit);
    if (++digits % 4 == 0) {
      for (const int shift : {16, 8, 0}) bytes += static_cast<char>(group >> shift & 255);
      group = 0;
    }
  }
  // Padding must complete a group of four. Two signs leave 2 digits, or 12 bits, of which the
  // upper 8 are a byte; one leaves 3 digits, or 18 bits, with two bytes in the upper 16. The spare
  // low bits are dropped. An empty text gives empty bytes, not none.
  if ((digits + padding) % 4 != 0 || padding > 2) return {};
  if (padding == 2) bytes += static_cast<char>(group >> 4 & 255);
  if (padding == 1) {
    bytes += static_cast<char>(group >> 10 & 255);
    bytes += static_cast<char>(group >> 2 & 255);
  }
  return bytes;
}

}  // namespace carrom
