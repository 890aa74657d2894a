#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace carrom {

// Numbers in texts, whatever the locale. Surrounding blanks are allowed, anything else around a number is
// not.
std::optional<std::int64_t> readInteger(std::string_view text);
std::optional<double> readDecimal(std::string_view text);  // point or comma; never NaN or an infinity
std::string writeDecimal(double value);  // shortest text that reads back the same, with a point
std::string writeDecimal(float value);
std::string writeRounded(float value);  // to seven digits

// A text that should be a number and isn't counts as `fallback`.
int toInt(std::string_view text, int fallback = 0);
std::int64_t toLong(std::string_view text, std::int64_t fallback = 0);
double toDouble(std::string_view text, double fallback = 0);

bool toBool(std::string_view text);  // "true" in any case; anything else is false

std::string_view trim(std::string_view text);
std::vector<std::string> split(std::string_view text, char separator);  // keeps empty parts; "" gives one
std::string join(const std::vector<std::string>& parts, std::string_view separator);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);
std::string lower(std::string_view text);  // ASCII letters only

// The first `most` characters (not bytes) of UTF-8 text, with `end` behind them when something was cut.
std::string shorten(std::string_view text, std::size_t most, std::string_view end = "");

// Puts arguments in the place of "{0}", "{1}" and so on.
std::string fill(std::string_view pattern, const std::vector<std::string>& arguments);

// The name of the first row whose value, the highest of the row, isn't exceeded; else the last one.
struct Bucket {
  double highest;
  const char* name;
};
std::string bucket(double value, std::initializer_list<Bucket> rows, const char* above);

std::string escapeUrl(std::string_view text);  // as a part of an address

std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);  // none when the text is not Base64

}  // namespace carrom
