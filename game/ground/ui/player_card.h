#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Who somebody is, in rows, seats and cards. Each template arranges as much of it as it has room for; `parts/player` is
// the one for rows.
struct PlayerCard : Component {
  Maybe<Image> rankImage, emblemImage, titleImage, countryImage;
  Maybe<Label> nickText;

  struct Player {
    int rank = 0, emblem = 0, title = 0, country = 0;
    std::string nickname, colour;  // the code of the nickname's colour
  };
  void Init(const Player& who);
};
