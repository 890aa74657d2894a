#pragma once

#include "base/Text.h"

namespace carrom {

// A balance as the analytics are told it. The events spell the highest bucket each in their own way.
inline std::string chipsBucket(std::int64_t chips, const char* aMillionAndMore) {
  return bucket(static_cast<double>(chips),
                {{999, "<1000"},
                 {4999, "1000-5000"},
                 {9999, "5000-10000"},
                 {49999, "10000-50000"},
                 {99999, "50000-100000"},
                 {999999, "100000-1000000"}},
                aMillionAndMore);
}

}  // namespace carrom
