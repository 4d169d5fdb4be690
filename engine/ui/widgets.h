#pragma once
// Includes all widgets.
#include "canvas.h"
#include "drop_down.h"
#include "image.h"
#include "input_field.h"
#include "label.h"
#include "layout.h"
#include "scroll_view.h"
#include "slider.h"
#include "toggle.h"
#include "world_label.h"
