/*
 * Writes amounts in full with grouped digits, or shortened with a unit. The phone side is asked
 * first for the grouping; when its answer is empty, commas are set here in the manner of ICU's
 * default locale. `getFormat` groups a sample number and reads the style from the result.
 */
#include "records/NumberFormatter.h"

#include <unicode/unum.h>

#include <memory>

#include "base/Text.h"
#include "records/DeviceHelper.h"

namespace carrom {
namespace {

// How many digits the groups left of the last three have.
int grouping() {
  static const int size = [] {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<UNumberFormat, decltype(&unum_close)> format(
        unum_open(UNUM_DECIMAL, nullptr, 0, nullptr, nullptr, &error), &unum_close);
    return format && unum_getAttribute(format.get(), UNUM_SECONDARY_GROUPING_SIZE) == 2 ? 2 : 3;
  }();
  return size;
}

struct Unit {
  std::int64_t size;
  const char* name;
};
// Both tables run from the largest unit down to 1, where the search in `FormatLongNumber` stops.
constexpr Unit kMillions[] = {{1'000'000, "M"}, {1'000, "k"}, {1, ""}};
constexpr Unit kLacs[] = {{10'000'000, "Cr"}, {100'000, "L"}, {1'000, "K"}, {1, ""}};

}  // namespace

std::string NumberFormatter::FormatNumber(std::int64_t amount) {
  std::string text = std::to_string(amount);
  if (std::string grouped = Device::call("formatNumber", {text}); !grouped.empty()) return grouped;
  const int first = amount < 0 ? 1 : 0;
  // With groups of two, 1000000 gets commas at 4 and at 2: "10,00,000". `first` keeps a comma from
  // following the minus sign, as in "-123".
  for (int at = static_cast<int>(text.size()) - 3; at > first; at -= grouping())
    text.insert(static_cast<std::size_t>(at), 1, ',');
  return text;
}

std::string NumberFormatter::FormatNumber(const std::string& amount) {
  const auto number = readInteger(amount);
  return number ? FormatNumber(*number) : amount;
}

void NumberFormatter::SetLocale() { Device::call("setLocale", {}); }

NumberFormatter::CurrenyType NumberFormatter::getFormat() {
  return FormatNumber(1'000'000).find("000,000") == std::string::npos ? CurrenyType::Lac
                                                                      : CurrenyType::Million;
}

std::string NumberFormatter::FormatLongNumber(std::int64_t amount, CurrenyType format) {
  // Amounts below 1,000, negative ones included, run down to the unit 1 and are written out whole.
  const Unit* unit = format == CurrenyType::Million ? kMillions : kLacs;
  while (unit->size > 1 && amount < unit->size) ++unit;
  const std::int64_t rest = amount % unit->size;
  std::string text = std::to_string(amount / unit->size);
  if (rest != 0) {
    // Adding 100 and cutting the 1 off keeps a leading zero: 1,050 leaves 50, which gives 105,
    // then "05" and "1.05k". When tenths are exact one digit is enough, as in "2.5M".
    const std::string decimals = std::to_string(100 + rest * 100 / unit->size).substr(1);
    text += '.' + decimals.substr(0, rest * 10 % unit->size == 0 ? 1 : 2);
  }
  return text + unit->name;
}

}  // namespace carrom
