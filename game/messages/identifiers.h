#pragma once
#include <cstdint>
#include <string>

enum MessageId : uint16_t {
#define IDENTIFIER(name, number) name = number,
#include "game/messages/identifiers.inc"
#undef IDENTIFIER
};

// The name for logs; the bare number for one that nobody declared.
std::string NameOf(uint16_t message);
