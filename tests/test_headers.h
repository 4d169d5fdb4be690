// What most tests read beside that.
#include <gtest/gtest.h>

#include "engine/system_headers.h"
