#pragma once
#include <cstdint>
#include <string>

enum MessageId : uint16_t {
#define IDENTIFIER(name, number) name = number,
#include "messages/identifiers.inc"
#undef IDENTIFIER
};

// The match server has its own message numbers.
enum class IngameProtocol : uint16_t {
#define IDENTIFIER(name, number) name = number,
#include "messages/match_identifiers.inc"
#undef IDENTIFIER
};

// The message's name for logs, or "message" and the number if it isn't declared.
std::string NameOf(uint16_t message);
std::string NameOf(IngameProtocol message);
inline std::string NameOf(MessageId message) { return NameOf(uint16_t(message)); }
