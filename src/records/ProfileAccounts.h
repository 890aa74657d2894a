#pragma once

#include <string>

// The accounts that this profile logs in to, as name@domain. Its guest has the name "guest", also before there is
// an id for it.
namespace carrom {

std::string nextAccount();  // that would log in now
std::string lastAccount();  // that has logged in last, or ""

}  // namespace carrom
