/*
 * Checks the text helpers with tables of good and bad input: numbers, Base64, shortening, filling,
 * splitting and the parts of a Jid. Readers give an empty result for bad text instead of a partial
 * value.
 */
#include "base/Text.h"

#include <gtest/gtest.h>

#include "base/Base64.h"
#include "base/Jid.h"

using namespace carrom;

TEST(Text, ReadsNumbersWholeOrNotAtAll) {
  EXPECT_EQ(readInteger(" -42 "), -42);
  EXPECT_EQ(readDecimal("1,5"), 1.5);
  EXPECT_EQ(readDecimal("-.25e1"), -2.5);
  // One comma may stand for the decimal point, as above, but several are refused. 1e39 is beyond
  // the largest float, about 3.4e38.
  for (const char* bad : {"", "4x", "1.2.3", "NaN", "Infinity", "1,000,000", "--1", "+-1", "0x10", "1e39"})
    EXPECT_FALSE(readDecimal(bad)) << bad;
  // This is 2^63, one more than a signed 64-bit integer holds.
  EXPECT_FALSE(readInteger("9223372036854775808"));
  EXPECT_EQ(toInt("3000000000", 7), 7);
  EXPECT_EQ(writeDecimal(0.1f), "0.1");
  EXPECT_EQ(writeDecimal(-100000.f), "-100000");
  EXPECT_EQ(writeDecimal(1e-30), "1e-30");
}

TEST(Text, Base64ReadsWhatItWritesAndRefusesTheRest) {
  for (const std::string& bytes :
       {std::string(), std::string("a"), std::string("\0\xff", 2), std::string("abc"), std::string("abcd")})
    EXPECT_EQ(fromBase64(toBase64(bytes)), bytes);
  EXPECT_EQ(toBase64("ab"), "YWI=");
  for (const char* bad : {"YWI", "YW=I", "Y===", "YW$="}) {
    EXPECT_FALSE(fromBase64(bad)) << bad;
  }
}

TEST(Text, Base64BreaksItsLinesButNotAtTheEnd) {
  const std::string line(76, 'A');
  // 57 bytes fill a line of 76 characters, since 3 bytes make 4. The 58th starts a second line,
  // while 114 fill two lines with no break after them.
  const std::pair<std::size_t, std::string> cases[] = {
      {0, ""}, {57, line}, {58, line + "\r\nAA=="}, {114, line + "\r\n" + line}};
  for (const auto& [count, text] : cases) {
    const std::string bytes(count, '\0');
    EXPECT_EQ(Base64::encodeToString(bytes, true), text);
    EXPECT_EQ(Base64::encodeToString(bytes, false), replaceAll(text, "\r\n", ""));
    EXPECT_EQ(Base64::decode(text), bytes);
  }
}

TEST(Text, CutsBetweenCharactersAndFillsPatterns) {
  EXPECT_EQ(shorten("नमस्ते", 2, "…"), "नम…");
  EXPECT_EQ(shorten("ab", 2, "…"), "ab");
  // Text that was filled in is not filled again, and a place without a value stays as it is.
  EXPECT_EQ(fill("{1} of {0} {2} {", {"ten", "{0}"}), "{0} of ten {2} {");
  EXPECT_EQ(split("a,,b", ','), (std::vector<std::string>{"a", "", "b"}));
}

TEST(Jid, TakesAddressesApart) {
  const struct {
    const char *text, *node, *domain, *resource;
  } cases[] = {
      {"p1@s/r", "p1", "s", "r"}, {"t7@s", "t7", "s", ""}, {"s", "", "s", ""},   {"a@b/c@d", "a", "b", "c@d"},
      {"b/c@d", "", "b", "c@d"},  {"a@b/", "a", "b/", ""}, {"@b", "", "@b", ""}, {"", "", "", ""},
  };
  for (const auto& c : cases) {
    const Jid jid(c.text);
    EXPECT_EQ(jid.Node(), c.node) << c.text;
    EXPECT_EQ(jid.Domain(), c.domain) << c.text;
    EXPECT_EQ(jid.Resource(), c.resource) << c.text;
    EXPECT_EQ(jid.Str(), c.text);
  }
  EXPECT_EQ(Jid("a", "", "r"), Jid());
  EXPECT_EQ(Jid("a@/r").Str(), "");
  EXPECT_TRUE(Jid("a@b/x").BareEquals(Jid("a@b/y")));
  EXPECT_EQ(Jid("a@b/r").BareJid(), Jid("a@b"));
}
