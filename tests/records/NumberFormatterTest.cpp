/*
 * Checks how amounts are shortened and how digits are grouped, in the style of millions or of
 * lacs. If the caller names no style, the phone's own grouping of a number decides, so one test
 * replaces Device::call to play both kinds of phone.
 */
#include "records/NumberFormatter.h"

#include <gtest/gtest.h>

#include "records/DeviceHelper.h"

using namespace carrom;

TEST(NumberFormatter, ShortensAmountsByCuttingThem) {
  constexpr auto million = NumberFormatter::CurrenyType::Million, lac = NumberFormatter::CurrenyType::Lac;
  struct Case {
    NumberFormatter::CurrenyType format;
    std::int64_t amount;
    const char* text;
  };
  // Digits are cut, not rounded: 999999 gives 999.99k rather than 1M. An exact 1000 is "1k", but
  // 1005 is 1.005 thousand and cut to "1.00k". Negative amounts aren't shortened.
  for (const auto& [format, amount, text] : {Case{million, 999, "999"},
                                             {million, 1000, "1k"},
                                             {million, 1500, "1.5k"},
                                             {million, 1234, "1.23k"},
                                             {million, 1005, "1.00k"},
                                             {million, 1050, "1.05k"},
                                             {million, 999999, "999.99k"},
                                             {million, 2500000, "2.5M"},
                                             {lac, 99999, "99.99K"},
                                             {lac, 150000, "1.5L"},
                                             {lac, 12345678, "1.23Cr"},
                                             {lac, -5000, "-5000"}})
    EXPECT_EQ(NumberFormatter::FormatLongNumber(amount, format), text);
}

TEST(NumberFormatter, GroupsDigitsAndLeavesOtherTextsAlone) {
  EXPECT_EQ(NumberFormatter::FormatNumber(999), "999");
  // Lacs group the last three digits and then pairs.
  EXPECT_EQ(NumberFormatter::FormatNumber(-100000),
            NumberFormatter::getFormat() == NumberFormatter::CurrenyType::Lac ? "-1,00,000" : "-100,000");
  EXPECT_EQ(NumberFormatter::FormatNumber(std::string("12ab")), "12ab");
}

TEST(NumberFormatter, ShortensAsThePhoneGroups) {
  // Device::call is shared by the whole process, so it is put back at the end for the tests that
  // follow.
  const auto usual = Device::call;
  for (const auto& [million, text] : {std::pair("10,00,000", "1.5L"), std::pair("1,000,000", "150k")}) {
    Device::call = [grouped = million](const std::string& method, const auto&) {
      return method == "formatNumber" ? grouped : "";
    };
    // The second round expects another text for the same amount, so the style can't be remembered
    // from the first.
    EXPECT_EQ(NumberFormatter::FormatLongNumber(150000), text);
  }
  Device::call = usual;
}
