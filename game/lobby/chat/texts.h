#pragma once

// What the chat says.
namespace Texts {
constexpr int fromChannel = 1907, fromClan = 1908, fromRoom = 1909, whispered = 1910;  // before the writer's name
constexpr int toChannel = 5680, toRoom = 5681, toOne = 5673;
}  // namespace Texts
