#pragma once
#include <cstddef>

size_t Allocations();  // of the thread that asks; others may still load something
