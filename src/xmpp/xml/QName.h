#pragma once

#include <string>
#include <string_view>

namespace carrom {

// The name of an element or attribute: a namespace, which may be empty, and a local part.
class QName {
 public:
  QName() = default;
  QName(std::string_view ns, std::string_view local) : local_(local), namespace_(ns) {}

  const std::string& Namespace() const { return namespace_; }
  const std::string& LocalPart() const { return local_; }
  bool operator==(const QName&) const = default;

 private:
  std::string local_, namespace_;
};

}  // namespace carrom
