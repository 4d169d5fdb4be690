#pragma once
#include "game/engine.h"

namespace engine {
struct Picture;
}

bool IsThrown(std::string_view weapon);

// The picture of a weapon, by its own name or that of its template.
Asset<Picture> WeaponPicture(std::string name);
Asset<Picture> WeaponOutline(std::string name);  // white; an old rifle for unknown weapons
