/*
 * Gives the readable name of a type for an exception's message, and the mangled name where it
 * can't be demangled.
 */
#include "base/Missing.h"

#include <cxxabi.h>

#include <cstdlib>

namespace carrom {

std::string nameOf(const std::type_info& type) {
  const std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  return name ? name.get() : type.name();
}

Missing::Missing(const std::type_info& type) : std::runtime_error("there is no " + nameOf(type)) {}

}  // namespace carrom
