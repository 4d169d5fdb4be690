#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "game/common/network/game_net.h"
#include "messages/account.h"
#include "messages/frames.h"
#include "online_game.h"

using Problem = TcpConnection::Problem;

namespace {

bool Soon(auto condition) {
  for (int i = 0; i < 5000; ++i) {
    if (condition()) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return false;
}

// The other end of the connection, with access to each byte.
struct Peer {
  explicit Peer(int type = SOCK_STREAM, int backlog = 4) : listener(socket(AF_INET, type, 0)) {
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    if (type == SOCK_STREAM) listen(listener, backlog);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
  }
  ~Peer() {
    Close();
    close(listener);
  }
  void Accept() { client = accept(listener, nullptr, nullptr); }
  void Write(const std::vector<uint8_t>& bytes) {
    ASSERT_EQ(write(client, bytes.data(), bytes.size()), ssize_t(bytes.size()));
  }
  void Close() {
    if (client >= 0) close(std::exchange(client, -1));
  }
  int listener, client = -1;
  uint16_t port = 0;
};

std::vector<uint8_t> FrameOf(uint16_t id, size_t size) { return ToTcpFrame({id, std::vector<uint8_t>(size, 7)}); }

}  // namespace

TEST(TcpConnection, ReconnectingDiscardsOldData) {
  SocketThread thread;
  TcpConnection connection(thread);
  Peer first, second;
  connection.Connect("127.0.0.1", first.port);
  first.Accept();
  auto frame = FrameOf(5, 100);
  first.Write({frame.begin(), frame.begin() + 50});  // half a message, which would corrupt everything after it
  ASSERT_TRUE(Soon([&] { return connection.IsConnected() && thread.IsQuiet(); }));
  EXPECT_TRUE(connection.IsReceiving());

  connection.Connect("127.0.0.1", second.port);
  second.Accept();
  second.Write(FrameOf(6, 3));
  std::optional<Packet> packet;
  ASSERT_TRUE(Soon([&] { return packet = connection.Receive(); }));
  EXPECT_EQ(packet->id, 6);
  EXPECT_EQ(packet->payload.size(), 3u);
  EXPECT_FALSE(connection.IsReceiving());
}

TEST(TcpConnection, StaysOpenUntilAllDataIsRead) {
  SocketThread thread;
  TcpConnection connection(thread);
  Peer peer;
  connection.Connect("localhost", peer.port);
  peer.Accept();
  peer.Write(FrameOf(5, 0));
  peer.Write(FrameOf(6, 0));
  peer.Close();
  ASSERT_TRUE(Soon([&] { return connection.Receive(); }));
  ASSERT_TRUE(Soon([&] { return !connection.Send({1, {}}); }));
  EXPECT_TRUE(connection.IsConnected());
  EXPECT_EQ(connection.Receive()->id, 6);
  EXPECT_FALSE(connection.IsConnected());
  EXPECT_EQ(connection.Check(0), Problem::None);
}

TEST(TcpConnection, SendsPendingDataBeforeItCloses) {
  SocketThread thread;
  TcpConnection connection(thread);
  Peer peer;
  connection.Connect("127.0.0.1", peer.port);
  peer.Accept();
  ASSERT_TRUE(Soon([&] { return connection.Send({9, {1, 2, 3}}); }));
  connection.Close();
  uint8_t bytes[20];
  EXPECT_EQ(recv(peer.client, bytes, 9, MSG_WAITALL), 9);
  EXPECT_EQ(read(peer.client, bytes, sizeof bytes), 0);
}

TEST(TcpConnection, AnInvalidLengthClosesIt) {
  SocketThread thread;
  TcpConnection connection(thread);
  for (std::vector<uint8_t> header : {std::vector<uint8_t>{0xFF, 0xFF, 0xFF, 0xFF, 1, 0}, {1, 0, 0, 1, 1, 0}}) {
    Peer peer;
    connection.Connect("127.0.0.1", peer.port);
    peer.Accept();
    ASSERT_TRUE(Soon([&] { return connection.IsConnected(); }));
    peer.Write(header);
    EXPECT_TRUE(Soon([&] { return !connection.IsConnected(); }));
  }
}

TEST(TcpConnection, TimesOutAfterTenSeconds) {
  SocketThread thread;
  TcpConnection connection(thread), crowd(thread);
  Peer peer(SOCK_STREAM, 0);  // its backlog has room for one, and nothing is ever accepted
  crowd.Connect("127.0.0.1", peer.port);
  ASSERT_TRUE(Soon([&] { return crowd.IsConnected(); }));
  connection.Connect("127.0.0.1", peer.port);
  ASSERT_TRUE(Soon([&] { return thread.IsQuiet(); })) << "without a reply nothing is in flight";
  EXPECT_EQ(connection.Check(100), Problem::None);
  EXPECT_EQ(connection.Check(109), Problem::None);
  EXPECT_EQ(connection.Check(111), Problem::NotConnected);
  EXPECT_FALSE(connection.IsConnecting());

  ASSERT_TRUE(crowd.Send({1, std::vector<uint8_t>(15 << 20)}));  // more than the buffers hold, as the peer doesn't read
  ASSERT_TRUE(Soon([&] { return thread.IsQuiet(); }));
  EXPECT_EQ(crowd.Check(100), Problem::None);
  EXPECT_EQ(crowd.Check(109), Problem::None);
  EXPECT_EQ(crowd.Check(111), Problem::NotSent);
  EXPECT_EQ(crowd.Check(122), Problem::None) << "only reported once";
}

TEST(TcpConnection, DoesNotTimeOutInTheFrameAfterAPause) {
  SocketThread thread;
  TcpConnection connection(thread);
  Peer peer;
  connection.Connect("127.0.0.1", peer.port);
  peer.Accept();
  ASSERT_TRUE(Soon([&] { return connection.IsConnected(); }));
  for (double now = 0; now < 6000; now += 60) {
    ASSERT_TRUE(connection.Send({1, {}}));
    EXPECT_EQ(connection.Check(now), Problem::None) << "the device was suspended before";
    ASSERT_TRUE(Soon([&] { return thread.IsQuiet(); }));
    connection.Check(now);
  }
}

TEST(TcpConnection, ReportsAFailedConnection) {
  SocketThread thread;
  TcpConnection connection(thread);
  Peer alive;
  const std::pair<const char*, uint16_t> cases[] = {{"127.0.0.1", Peer().port}, {"", alive.port}};
  for (auto& [address, port] : cases) {
    connection.Connect(address, port);
    Problem problem = Problem::None;
    EXPECT_TRUE(Soon([&] { return (problem = connection.Check(0)) != Problem::None; })) << address;
    EXPECT_EQ(problem, Problem::NotConnected) << address;
  }
}

// On a busy machine, a message can arrive after the clock has waited for it.
TEST(NetContent, ReceivesWhatArrivesBetweenFrames) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("wait 100");  // until the lobby requests nothing more
  const NetContent& server = GameNet::Instance()->TCP;
  game.servers.Tell("recruit", EntireMsgNotice{"hello"});
  ASSERT_TRUE(Soon([&] {
    game.servers.GetActivity();  // makes the next frame find the servers idle
    return server.Waiting() > 0;
  }));
  game.Do("wait 2");
  EXPECT_EQ(server.Waiting(), 0u);
}

// In training, sent messages come back immediately, and their handler may already send the next one.
TEST(MatchNet, LoopsMessagesBackInTraining) {
  SocketThread thread;
  MatchNet net(thread);
  std::vector<Packet> answers;
  net.LoopBack([&](Packet answer) {
    if (answer.id == 147) net.SendPacket({50, {9}});
    answers.push_back(std::move(answer));
  });
  net.SendPing({47, {1, 2}});
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_EQ(answers[0].id, 150);
  EXPECT_EQ(answers[1].id, 147);
  EXPECT_EQ(answers[1].payload, (std::vector<uint8_t>{1, 2}));
}

TEST(UdpConnection, OnlyReceivesFromItsServer) {
  SocketThread thread;
  UdpConnection connection(thread);
  Peer server(SOCK_DGRAM), stranger(SOCK_DGRAM);
  connection.Connect(" 127.0.0.1 ", server.port);  // servers may announce it with spaces
  EXPECT_FALSE(connection.Send({1, std::vector<uint8_t>(1393)}));
  EXPECT_TRUE(connection.SendPing({47, std::vector<uint8_t>(1392)}));

  uint8_t bytes[2000];
  sockaddr_in client{};
  socklen_t size = sizeof client;
  EXPECT_EQ(recvfrom(server.listener, bytes, sizeof bytes, 0, reinterpret_cast<sockaddr*>(&client), &size), 1400);
  auto say = [&](Peer& from, const std::vector<uint8_t>& datagram) {
    sendto(from.listener, datagram.data(), datagram.size(), 0, reinterpret_cast<sockaddr*>(&client), size);
  };
  std::this_thread::sleep_for(std::chrono::milliseconds(20));
  say(stranger, ToUdpFrame({5, {}}));
  say(server, {20, 0, 5, 0, 0, 0, 0, 0});  // shorter than its header says
  say(server, ToUdpFrame({48, {}}));
  std::optional<Packet> packet;
  ASSERT_TRUE(Soon([&] { return packet = connection.Receive(); }));
  EXPECT_EQ(packet->id, 48);
  EXPECT_GE(connection.Latency(), 10);
}
