#pragma once

#include "base/Missing.h"
#include "engine/system/Http.h"

namespace carrom {

// A whole file that came with a good status, or why none came.
struct Fetched {
  Handle<const std::string> bytes;
  std::string error;

  explicit operator bool() const { return static_cast<bool>(bytes); }
};

// A download that a sequence waits for. All who ask for one address meanwhile share one transfer, which is
// cancelled when the last of them has gone.
//   const Fetched file = co_await fetch(url);
//   if (!file) log(file.error);
class Fetch : public engine::Wait {
 public:
  struct Transfer;
  explicit Fetch(std::shared_ptr<Transfer> transfer);

  Fetched await_resume() const;

 private:
  std::shared_ptr<Transfer> transfer_;
};

// Only by http or https, and no more than `largest` bytes.
Fetch fetch(const std::string& url, std::size_t largest = 8 << 20);

}  // namespace carrom
