#pragma once

#include <map>
#include <string>

#include "base/Missing.h"

namespace engine {

// The mesh, material or texture of that name, shared by all; none until someone has put one there:
//   resource<Material>("aim") = make<Material>(...);
//   line.material = resource<Material>("aim");
template <class T>
carrom::Handle<T>& resource(const std::string& name) {
  static std::map<std::string, carrom::Handle<T>> all;
  return all[name];
}

}  // namespace engine
