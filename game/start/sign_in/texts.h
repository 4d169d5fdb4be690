#pragma once

// Text ids of the sign-in.
namespace Texts {
constexpr int serversBusy = 2350;
}
