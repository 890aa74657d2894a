#pragma once

#include <string>

#include "base/Missing.h"

namespace carrom {

// A picture as PNG or JPEG bytes, shared by all that show it. Two are the same picture when they are the same
// record.
using PictureBytes = Handle<const std::string>;

}  // namespace carrom
