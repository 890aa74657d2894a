#include <random>

#include "legacy/Stack.h"
#include "xmpp/legacy/sockets/AsyncHttpsProxySocket.h"
#include "xmpp/legacy/sockets/PacketSocketFactory.h"
#include "xmpp/legacy/sockets/SocksProxySockets.h"
#include "xmpp/legacy/sockets/SslSockets.h"

using namespace carrom;
using namespace carrom::legacy;
using namespace std::string_literals;
using carrom::testing::Lines;
using ::testing::ElementsAre;

namespace {

// A socket whose other end is the test.
struct Wire : AsyncSocket {
  std::string sent, arrived;
  std::size_t takes = SIZE_MAX;  // bytes of one send
  std::vector<int> ports;        // that were tried; only 5001 is free
  ConnState state = CS_CONNECTED;
  int error = 0;

  void arrive(std::string_view bytes, std::size_t piece = SIZE_MAX) {
    for (; !bytes.empty() && state != CS_CLOSED; bytes.remove_prefix(std::min(piece, bytes.size()))) {
      arrived += bytes.substr(0, piece);
      ReadEvent();
    }
  }
  int Bind(const TalkSocketAddress& address) override {
    return ports.emplace_back(address.port()) == 5001 ? 0 : -2;
  }
  int Connect(const TalkSocketAddress&) override { return 0; }
  int Send(std::string_view bytes) override {
    sent += bytes.substr(0, takes);
    return static_cast<int>(std::min(takes, bytes.size()));
  }
  std::string Recv(std::size_t most) override {
    std::string bytes = arrived.substr(0, most);
    arrived.erase(0, most);
    return bytes;
  }
  int Close() override { return state = CS_CLOSED; }
  TalkSocketAddress GetRemoteAddress() const override { return {"10.0.0.1", 7}; }
  int GetError() const override { return error; }
  void SetError(int code) override { error = code; }
  ConnState GetState() const override { return state; }
};

using Wrap = std::function<SocketPtr(SocketPtr)>;
const TalkSocketAddress kProxy("10.0.0.2", 8);
const Wrap ssl = [](SocketPtr wire) { return std::make_shared<AsyncSSLSocket>(wire); };
const Wrap sslServer = [](SocketPtr wire) { return std::make_shared<AsyncSSLServerSocket>(wire); };
Wrap https(const char* agent = "agent") {
  return
      [=](SocketPtr wire) { return std::make_shared<AsyncHttpsProxySocket>(wire, agent, kProxy, "u", "p"); };
}
Wrap socks(const std::string& user = "") {
  return [=](SocketPtr wire) { return std::make_shared<AsyncSocksProxySocket>(wire, kProxy, user, "pw"); };
}

struct Handshake {
  std::shared_ptr<Wire> wire = std::make_shared<Wire>();
  SocketPtr socket;
  std::string told;  // events in brackets, and what was read

  explicit Handshake(const Wrap& wrap, const TalkSocketAddress& to = {"game.test", 443})
      : socket(wrap(wire)) {
    socket->ConnectEvent.add([this] { told += "[open]"; });
    socket->CloseEvent.add([this](int error) { told += "[closed " + std::to_string(error) + "]"; });
    socket->ReadEvent.add([this] { told += socket->Recv(100000); });
    if (dynamic_cast<AsyncSSLServerSocket*>(socket.get())) return;
    socket->Connect(to);
    wire->ConnectEvent();
  }
};

const std::string kServerHello(kSslServerHello), kClientHello(kSslClientHello);
const std::string kSocksIn = "\5\0"s, kBound = "\5\0\0\1"s + "abcdPP";

struct Case {
  const char* name;
  Wrap wrap;
  std::string answer, told;
};
std::vector<Case> cases() {
  const std::string much(3000, 'x');
  return {
      {"hello", ssl, kServerHello + "data", "[open]data"},
      {"more than a buffer behind it", ssl, kServerHello + much, "[open]" + much},
      {"hello cut", ssl, kServerHello.substr(0, 78), ""},
      {"hello wrong", ssl, kServerHello.substr(0, 78) + "!" + kServerHello, "[closed 0]"},
      {"client's hello", sslServer, kClientHello + "data", "data"},
      {"the server's hello to a server", sslServer, kServerHello, "[closed 0]"},
      {"200", https(), "HTTP/1.0 200 Connection established\r\nA: b\r\nContent-Length: x\r\n\r\ndata",
       "[open]data"},
      {"bare line ends", https(), "HTTP/1.1 200\n\ndata", "[open]data"},
      {"a line beyond the buffer", https(), "HTTP/1.0 200 OK\r\nA: " + much + "\r\n\r\ndata", "[open]data"},
      {"headers that fill the buffer", https(), "HTTP/1.0 200\n" + std::string(1009, 'h') + "\n\ndata",
       "[open]data"},
      {"headers cut", https(), "HTTP/1.0 200 OK\r\n\r", ""},
      {"403", https(), "HTTP/1.0 403 No\r\n\r\nHTTP/1.0 200 OK\r\n\r\n", "[closed 0]"},
      {"407", https(), "HTTP/1.0 407 Who are you\r\nProxy-Authenticate: Basic\r\n\r\n", "[closed 0]"},
      {"407 without a scheme", https(), "HTTP/1.0 407 Who\r\n\r\n", "[closed 0]"},
      {"no code", https(), "SSH-2.0\r\n", "[closed 0]"},
      {"bound to IPv4", socks(), kSocksIn + kBound + "data", "[open]data"},
      {"to a name", socks(), kSocksIn + "\5\0\0\3\x09"s + "nine.testPPdata", "[open]data"},
      {"to IPv6", socks(), kSocksIn + "\5\0\0\4"s + std::string(16, 'a') + "PPdata", "[open]data"},
      {"a name cut", socks(), kSocksIn + "\5\0\0\3\xff"s + "nine.testPP", ""},
      {"to something else", socks(), kSocksIn + "\5\0\0\2"s, "[closed 10054]"},
      {"refused", socks(), kSocksIn + "\5\5\0\1"s + "abcdPP", "[closed 10061]"},
      {"another version", socks(), "\4\0"s, "[closed 10054]"},
      {"no method", socks(), "\5\xff", "[closed 10013]"},
      {"password", socks("ann"), "\5\2\1\0"s + kBound, "[open]"},
      {"wrong password", socks("ann"), "\5\2\1\1"s + kBound, "[closed 10013]"},
      {"a user name too long", socks(std::string(256, 'u')), "\5\2", "[closed 10040]"},
  };
}

}  // namespace

TEST(Handshake, EndsTheSameHoweverItsBytesArrive) {
  for (const Case& one : cases())
    for (const std::size_t piece : {1, 3, 40, 100000}) {
      Handshake handshake(one.wrap);
      handshake.wire->arrive(one.answer, piece);
      EXPECT_EQ(handshake.told, one.told) << one.name << " in pieces of " << piece;
      EXPECT_EQ(handshake.wire->state == TalkSocket::CS_CLOSED, one.told.starts_with("[closed")) << one.name;
    }
}

TEST(Handshake, BeginsAnewAfterOneThatWasBrokenOff) {
  for (const Case& one : cases()) {
    if (!one.told.starts_with("[open]")) continue;
    Handshake handshake(one.wrap);
    handshake.wire->arrive(one.answer.substr(0, 1));
    handshake.wire->CloseEvent(0);
    handshake.socket->Connect({"game.test", 443});
    handshake.wire->ConnectEvent();
    handshake.wire->arrive(one.answer);
    EXPECT_EQ(handshake.told, "[closed 0]" + one.told) << one.name;
  }
}

TEST(Handshake, EndsAtMostOnceWhateverIsGarbled) {
  std::mt19937 random(1);
  for (const Case& one : cases())
    for (int round = 0; round < 50; ++round) {
      std::string answer = one.answer;
      answer[random() % std::min<std::size_t>(answer.size(), 90)] = static_cast<char>(random());
      Handshake handshake(one.wrap);
      int ends = 0;
      handshake.socket->ConnectEvent.add([&] { ++ends; });
      handshake.socket->CloseEvent.add([&](int) { ++ends; });
      handshake.wire->arrive(answer, 1 + random() % 50);
      EXPECT_LE(ends, 1) << one.name;
    }
}

TEST(Handshake, SendsExactlyTheseBytes) {
  const std::string rest = "\r\nContent-Length: 0\r\nProxy-Connection: Keep-Alive\r\n\r\n";
  const struct {
    Wrap wrap;
    TalkSocketAddress to;
    std::string answer, sent;
  } rows[] = {
      {ssl, kProxy, "", kClientHello},
      {sslServer, {}, kClientHello, kServerHello},
      {https(),
       {"game.test", 443},
       "",
       "CONNECT game.test:443 HTTP/1.0\r\nUser-Agent: agent\r\nHost: game.test" + rest},
      {https("a\r\nEvil: 1"),
       {"h\nEvil: 2", 1},
       "",
       "CONNECT hEvil: 2:1 HTTP/1.0\r\nUser-Agent: aEvil: 1\r\nHost: hEvil: 2" + rest},
      {https(), {"game.test", 80}, "", ""},
      {socks(), {"1.2.3.4", 258}, kSocksIn, "\5\1\0"s + "\5\1\0\1\1\2\3\4\1\2"s},
      {socks(), {"::1", 258}, kSocksIn, "\5\1\0"s + "\5\1\0\4"s + std::string(15, '\0') + "\1\1\2"},
      {socks("ann"), {"host", 258}, "\5\2\1\0"s, "\5\2\0\2"s + "\1\3ann\2pw" + "\5\1\0\3\4host\1\2"s},
  };
  for (const auto& row : rows) {
    Handshake handshake(row.wrap, row.to);
    handshake.wire->arrive(row.answer);
    EXPECT_EQ(handshake.wire->sent, row.sent);
    EXPECT_EQ(handshake.told, row.to.port() == 80 ? "[open]" : "");
  }
}

TEST(Handshake, KeepsTheCallerWaitingAndMayBeEndedByWhoHearsOfIt) {
  Handshake handshake(socks());
  EXPECT_EQ(handshake.socket->Send("early"), -1);
  EXPECT_EQ(handshake.wire->error, 10035);
  EXPECT_EQ(handshake.socket->GetState(), TalkSocket::CS_CONNECTING);
  handshake.socket->ConnectEvent.add([&] {
    EXPECT_EQ(handshake.socket->Send("now"), 3);
    EXPECT_EQ(handshake.socket->GetState(), TalkSocket::CS_CONNECTED);
    handshake.socket.reset();
  });
  handshake.wire->arrive(kSocksIn + kBound + "data");
  EXPECT_EQ(handshake.told, "[open]");
  EXPECT_TRUE(handshake.wire->ReadEvent.empty() && handshake.wire->CloseEvent.empty());
}

TEST(Frames, EachIsAnnouncedOnceHoweverItArrives) {
  const std::string longest(65535, 'x');
  const std::string stream = "\0\3one\0\0\xff\xff"s + longest + "\xff\xff" + longest + "\0\3two\0\4cut"s;
  for (const std::size_t piece : {2, 7, 65538, 200000}) {
    const auto wire = std::make_shared<Wire>();
    AsyncTCPSocket socket(wire, false);
    Lines packets;
    socket.ReadPacket.add([&](auto& packet) { packets.push_back(packet.data); });
    wire->arrive(stream, piece);
    EXPECT_TRUE(packets == (Lines{"one", "", longest, longest, "two"})) << piece;
  }
}

TEST(Frames, OneWaitsForTheStreamAndOthersAreRefused) {
  const auto wire = std::make_shared<Wire>();
  AsyncTCPSocket socket(wire, false);
  const auto refusal = [&](int result) { return result == -1 ? wire->error : 0; };
  wire->takes = 0;
  EXPECT_EQ(socket.Send("dropped"), 0);
  wire->takes = 2;
  EXPECT_EQ(socket.SendTo("abc", {"10.0.0.1", 7}), 3);
  EXPECT_EQ(refusal(socket.Send("x")), 10035);
  EXPECT_EQ(refusal(socket.SendRaw(std::string(65536, 'x'))), 10040);
  for (int i = 0; i < 3; ++i) wire->WriteEvent();
  EXPECT_EQ(wire->sent, "\0\3abc"s);
  EXPECT_EQ(refusal(socket.SendTo("x", {"10.0.0.2", 7})), 10057);
  EXPECT_EQ(refusal(socket.Send(std::string(65536, 'x'))), 10040);
}

TEST(Ports, AreTriedInOrderAndWithinTheRange) {
  const struct {
    std::uint16_t lowest, highest;
    int result;
    std::vector<int> tried;
  } rows[] = {
      {5000, 5002, 0, {5000, 5001}}, {0, 0, -2, {8}}, {9, 8, -1, {}}, {65534, 65535, -2, {65534, 65535}}};
  for (const auto& row : rows) {
    Wire wire;
    EXPECT_EQ(BasicPacketSocketFactory::BindSocket(wire, kProxy, row.lowest, row.highest), row.result);
    EXPECT_EQ(wire.ports, row.tried);
  }
}
