/*
 * Checks how the phone answers calls and tells its listeners. A call returns its text at once,
 * while a callback waits until the phone is stepped, by hand or by the engine's frames.
 */
#include "platform/Phone.h"

#include <gtest/gtest.h>

#include "base/Clock.h"
#include "platform/Platform.h"

using namespace carrom;

TEST(Phone, TellsOfTheNetworkWhenAskedAndThenAtEachChange) {
  stepClockByHand();
  engine::Engine engine;
  Phone& phone = engine.add<Platform>().phone;
  std::string told;
  const auto listening =
      phone.listen("NetworkAvailableListner", [&](const std::string& text) { told += text + " "; });
  const auto pass = [&] {
    // Fifteen frames of 0.1 make 1.5 seconds.
    for (int i = 0; i < 15; ++i) engine.frame(0.1f);
    return std::exchange(told, {});
  };
  phone.networkAllowed = false;
  // Until somebody asks, even a missing network isn't told.
  EXPECT_EQ(pass(), "");
  EXPECT_EQ(phone.call("isNetworkAvailable", {"ScreenController"}), "");
  EXPECT_EQ(told, "");
  EXPECT_EQ(pass(), "False ");
  phone.networkAllowed = true;
  // The one question is enough: later changes are told unasked, and once each.
  EXPECT_EQ(pass(), "True ");
  EXPECT_EQ(pass(), "");
}

TEST(Phone, AFailingListenerKeepsNothingFromTheOthers) {
  Phone phone;
  std::string told;
  phone.methods["geturl"] = [](const Phone::Texts& texts) { return "url" + texts.at(0); };
  EXPECT_EQ(phone.call("geturl", {"1"}), "url1");
  // A method that nobody has set answers with an empty text.
  EXPECT_EQ(phone.call("removeurl"), "");
  const auto bad = phone.listen("one", [](const std::string&) { throw std::runtime_error("no"); });
  const auto good = phone.listen("two", [&](const std::string& text) { told += text; });
  // The failing listener's turn comes first, so its exception would reach the step before "two" is
  // told.
  phone.callBack("one");
  phone.callBack("two", "yes");
  phone.callBack("three");
  phone.step();
  EXPECT_EQ(told, "yes");
}
