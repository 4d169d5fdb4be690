#pragma once
#include <string>
#include <vector>

#include "game/engine.h"

namespace engine {
struct Picture;
}
struct XQ_GAMEROOM_USERINFO;

// Player lists don't say what players look like. A player's face is therefore known only if this client has met them in
// a room or opened their profile. Others get a paper bag, always the same one for the same name.
Asset<Picture> FaceOf(const std::string& nickname);
void RememberFace(const XQ_GAMEROOM_USERINFO& member);  // keeps the clothes last seen
void RememberFace(const std::string& nickname, uint16_t character, std::vector<int32_t> clothes);  // clothes by CID
void RenameFace(const std::string& before, const std::string& now);

std::string FirstLetter(const std::string& name);  // for a clan's pennant
