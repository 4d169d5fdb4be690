// A minimal client: sends and receives single messages, and waits for replies.
#pragma once
#include <optional>
#include <string>

#include "messages/frames.h"
#include "servers/app/servers.h"

class RawClient {
 public:
  RawClient(const std::string& address, uint16_t port);
  ~RawClient();
  RawClient(RawClient&& other) noexcept : socket(std::exchange(other.socket, -1)), frames(std::move(other.frames)) {}

  template <class Message>
  void Send(const Message& message) {
    SendBytes(ToTcpFrame(Pack(message)));
  }
  void SendBytes(const std::vector<uint8_t>& bytes);

  // The next message of this type; others are skipped. Returns nullopt if the connection ends, or after the timeout.
  template <class Message>
  std::optional<Message> Receive(int milliseconds = 1000) {
    std::optional<Packet> packet = Receive(Message::id, milliseconds);
    if (!packet) return {};
    return Unpack<Message>(packet->payload);
  }
  std::optional<Packet> Receive(uint16_t id, int milliseconds = 1000);

  template <class Answer, class Request>
  Answer Ask(const Request& request) {
    Send(request);
    std::optional<Answer> answer = Receive<Answer>();
    if (!answer) throw std::runtime_error("no " + NameOf(Answer::id) + " to " + NameOf(Request::id));
    return *answer;
  }

  bool Closed(int milliseconds = 1000);  // by the server

 private:
  int socket;
  TcpFrames frames;
};

// Waits until the servers have handled everything that was sent to them.
inline void Settle(servers::Servers& servers) {
  while (!servers.GetActivity().idle) std::this_thread::yield();
}

std::string Setting(const servers::Servers& servers, const std::string& name);

// The body of the response; empty if the request fails or the certificate isn't trusted.
std::string WebGet(const std::string& url, const std::string& trustedCertificate);
