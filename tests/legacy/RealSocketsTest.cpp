// Asio chooses its allocator by what was included before it, and has to choose the same in all files.
#include <cstdlib>

#include <asio/io_context.hpp>
#include <asio/posix/stream_descriptor.hpp>
#include <fstream>

#include "TemporaryFolder.h"
#include "base/Settings.h"
#include "legacy/Loopback.h"
#include "legacy/Stack.h"
#include "server/Process.h"
#include "xmpp/legacy/sockets/PacketSocketFactory.h"
#include "xmpp/legacy/sockets/SslSockets.h"
#include "xmpp/sockets/TalkPhysicalSocket.h"

using namespace carrom;
using namespace carrom::legacy;
using namespace carrom::testing;
using ::testing::ElementsAre;

namespace {

// A stream socket that can listen, and that takes no more than the system does.
class TcpSocket : public AsyncSocket {
 public:
  explicit TcpSocket(int fd) : watched_(*TalkThread::Current()->socketserver().context(), fd), fd_(fd) {
    watched_.native_non_blocking(true);
  }
  bool answersHellos = false;

  int Bind(const TalkSocketAddress& local) override {
    SystemAddress address(local);
    return bind(fd_, address.raw(), address.size);
  }
  int Listen(int backlog) override {
    listen(fd_, backlog);
    open(CS_CONNECTING);
    return 0;
  }
  std::unique_ptr<AsyncSocket> Accept(TalkSocketAddress&) override {
    const int fd = accept4(fd_, nullptr, nullptr, SOCK_CLOEXEC);
    if (fd < 0) return nullptr;
    auto accepted = std::make_unique<TcpSocket>(fd);
    accepted->open(CS_CONNECTED);
    if (answersHellos) return std::make_unique<AsyncSSLServerSocket>(std::move(accepted));
    return accepted;
  }
  int Connect(const TalkSocketAddress& peer) override {
    SystemAddress address(peer_ = peer);
    if (connect(fd_, address.raw(), address.size) != 0 && errno != EINPROGRESS) return -1;
    when(asio::posix::stream_descriptor::wait_write, [this] {
      open(CS_CONNECTED);
      ConnectEvent();
    });
    return 0;
  }
  int Send(std::string_view bytes) override {
    const auto sent = send(fd_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (sent < std::ssize(bytes)) when(asio::posix::stream_descriptor::wait_write, [this] { WriteEvent(); });
    return static_cast<int>(sent);
  }
  std::string Recv(std::size_t most) override {
    std::string bytes(most, '\0');
    const auto count = state_ == CS_CLOSED ? -1 : recv(fd_, bytes.data(), most, 0);
    ended_ |= count == 0;
    return bytes.substr(0, count > 0 ? static_cast<std::size_t>(count) : 0);
  }
  int Close() override {
    state_ = CS_CLOSED;
    life_.reset();
    return shutdown(fd_, SHUT_RDWR);
  }
  TalkSocketAddress GetRemoteAddress() const override { return peer_; }
  TalkSocketAddress GetLocalAddress() const override { return Descriptor(dup(fd_)).address(); }
  void SetOption(Option, int) override {}
  int GetError() const override { return error_; }
  void SetError(int error) override { error_ = error; }
  ConnState GetState() const override { return state_; }

 private:
  void when(asio::posix::stream_descriptor::wait_type ready, std::function<void()> call) {
    watched_.async_wait(ready, [life = std::weak_ptr(life_), call](asio::error_code) {
      if (!life.expired()) call();
    });
  }
  void open(ConnState state) {
    state_ = state;
    when(asio::posix::stream_descriptor::wait_read, [this] {
      ReadEvent();
      if (state_ != CS_CLOSED) ended_ ? CloseEvent(0) : open(state_);
    });
  }

  asio::posix::stream_descriptor watched_;
  const int fd_;
  std::shared_ptr<char> life_ = std::make_shared<char>();
  TalkSocketAddress peer_;
  ConnState state_ = CS_CLOSED;
  int error_ = 0;
  bool ended_ = false;
};

struct TcpFactory : SocketFactory {
  TcpSocket* last = nullptr;
  std::unique_ptr<TalkSocket> CreateSocket(int type, int) override { return CreateAsyncSocket(type); }
  std::unique_ptr<AsyncSocket> CreateAsyncSocket(int type) override {
    auto made = std::make_unique<TcpSocket>(socket(AF_INET, type | SOCK_CLOEXEC, 0));
    last = made.get();
    return made;
  }
};

// Sends packets to an echo, each when the one before has come back. Gives "connected" and their lengths, or
// how the connection closed.
Lines echoed(const ProxyInfo& proxy, bool ssl, const char* host = "127.0.0.1") {
  const Lines packets = {"hello", "", std::string("\0\r\n\xff", 4), std::string(65535, 'x')};
  Record<std::string> told;
  TcpFactory sockets;
  std::size_t next = 0;
  Stack stack;
  stack.run([&] {
    BasicPacketSocketFactory factory(sockets);
    auto& server = stack.keep(factory.CreateServerTcpSocket(kAnyPort, 0, 0, false));
    sockets.last->answersHellos = ssl;
    sockets.last->Listen(1);
    EXPECT_EQ(server.GetState(), AsyncPacketSocket::STATE_BOUND);
    server.NewConnection.add([&](const PacketSocketPtr& accepted) {
      stack.keep(accepted).ReadPacket.add([echo = accepted.get()](auto& packet) { echo->Send(packet.data); });
    });
    const TalkSocketAddress echo(host, server.GetLocalAddress().port());
    auto& client = stack.keep(factory.CreateClientTcpSocket(kAnyPort, echo, proxy, "carrom", ssl));
    client.CloseEvent.add([&](int error) { told.add("closed " + std::to_string(error)); });
    client.Connect.add([&] {
      told.add("connected");
      client.Send(packets[0]);
    });
    client.ReadPacket.add([&, echo](const ReadPacketEventArgs& packet) {
      EXPECT_TRUE(packet.data == packets.at(next) && packet.address.Equals(echo));
      told.add(std::to_string(packet.len));
      if (++next < packets.size()) client.SendTo(packets[next], echo);
    });
  });
  return told.waitFor([&](auto& all) {
    return all.size() > packets.size() || (!all.empty() && all.back().starts_with("closed"));
  });
}
const Lines kAllEchoed = {"connected", "5", "0", "4", "65535"};

// A proxy program on a free port.
struct Proxy {
  TemporaryFolder folder;
  TalkSocketAddress address = Descriptor(SOCK_STREAM, kAnyPort).address();
  std::optional<server::Process> process;

  void start(const Lines& words) {
    process.emplace(words, folder / "log");
    while (!Descriptor(SOCK_STREAM, kAnyPort).connectTo(address)) {
      ASSERT_FALSE(process->exitCode()) << words[0] << " doesn't run";
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
  }
  void startHttp(const std::string& more) {
    std::ofstream(folder / "conf") << "Listen 127.0.0.1\nPort " << address.port() << "\n" << more << "\n";
    start({"/usr/bin/tinyproxy", "-d", "-c", folder / "conf"});
  }
};

}  // namespace

TEST(Frames, CrossLoopbackPlainAndBehindTheHellos) {
  for (const bool ssl : {false, true}) EXPECT_EQ(echoed({}, ssl), kAllEchoed) << ssl;
  EXPECT_EQ(echoed({PROXY_UNKNOWN}, false), kAllEchoed);
}

TEST(Frames, CrossASocksProxyWhereItLetsThemIn) {
  Proxy open, guarded;
  open.start({"/usr/bin/microsocks", "-i", "127.0.0.1", "-p", open.address.PortAsString()});
  guarded.start({"/usr/bin/microsocks", "-i", "127.0.0.1", "-p", guarded.address.PortAsString(), "-u", "ann",
                 "-P", "secret"});
  EXPECT_EQ(echoed({PROXY_SOCKS5, open.address}, false), kAllEchoed);
  EXPECT_EQ(echoed({PROXY_SOCKS5, guarded.address, "ann", "secret"}, true), kAllEchoed);
  EXPECT_THAT(echoed({PROXY_SOCKS5, guarded.address, "ann", "wrong"}, false), ElementsAre("closed 10013"));
  EXPECT_THAT(echoed({PROXY_SOCKS5, guarded.address}, false), ElementsAre("closed 10013"));
  EXPECT_THAT(echoed({PROXY_SOCKS5, open.address}, false, "127.0.0.9"), ElementsAre("closed 10061"));
}

TEST(Frames, CrossAnHttpProxyThatWantsNoPassword) {
  Proxy open, guarded;
  open.startHttp("");
  guarded.startHttp("BasicAuth ann secret");
  EXPECT_EQ(echoed({PROXY_HTTPS, open.address}, false), kAllEchoed);
  EXPECT_EQ(echoed({PROXY_HTTPS, open.address}, true, "localhost"), kAllEchoed);
  EXPECT_THAT(echoed({PROXY_HTTPS, guarded.address, "ann", "secret"}, false), ElementsAre("closed 0"));
}

TEST(Datagrams, CrossLoopbackAfterTheProbe) {
  // The port is fixed, so the address is this program's own.
  const TalkSocketAddress probed(0x7F400000u + static_cast<std::uint32_t>(getpid()),
                                 TalkPhysicalSocket::kPort);
  setSetting("udp_probe_address", probed.ip());
  const Descriptor peer(SOCK_DGRAM, probed);
  Record<std::string> told;
  Stack stack;
  AsyncPacketSocket* udp = nullptr;
  stack.run([&] {
    udp = &stack.keep(BasicPacketSocketFactory().CreateUdpSocket(kAnyPort, 0, 0));
    udp->ReadPacket.add([&](auto& packet) { told.add(packet.data + " from " + packet.address.ToString()); });
  });
  SystemAddress sender;
  EXPECT_EQ(peer.readFrom(sender), std::string(128, '\0'));
  ASSERT_TRUE(peer.connectTo(sender.talk()));
  for (const char* datagram : {"one", "", "two"}) peer.write(datagram);
  EXPECT_THAT(told.wait(2), ElementsAre("one from " + probed.ToString(), "two from " + probed.ToString()));

  const std::string bytes = "abcdef";
  stack.run([&] { EXPECT_EQ(udp->SendTo(std::string_view(bytes).substr(0, 3), probed), 1); });
  EXPECT_EQ(peer.read(), "abc");
  EXPECT_EQ(bytes, "abcdef");
  EXPECT_GT(TalkPhysicalSocket::readSocketEventArgsPool_.Count(), 0u);
  EXPECT_GT(TalkPhysicalSocket::udpSocketReadEventArgsPool_.Count(), 0u);
}

TEST(Datagrams, ATooLongOneIsAnErrorAndNothingFollowsAClose) {
  const Descriptor peer(SOCK_DGRAM, kAnyPort);
  Record<std::string> told;
  Stack stack;
  auto& udp = stack.make<TalkPhysicalSocket>(AF_INET);
  stack.run([&] {
    EXPECT_EQ(udp.SendTo("early", peer.address()), -1);
    udp.Create(AF_INET, SOCK_DGRAM, 0);
    udp.CloseEvent.add([&](int error) { told.add("error " + std::to_string(error)); });
    udp.ReadEvent.add([&] {
      TalkSocketAddress from;
      told.add(std::to_string(udp.RecvFrom(1, from).size()));
      udp.Close();
    });
    udp.SendTo("hello", peer.address());
  });
  SystemAddress sender;
  peer.readFrom(sender);
  peer.connectTo(sender.talk());
  stack.run([&] {
    for (const std::size_t size : {4001, 4000, 1, 1}) peer.write(std::string(size, 'x'));
  });
  told.wait(2);
  stack.run([&] { EXPECT_EQ(udp.SendTo("late", peer.address()), -1); });
  EXPECT_THAT(told.wait(2), ElementsAre("error 10040", "4000"));
  EXPECT_NO_THROW(Descriptor(SOCK_DGRAM, sender.talk()));  // the port is free again
}
