#include "xmpp/legacy/bosh/Response.h"

#include "base/Text.h"
#include "xmpp/xml/XmlElement.h"

namespace carrom::legacy {
namespace {

using B = BoshConstants;
constexpr std::string_view kOpening = "<body", kClosing = "</body>", kSpace = " \t\r\n", kQuotes = "'\"";
constexpr auto npos = std::string_view::npos;

std::string_view from(std::string_view text, std::size_t place) {
  return text.substr(std::min(place, text.size()));
}

// The value between its quotes, with entities resolved.
std::string valueOf(std::string_view quoted) {
  const auto element = XmlElement::ForStr("<a v=" + std::string(quoted) + "/>");
  return element ? element->Attr({"", "v"}) : std::string(quoted.substr(1, quoted.size() - 2));
}

// Of a whole tag, behind its name.
Response::Attributes attributesOf(std::string_view text) {
  Response::Attributes all;
  for (std::size_t open, close; (open = text.find_first_of(kQuotes)) != npos; text.remove_prefix(close + 1)) {
    close = text.find(text[open], open + 1);
    if (close == npos) break;
    const std::string_view name = text.substr(0, std::min(open, text.find('=')));
    all.emplace(trim(name), valueOf(text.substr(open, close + 1 - open)));
  }
  return all;
}

}  // namespace

std::string_view fromFirstTag(std::string_view text) {
  text = from(text, text.find_first_not_of(kSpace));
  if (text.starts_with("<?")) text.remove_prefix(tagLength(text));
  return from(text, text.find_first_not_of(kSpace));
}

bool beginsWithTag(std::string_view text, std::string_view name) {
  text = fromFirstTag(text);
  return text.starts_with('<') && text.substr(1).starts_with(name) &&
         text.find_first_of(" \t\r\n/>", name.size() + 1) == name.size() + 1;
}

std::size_t tagLength(std::string_view text) {
  char quote = 0;
  for (std::size_t i = 0; i < text.size(); ++i) {
    if (quote) {
      if (text[i] == quote) quote = 0;
    } else if (text[i] == '>') {
      return i + 1;
    } else if (kQuotes.find(text[i]) != npos) {
      quote = text[i];
    }
  }
  return 0;
}

Response::Attributes Response::TextToXmlParse(std::string_view text, std::string& body, std::string& xmpp) {
  body.clear();
  xmpp.clear();
  if (!beginsWithTag(text, "body")) return {};
  text = fromFirstTag(text);
  const std::string_view tag = text.substr(0, tagLength(text)), rest = text.substr(tag.size());
  const std::size_t end = tag.ends_with("/>") ? 0 : rest.rfind(kClosing);
  if (tag.empty() || end == npos) return {};
  body = tag;
  xmpp = rest.substr(0, end);
  return attributesOf(tag.substr(kOpening.size()));
}

std::string_view Response::ParseHTTPMessage(std::string_view data) {
  data = from(data, data.find(kOpening));
  const std::size_t end = data.rfind(kClosing);
  return data.substr(0, end == npos ? tagLength(data) : end + kClosing.size());
}

Response Response::GetResponseMesg(std::string_view data, SOCKET_STATE state) {
  Response response;
  response.m_attrs = TextToXmlParse(data, response.m_bodyData, response.m_xmpp);
  response.m_respType = data.starts_with(B::HTTP_ERROR) ? TERMINATE_ERR_RESP : response.classify(state);
  return response;
}

RESP_TYPE Response::classify(SOCKET_STATE state) const {
  const auto type = m_attrs.find(B::TYPE_ATTR), condition = m_attrs.find(B::CONDITION_ATTR);
  const bool hasCondition = condition != m_attrs.end();
  const auto is = [&](std::string_view word) { return type != m_attrs.end() && type->second == word; };
  if (is("terminate"))
    return hasCondition && !condition->second.empty() ? TERMINATE_ERR_RESP : TERMINATE_RESP;
  if (is("error")) return RECOVERABLE_ERR_RESP;
  if (hasCondition) return NONE_TYPE;
  if (state == SESSION_CREATE_INIT) return SESSION_CREATE_RESP;
  if (state == SESSION_CREATED) return IsEmpty() ? NODATA_RESP : DATA_RESP;
  return NONE_TYPE;
}

}  // namespace carrom::legacy
