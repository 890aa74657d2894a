#pragma once

#include <filesystem>
#include <string>

namespace carrom {

// The folder of the program; its assets stand there too.
std::filesystem::path programDirectory();

// The value of a line "name = value" in settings.conf, which stands beside the program; empty where there is
// none.
std::string setting(const std::string& name);

// Puts another value in the place of the file's, for this run.
void setSetting(const std::string& name, std::string value);

}  // namespace carrom
