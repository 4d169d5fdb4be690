// What an account has of other people. They are known by their numbers, since names change.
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
  bool isThere = false;                    // as his friends were told last; not kept
  std::vector<int32_t> friends, requests;  // requests: who wants to be one
  std::vector<int32_t> asked;              // who has such a request of his
  std::vector<WaitingWhisper> whispers;    // written while he was away
  FIELDS(friends, requests, asked, whispers)
};

}  // namespace servers
