#pragma once
#include <cstdint>
#include <string>

enum MessageId : uint16_t {
#define IDENTIFIER(name, number) name = number,
#include "messages/identifiers.inc"
#undef IDENTIFIER
};

// The match server's have numbers of their own.
enum class IngameProtocol : uint16_t {
#define IDENTIFIER(name, number) name = number,
#include "messages/match_identifiers.inc"
#undef IDENTIFIER
};

// The name for logs; the bare number for one that nobody declared.
std::string NameOf(uint16_t message);
std::string NameOf(IngameProtocol message);
inline std::string NameOf(MessageId message) { return NameOf(uint16_t(message)); }
