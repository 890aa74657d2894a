#pragma once

#include <string>
#include <string_view>

namespace carrom {

// An address of the form node@domain/resource. The parts stay exactly as they were given; each may be empty,
// and an address without a domain is not valid and has an empty text.
class Jid {
 public:
  Jid() = default;
  explicit Jid(std::string_view text);
  Jid(std::string node, std::string domain, std::string resource);  // without a domain all parts stay empty

  const std::string& Node() const { return node_; }
  const std::string& Domain() const { return domain_; }
  const std::string& Resource() const { return resource_; }

  std::string Str() const;
  bool IsValid() const { return !domain_.empty(); }
  bool IsBare() const { return !domain_.empty() && resource_.empty(); }
  bool IsFull() const { return !domain_.empty() && !resource_.empty(); }
  bool IsEmpty() const { return node_.empty() && domain_.empty() && resource_.empty(); }

  Jid BareJid() const;  // without the resource
  bool BareEquals(const Jid& other) const { return domain_ == other.domain_ && node_ == other.node_; }
  bool operator==(const Jid&) const = default;

  // --- Not reached by any flow

  std::string ToString() const { return Str(); }
  std::size_t GetHashCode() const;
  void SetResource(std::string_view resource) { resource_ = resource; }
  static std::string AsciiToLower(std::string_view text);

 private:
  std::string node_, domain_, resource_;
};

}  // namespace carrom
