#pragma once
#include <deque>
#include <functional>

namespace engine {

// Long work split into steps, done in order, a few per frame.
using Steps = std::deque<std::function<void()>>;

}  // namespace engine
