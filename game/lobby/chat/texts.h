#pragma once

// Text ids of the chat.
namespace Texts {
constexpr int fromChannel = 1907, fromClan = 1908, fromRoom = 1909, whispered = 1910;  // shown before the sender's name
constexpr int toChannel = 5680, toRoom = 5681, toOne = 5673;
}  // namespace Texts
