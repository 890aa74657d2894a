/*
 * Feeds bytes to expat, whose callbacks queue what it reads as XmlEvents in events_; once expat
 * has returned, Parse posts that queue to the thread or delivers it directly. Text gathers in
 * text_ until a tag or a CDATA section flushes it, so a run split over several calls still arrives
 * as one event. fail queues an Error and stops expat, and failed_ then keeps later events out.
 */
#include "xmpp/xml/PullParserThread.h"

#include <expat.h>

#include "base/Text.h"

// Only those releases of expat have it that would hold a stanza back, and their number doesn't tell.
extern "C" [[gnu::weak]] XML_Bool XML_SetReparseDeferralEnabled(XML_Parser parser, XML_Bool enabled);

namespace carrom {

// What expat calls while it reads.
struct PullParserThread::Callbacks {
  static PullParserThread& self(void* user) { return *static_cast<PullParserThread*>(user); }

  static void start(void* user, const XML_Char* name, const XML_Char** atts) {
    XmlEvent event{XmlEvent::StartElement, name, {}};
    for (; *atts; atts += 2) event.atts.emplace_back(atts[0], atts[1]);
    self(user).add(std::move(event));
    // The root makes the depth 1, so the 257th nested element fails; its start is already queued
    // ahead of the error.
    if (++self(user).depth_ > kMostDepth) self(user).fail("nested too deeply");
  }
  static void end(void* user, const XML_Char* name) {
    self(user).add({XmlEvent::EndElement, name, {}});
    // Back at depth 1 a child of the root has just closed, and the count for the size limit in
    // Parse begins again here.
    if (--self(user).depth_ == 1) self(user).settled_ = XML_GetCurrentByteIndex(self(user).reader_.get());
  }
  static void text(void* user, const XML_Char* text, int length) {
    if (!self(user).cdata_) self(user).text_.append(text, static_cast<std::size_t>(length));
  }
  static void cdataStart(void* user) {
    self(user).flushText();
    self(user).cdata_ = true;
  }
  static void cdataEnd(void* user) { self(user).cdata_ = false; }
  static void doctype(void* user, const XML_Char*, const XML_Char*, const XML_Char*, int) {
    self(user).fail("document type not allowed");
  }
};

PullParserThread::PullParserThread(TalkThread* thread, std::function<void(XmlEvent&)> deliver)
    : thread_(thread), deliver_(std::move(deliver)), reader_(XML_ParserCreate("UTF-8"), XML_ParserFree) {
  auto* reader = reader_.get();
  if (!reader) throw std::bad_alloc();
  // A stanza counts as soon as its last byte is there.
  if (XML_SetReparseDeferralEnabled) XML_SetReparseDeferralEnabled(reader, XML_FALSE);
  // Expat keeps this address for its callbacks, so the object has to stay where it was built.
  XML_SetUserData(reader, this);
  XML_SetElementHandler(reader, Callbacks::start, Callbacks::end);
  XML_SetCharacterDataHandler(reader, Callbacks::text);
  XML_SetCdataSectionHandler(reader, Callbacks::cdataStart, Callbacks::cdataEnd);
  XML_SetStartDoctypeDeclHandler(reader, Callbacks::doctype);
}

PullParserThread::~PullParserThread() = default;

void PullParserThread::Parse(std::string_view bytes) {
  if (failed_) return;
  // Expat is never told that the input is final, so a document that breaks off raises no error
  // here.
  const auto result = XML_Parse(reader_.get(), bytes.data(), static_cast<int>(bytes.size()), XML_FALSE);
  read_ += static_cast<std::int64_t>(bytes.size());
  // When a callback has already failed, expat reports an abort; fail then returns at once and the
  // first reason stands.
  if (result != XML_STATUS_OK) fail(XML_ErrorString(XML_GetErrorCode(reader_.get())));
  if (read_ - settled_ > kMostBytes) fail("element too large");

  // The queue is emptied before the loop, so a delivery that calls Parse again doesn't change the
  // list being walked.
  for (auto& event : std::exchange(events_, {})) {
    if (thread_) {
      // Read before the call, since the event may be moved from before the other arguments are
      // evaluated.
      const int id = event.kind;
      thread_->Post(*this, id, std::make_unique<TypedMessageData<XmlEvent>>(std::move(event)));
    } else {
      deliver_(event);
    }
  }
}

void PullParserThread::OnMessage(Message& message) {
  deliver_(message.as<TypedMessageData<XmlEvent>>().data);
}

void PullParserThread::add(XmlEvent event) {
  flushText();
  // Expat may still call a handler after it was stopped, as for the end of an empty element.
  if (!failed_) events_.push_back(std::move(event));
}

void PullParserThread::flushText() {
  const auto text = std::exchange(text_, {});
  // Trimming is just the test: " hi " goes on with its spaces.
  if (!failed_ && !trim(text).empty()) events_.push_back({XmlEvent::CharacterData, text, {}});
}

void PullParserThread::fail(std::string why) {
  if (failed_) return;
  failed_ = true;
  events_.push_back({XmlEvent::Error, std::move(why), {}});
  XML_StopParser(reader_.get(), XML_FALSE);
}

}  // namespace carrom
