// Numbers that nobody can guess, and passwords that nobody can read.
#pragma once
#include <cstddef>
#include <cstdint>
#include <string>

namespace servers {

int32_t RandomNumber();                            // above 0
std::string RandomText(size_t bytes);              // two digits each
std::string Fingerprint(const std::string& text);  // the same for the same text, which can't be found from it

std::string Sign(const std::string& text, const std::string& key);  // only who has the key can say the same

// Salted, and slow on purpose: some hundredths of a second. `work` is a power of two.
std::string HashPassword(const std::string& password, uint32_t work);
bool IsPassword(const std::string& password, const std::string& hash);

}  // namespace servers
