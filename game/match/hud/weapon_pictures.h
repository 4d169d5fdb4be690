#pragma once
#include "game/engine.h"

namespace engine {
struct Picture;
}

bool IsThrown(std::string_view weapon);

// Of a weapon by its name, or by that of its template.
Asset<Picture> WeaponPicture(std::string name);
Asset<Picture> WeaponOutline(std::string name);  // white; that of an old rifle for whatever is unknown
