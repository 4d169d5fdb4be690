#pragma once

// Text ids of servers and channels.
namespace Texts {
constexpr int beginner = 1617, chooseServer = 2320, chooseChannel = 1969, onlyBeginners = 2113, quiet = 1929,
              normal = 1896, busy = 1897;
constexpr int server = 1906, notConnected = 2319;
}  // namespace Texts
