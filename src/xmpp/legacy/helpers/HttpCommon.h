#pragma once

#include <cstdint>

namespace carrom::legacy {

enum HttpError {
  HE_NONE,
  HE_PROTOCOL,
  HE_DISCONNECTED,
  HE_OVERFLOW,
  HE_CONNECT_FAILED,
  HE_SOCKET_ERROR,
  HE_SHUTDOWN,
  HE_OPERATION_CANCELLED,
  HE_AUTH,
  HE_CERTIFICATE_EXPIRED,
  HE_STREAM,
  HE_CACHE,
  HE_DEFAULT
};

struct HttpCommon {
  static constexpr std::uint16_t HTTP_DEFAULT_PORT = 80, HTTP_SECURE_PORT = 443;

  static HttpError mkerr(HttpError err, HttpError def_err) { return err == HE_NONE ? def_err : err; }
  static bool HttpCodeIsInformational(std::uint32_t code) { return code / 100 == 1; }
  static bool HttpCodeIsSuccessful(std::uint32_t code) { return code / 100 == 2; }
  static bool HttpCodeIsRedirection(std::uint32_t code) { return code / 100 == 3; }
  static bool HttpCodeIsClientError(std::uint32_t code) { return code / 100 == 4; }
  static bool HttpCodeIsServerError(std::uint32_t code) { return code / 100 == 5; }
  static std::uint16_t HttpDefaultPort(bool secure) { return secure ? HTTP_SECURE_PORT : HTTP_DEFAULT_PORT; }
};

}  // namespace carrom::legacy
