#pragma once
#include "engine/assets/template.h"
#include "engine/core/layers.h"
#include "engine/core/log.h"
#include "engine/core/ordered_map.h"
#include "engine/core/type.h"

using namespace engine;
