#pragma once

// Ids of texts for the sign-in.
namespace Texts {
constexpr int serversBusy = 2350;
}
