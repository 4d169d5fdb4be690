// The time for decoding a message, next to that for copying: its payload in one go, and the decoded message with its
// texts.
#include <benchmark/benchmark.h>

#include <cstring>

#include "messages/channels.h"
#include "messages/packet.h"
#include "messages/rooms.h"
#include "messages/sign_in.h"

namespace {
void CopyBytes(benchmark::State& state, const std::vector<uint8_t>& payload) {
  std::vector<uint8_t> copy(payload.size());
  size_t length = payload.size();
  for (auto _ : state) {
    benchmark::DoNotOptimize(length);  // known only at run time, as with real packets
    std::memcpy(copy.data(), payload.data(), length);
    benchmark::ClobberMemory();
  }
}

template <class Message>
void CopyMessage(benchmark::State& state, const Message& message) {
  for (auto _ : state) {
    Message copy = message;
    benchmark::DoNotOptimize(&copy);
    benchmark::ClobberMemory();
  }
}

template <class Message>
void Decode(benchmark::State& state, const std::vector<uint8_t>& payload) {
  size_t length = payload.size();
  for (auto _ : state) {
    benchmark::DoNotOptimize(length);
    Message message = Unpack<Message>({payload.data(), length});
    benchmark::DoNotOptimize(&message);
    benchmark::ClobberMemory();
  }
}

template <class Message>
void Compare(const std::string& name, const Message& message) {
  std::vector<uint8_t> payload = Pack(message).payload;
  benchmark::RegisterBenchmark((name + "/copy_bytes").c_str(), CopyBytes, payload);
  benchmark::RegisterBenchmark((name + "/copy_message").c_str(), CopyMessage<Message>, message);
  benchmark::RegisterBenchmark((name + "/decode").c_str(), Decode<Message>, payload);
}

const bool registered = [] {
  Compare("EnterChannelAck", EnterChannelAck{.channelType = CHANNEL_TYPE::CT_RANK_CHANNEL, .entered = true});
  Compare("ChangeMainEmblemNotice", ChangeMainEmblemNotice{.user = 7, .emblem = 1, .title = 2});

  ServerListAck servers{.usn = 7};
  for (uint16_t i = 0; i < 40; ++i)
    servers.servers.push_back({eGameServerType::Normal, i, 100, 1000, "Server " + std::to_string(i)});
  Compare("ServerListAck", servers);

  RoomListAck rooms;
  for (uint16_t i = 0; i < 200; ++i)
    rooms.rooms.push_back({.room_id = i, .room_name = "Come and play " + std::to_string(i), .captain = "Somchai"});
  Compare("RoomListAck", rooms);

  ServerListAck longTexts;
  for (uint16_t i = 0; i < 50; ++i)
    longTexts.servers.push_back({eGameServerType::Normal, i, 100, 1000, std::string(500, 'a')});
  Compare("LongTexts", longTexts);
  return true;
}();
}  // namespace
