#pragma once

#include <map>
#include <string>
#include <string_view>

#include "xmpp/legacy/bosh/BoshConstants.h"

namespace carrom::legacy {

// A reply of a BOSH server: the attributes of its `body`, the bytes within, and what it means to a session in
// a given state. One without a whole `body` has neither attributes nor payload.
class Response {
 public:
  // Names as written; the first of two holds.
  using Attributes = std::map<std::string, std::string, std::less<>>;

  static Response GetResponseMesg(std::string_view data, SOCKET_STATE state);

  const Attributes& GetAttrs() const { return m_attrs; }
  RESP_TYPE GetResponseType() const { return m_respType; }
  void SetResponseType(RESP_TYPE type) { m_respType = type; }
  const std::string& GetBodyData() const { return m_bodyData; }  // the opening tag
  std::size_t GetBodyDataLength() const { return m_bodyData.size(); }
  const std::string& GetXmppData() const { return m_xmpp; }
  std::size_t GetXmppDataLength() const { return m_xmpp.size(); }
  bool IsEmpty() const { return m_xmpp.empty(); }

  static Attributes TextToXmlParse(std::string_view text, std::string& body, std::string& xmpp);
  // From the first "<body" through the last "</body>", or through the end of that tag; empty without them.
  static std::string_view ParseHTTPMessage(std::string_view data);

 private:
  RESP_TYPE classify(SOCKET_STATE state) const;

  std::string m_bodyData;
  Attributes m_attrs;
  std::string m_xmpp;
  RESP_TYPE m_respType = NONE_TYPE;
};

// For texts that begin with a tag, after white space and an XML declaration.
std::string_view fromFirstTag(std::string_view text);
bool beginsWithTag(std::string_view text, std::string_view name);  // "a" for <a>, "/a" for </a>
std::size_t tagLength(std::string_view text);  // of the one at the very front; 0: it is cut

}  // namespace carrom::legacy
