#pragma once
#include "game/messages/fields.h"

// Records in the shape the servers send them; the client keeps them as they are.

struct XQ_SERVER {
  uint8_t server_type = 0;
  uint16_t server_number = 0;
  uint16_t user_count = 0;
  uint16_t max_user = 0;
  std::string server_name;
  FIELDS(server_type, server_number, user_count, max_user, server_name)
};

struct XQ_CHANNEL {
  std::string channel_name;
  uint16_t current_user_count = 0;
  uint16_t max_user_count = 0;
  int32_t channel_type = 0;
  FIELDS(channel_name, current_user_count, max_user_count, channel_type)
};
