/*
 * Names the machine, its processor and its system from what uname() reports.
 */
#include "platform/DeviceFacts.h"

#include <sys/utsname.h>

namespace carrom {
namespace {

utsname facts() {
  // Zeroed, so that each field is empty should uname() fail.
  utsname all{};
  uname(&all);
  return all;
}

}  // namespace

std::string deviceName() { return facts().nodename; }
std::string deviceModel() { return facts().machine; }
std::string systemName() { return std::string(facts().sysname) + " " + facts().release; }

}  // namespace carrom
