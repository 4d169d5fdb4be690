#pragma once
#include <cstddef>

size_t Allocations();  // of the thread that asks; others may still load something

// Whether each new place that allocates is told on standard error, as what `llvm-symbolizer-14 -i -p` reads.
void TellAllocations(bool tell);
