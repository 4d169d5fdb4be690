#pragma once
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/ordered_map.h"
#include "engine/core/type.h"
#include "game/ground/data/layers.h"

using namespace engine;
