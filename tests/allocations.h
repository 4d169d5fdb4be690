#pragma once
#include <cstddef>

size_t Allocations();  // since the program began
