#pragma once

// What the loading screen says.
namespace Texts {
constexpr int matchLoads = 2109, titleLoads = 2110;
}
