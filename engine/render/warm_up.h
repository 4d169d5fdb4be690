#pragma once

namespace engine {

// The first use of each paint takes up to a tenth of a second. So one is used in each of the first frames, unseen, while
// screens still stand over everything.
void WarmUp();

}  // namespace engine
