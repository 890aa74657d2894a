#pragma once

#include <filesystem>

#include "base/Missing.h"

namespace carrom {

// Keeps one record with all it refers to in a file. T is `CurrentUser` or `SinglePlayerCampaignInfo`.
struct Serializer {
  // Whatever happens meanwhile, the file holds the old record or the new one. False when it can't be
  // written: that is logged, and the game goes on.
  template <class T>
  static bool Save(const std::filesystem::path& file, const T& record);

  // None when there is no such file, or none that makes sense; that one is kept under another name.
  template <class T>
  static Handle<T> Load(const std::filesystem::path& file);
};

}  // namespace carrom
