// An account's friends and messages. Other players are stored by `usn`, since names change.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "messages/fields.h"

namespace servers {

struct WaitingWhisper {
  std::string from, text;
  FIELDS(from, text)
};

struct Messenger {
  bool isOnline = false;                   // the online state that friends were last told; not stored
  std::vector<int32_t> friends, requests;  // requests: received friend requests
  std::vector<int32_t> asked;              // sent friend requests
  std::vector<WaitingWhisper> whispers;    // received while offline
  FIELDS(friends, requests, asked, whispers)
};

}  // namespace servers
