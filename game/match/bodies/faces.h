#pragma once
#include <string>
#include <vector>

#include "game/engine.h"

namespace engine {
struct Picture;
}
struct XQ_GAMEROOM_USERINFO;

// Lists of people don't say what they look like. So a player has his face where this client has met him, in a room or
// on his card, and else a paper bag, always the same one for the same name.
Asset<Picture> FaceOf(const std::string& nickname);
void RememberFace(const XQ_GAMEROOM_USERINFO& member);  // in the clothes that he was last seen in
void RememberFace(const std::string& nickname, uint16_t character, std::vector<int32_t> clothes);  // by their numbers
void RenameFace(const std::string& before, const std::string& now);

std::string FirstLetter(const std::string& name);  // for a clan's pennant
