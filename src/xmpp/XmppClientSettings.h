#pragma once

#include <memory>
#include <string>
#include <vector>

#include "xmpp/sockets/TalkSocketAddress.h"

namespace carrom {

// How to reach the service and as whom. The password leaves this record only in the login element.
struct XmppClientSettings {
  std::string User, Pass, Host;  // the login name, its password, and the domain that both belong to
  std::string Resource;
  std::shared_ptr<TalkSocketAddress> Server;  // where the socket connects to

  std::string Version, Platform, DeviceId;  // told to the service at the login

  // The domains on which players live. An `iq` from another player's address there is dropped, so that nobody
  // can forge what the service and the tables say. Empty: nothing is dropped.
  std::vector<std::string> PlayerDomains;

  bool UseTLS = true;      // asked for, but the service offers none
  bool AllowPlain = true;  // the PLAIN credential may travel over an open stream
  bool IgnoreBadCert = false;
  std::string AuthCookie, BoshUrl;
  std::string ProxyHost, ProxyUser, ProxyPass;
  int ProxyPort = 80;
  bool UseProxyAuth = false;
};

}  // namespace carrom
