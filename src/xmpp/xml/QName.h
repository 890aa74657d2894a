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
  int CompareTo(const QName& other) const {  // by local part, then by namespace
    const int byLocal = local_.compare(other.local_);
    return byLocal != 0 ? byLocal : namespace_.compare(other.namespace_);
  }

 private:
  std::string local_, namespace_;
};

}  // namespace carrom
