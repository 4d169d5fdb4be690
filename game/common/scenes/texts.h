#pragma once

// Text ids of the loading screen.
namespace Texts {
constexpr int matchLoads = 2109, titleLoads = 2110;
}
