#pragma once

#include <cstdint>
#include <string>

namespace carrom {

// Amounts of chips as texts, grouped as the device's language does it: "1,000,000" or "10,00,000".
// A phone side that groups digits itself has the say.
struct NumberFormatter {
  enum class CurrenyType { Lac, Million };

  static std::string FormatNumber(std::int64_t amount);
  static std::string FormatNumber(const std::string& amount);  // a text that is no number comes back as it is
  static void SetLocale();
  static CurrenyType getFormat();

  // At most two decimals, cut and not rounded: "1.23k", "2.5M"; "99.99K", "1.5L", "1.23Cr".
  static std::string FormatLongNumber(std::int64_t amount, CurrenyType format = getFormat());
};

}  // namespace carrom
