#pragma once

// What the sign-in says.
namespace Texts {
constexpr int serversBusy = 2350;
}
