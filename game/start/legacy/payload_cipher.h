#pragma once
#include <string>

// Encryption that was planned for the messages to game servers: AES with a key of 16 bytes, without chaining, and zeros
// as padding.
std::string RijndaelEncrypt(std::string text, std::string key);
std::string RijndaelDecrypt(std::string encrypted, std::string key);
