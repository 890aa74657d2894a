#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>

#include "xmpp/xml/QName.h"

// The vocabulary of BOSH, which carries a stream over HTTP (XEP-0124, XEP-0206).
namespace carrom::legacy {

// Of the session.
enum SOCKET_STATE {
  NONE_STATE = 0,
  SESSION_CREATE_INIT = 1,
  STREAM_ADD_INIT = 2,  // never entered
  SESSION_CREATED = 3,
  TERMINATE_INIT = 4,
  TERMINATED = 5
};

// The role of one HTTP connection.
enum CONNECTION_STATE {
  NA = 0,  // not in use yet
  CONN_CLOSED = 1,
  PUSH_STATE = 2,  // free for the next request
  PULL_STATE = 3   // waits for a reply
};

enum RESP_TYPE {
  NONE_TYPE = 0,
  SESSION_CREATE_RESP = 1,
  STREAM_ADD_RESP = 2,  // never produced
  NODATA_RESP = 3,
  DATA_RESP = 4,
  TERMINATE_RESP = 5,
  TERMINATE_ERR_RESP = 6,
  RECOVERABLE_ERR_RESP = 7,
  HTTP_ERR_RESP = 8  // never produced
};

// What is asked for at the creation of a session, and what the server has made of it. Times are seconds.
struct BoshSettings {
  int hold = 1;  // requests that the server may keep waiting
  int wait = 5;  // for so long
  int polling = 0;
  int inactivity = 60;  // the longest silence
  int maxpause = 0, requests = 0;
  bool secure = false;
  std::string authid, sid;
  int ack = 1;
};

struct BoshConstants {
  using Text = std::string_view;
  using Name = const QName;

  static constexpr Text NS_EMPTY = "", NS_BIND = "http://jabber.org/protocol/httpbind";
  static constexpr Text NS_XBOSH = "urn:xmpp:xbosh", CONTENT_TYPE = "text/xml; charset=utf-8";

  static constexpr Text STREAM_ATTR = "xmlns:stream", TO_ATTR = "to", FROM_ATTR = "from", VER_ATTR = "ver";
  static constexpr Text WAIT_ATTR = "wait", ACK_ATTR = "ack", HOLD_ATTR = "hold", RID_ATTR = "rid";
  static constexpr Text INACTIVITY_ATTR = "inactivity", MAXPAUSE_ATTR = "maxpause",
                        REQUESTS_ATTR = "requests";
  static constexpr Text SID_ATTR = "sid", SECURE_ATTR = "secure", AUTHID_ATTR = "authid",
                        POLLING_ATTR = "polling";
  static constexpr Text TYPE_ATTR = "type", CONDITION_ATTR = "condition";
  static constexpr Text XMPP_VER_ATTR = "xmpp:version", XMPP_NS_ATTR = "xmlns:xmpp";
  static constexpr Text XMPP_RESTART_ATTR = "xmpp:restart";
  static constexpr Text BOSH_BIND = "http-bind", DEFAULT_STREAM_NAME = "firststream";
  static constexpr Text HTTP_ERROR = "HTTP_ERROR";  // begins what a connection makes of an error status

  // A prefix is part of the local name here, so that it is printed as it stands.
  static inline Name QN_BODY{NS_BIND, "body"};
  static inline Name QN_WAIT{NS_EMPTY, WAIT_ATTR}, QN_ACK{NS_EMPTY, ACK_ATTR}, QN_FROM{NS_EMPTY, FROM_ATTR};
  static inline Name QN_HOLD{NS_EMPTY, HOLD_ATTR}, QN_TO{NS_EMPTY, TO_ATTR}, QN_ROUTE{NS_EMPTY, "route"};
  static inline Name QN_VER{NS_EMPTY, VER_ATTR}, QN_LANG{NS_EMPTY, "xml:lang"}, QN_NS{NS_EMPTY, "xmlns"};
  static inline Name QN_RID{NS_EMPTY, RID_ATTR}, QN_SID{NS_EMPTY, SID_ATTR}, QN_CONTENT{NS_EMPTY, "content"};
  static inline Name QN_XMPP_VER{NS_EMPTY, XMPP_VER_ATTR}, QN_XMPP_NS{NS_EMPTY, XMPP_NS_ATTR};
  static inline Name QN_XMPP_RESTART{NS_EMPTY, XMPP_RESTART_ATTR}, QN_TYPE{NS_EMPTY, TYPE_ATTR};

  static constexpr int DATA_LATENCY = 1000;  // milliseconds
  static constexpr int RECONNECT_BACKOFF = 2;
  static constexpr int DEFAULT_RECONNECT_LAPSE = 1, LONGEST_RECONNECT_LAPSE = 64;  // seconds
  static constexpr int MSG_WAIT_EXPIRE = 1, MSG_RECONNECT = 2, MSG_INACTIVITY_EXPIRE = 3,
                       MSG_HTTP_DATA_TO_READ = 4;
  static constexpr int START_RID = 100;

  // The milliseconds of a timer for a time that the server has named, whatever it has named.
  static constexpr std::uint32_t timerFor(int seconds) {
    constexpr int kWeek = 7 * 24 * 3600;
    return static_cast<std::uint32_t>(DATA_LATENCY + std::clamp(seconds, 0, kWeek) * 1000);
  }
};

}  // namespace carrom::legacy
