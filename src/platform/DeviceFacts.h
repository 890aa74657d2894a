#pragma once

#include <string>

namespace carrom {

std::string deviceName();   // by which its user knows it
std::string deviceModel();  // on a desktop, the kind of its processor
std::string systemName();   // with its version

}  // namespace carrom
