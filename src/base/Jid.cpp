/*
 * Splits an address into node, domain and resource and puts it together again.
 */
#include "base/Jid.h"

#include <utility>

#include "base/Text.h"

namespace carrom {

Jid::Jid(std::string node, std::string domain, std::string resource) {
  if (domain.empty()) return;
  node_ = std::move(node);
  domain_ = std::move(domain);
  resource_ = std::move(resource);
}

Jid::Jid(std::string_view text) {
  const auto at = text.find('@');
  // The first slash ends the domain, so "ann@host/x@y" gives "ann", "host" and "x@y", while in
  // "host/a@b" the "@" belongs to the resource.
  const auto slash = text.find('/');
  if (slash != text.npos) resource_ = text.substr(slash + 1);
  std::string_view rest = resource_.empty() ? text : text.substr(0, slash);
  // Without a slash the position is npos, the largest number, so the comparison still holds.
  if (at != text.npos && at < slash) node_ = text.substr(0, at);
  if (!node_.empty()) rest.remove_prefix(at + 1);
  domain_ = rest;
}

std::string Jid::Str() const {
  if (domain_.empty()) return {};
  return (node_.empty() ? "" : node_ + "@") + domain_ + (resource_.empty() ? "" : "/" + resource_);
}

Jid Jid::BareJid() const { return Jid(node_, domain_, {}); }

// Equal addresses have equal texts and so equal hashes; all addresses without a domain share one.
std::size_t Jid::GetHashCode() const { return std::hash<std::string>()(Str()); }
std::string Jid::AsciiToLower(std::string_view text) { return lower(text); }

}  // namespace carrom
