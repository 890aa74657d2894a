#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "xmpp/xml/QName.h"

namespace carrom {

// Which prefix stands for which namespace, scope by scope. The empty prefix is the default namespace.
class XmlnsStack {
 public:
  void PushFrame() { frames_.push_back(pairs_.size()); }
  void PopFrame();
  void AddXmlns(std::string_view prefix, std::string_view ns) { pairs_.emplace_back(prefix, ns); }

  std::size_t size() const { return pairs_.size(); }  // of the declarations in all scopes

  std::optional<std::string> NsForPrefix(std::string_view prefix) const;
  std::optional<std::string> PrefixForNs(std::string_view ns, bool isAttr) const;

  // Declares a prefix for a namespace that has none in scope, and returns it.
  std::optional<std::string> AddNewPrefix(std::string_view ns, bool isAttr);
  std::string FormatQName(const QName& name, bool isAttr) const;

  static std::string SuggestPrefix(std::string_view ns);

 private:
  std::vector<std::pair<std::string, std::string>> pairs_;
  std::vector<std::size_t> frames_;
};

}  // namespace carrom
