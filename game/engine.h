#pragma once
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/ordered_map.h"
#include "engine/core/type.h"
#include "game/common/data/layers.h"

using namespace engine;
