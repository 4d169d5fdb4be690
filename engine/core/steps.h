#pragma once
#include <deque>
#include <functional>

namespace engine {

// Long work that is done in the order given, a few steps in each frame, so that none has to wait for all of it.
using Steps = std::deque<std::function<void()>>;

}  // namespace engine
