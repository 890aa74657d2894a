#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "xmpp/legacy/helpers/CriticalSection.h"
#include "xmpp/sockets/PhysicalSocketServer.h"

// Places in the stack that nothing fills.
namespace carrom::legacy {

struct List {};
struct InsecurePasswordImpl {};
template <class T>
struct Url {};

// What a socket server would wait on besides sockets. Every operation throws.
struct EventDispatcher {
  explicit EventDispatcher(PhysicalSocketServer&) {}
  virtual ~EventDispatcher() = default;

  virtual std::uint32_t GetRequestedEvents() { notImplemented(); }
  virtual void OnPreEvent(std::uint32_t /*events*/) { notImplemented(); }
  virtual void OnEvent(std::uint32_t /*events*/, int /*error*/) { notImplemented(); }
  virtual int GetWSAEvent() { notImplemented(); }
  virtual int GetSocket() { notImplemented(); }
  virtual bool CheckSignalClose() { notImplemented(); }
};

// The user interface of a video call.
struct ConnectionInterface {
  enum VideoType { VIDEO_SENT = 0, VIDEO_RECEIVED = 1 };
  static inline ConnectionInterface* g_mainApp = nullptr;

  std::string m_videoBufferSentVideo;  // the frame sent last
  int m_videoBufferSentHt = 0, m_videoBufferSentWid = 0;
  bool h264Enabled = false;
  CriticalSection m_drawMyVideoCrit_, crit_;
  std::string m_spsPpsData352x288, m_spsPpsData176x144;
  bool m_useFrameRate = false, m_hideMe = false, m_useFrontCam = false, m_drawRecFlip = false;
  std::array<std::string, 5> mBuf;  // a ring of frames
  std::array<int, 5> mBufHt{}, mBufWid{};
  int index = 0, front = 0, rear = 0;

  virtual ~ConnectionInterface() = default;
  bool IsH264Enabled() const { return h264Enabled; }

  virtual void* GetCommandWindow() = 0;
  virtual void SetSentVideoBufferForUI(const std::string& buf, int bufWid, int bufHt) = 0;
  virtual void EnsureLandscape() = 0;
  virtual std::string GetRelayIP() = 0;
  virtual std::string GetStunIP() = 0;
  virtual int GetRelayPort() = 0;
  virtual int GetStunPort() = 0;
  virtual void GraphError(std::int64_t hr, int errorCode) = 0;
  virtual void GetDefaultStatus(int& status) = 0;
  virtual void GetPhotoHash(std::string& hash) = 0;
  virtual void putq(const std::string& inBuff, int bufWid, int bufHt) = 0;
  virtual void getq(std::string& buf, int& bufWid, int& bufHt) = 0;
  virtual void SendFpsAndReceivedFps(int sentFps, int recvFps) = 0;
};

}  // namespace carrom::legacy
