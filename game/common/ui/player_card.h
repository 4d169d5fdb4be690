#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// A player's rank, emblem, title, flag and nickname. Each template contains the parts that it has room for; rows use
// `parts/player`.
struct PlayerCard : Component {
  OptionalRef<Image> rankImage, emblemImage, titleImage, countryImage;
  OptionalRef<Label> nickText;

  struct Player {
    int rank = 0, emblem = 0, title = 0, country = 0;
    std::string nickname, colour;  // `colour` is the code of the nickname's colour
  };
  void Init(const Player& who);
};
