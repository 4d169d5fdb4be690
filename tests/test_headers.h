// Headers that most tests need, precompiled.
#include <gtest/gtest.h>

#include "engine/system_headers.h"
