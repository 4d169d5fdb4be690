#pragma once
#include <cstddef>

size_t Allocations();  // of the calling thread; others may still be loading

// Whether to print the call stack of each new place that allocates to standard error, for `llvm-symbolizer-14 -i -p`.
void PrintAllocations(bool tell);
