#pragma once
#include "engine/render/pictures/picture.h"
#include "game/ground/data/csv_manager.h"
#include "game/ground/data/user_info.h"

// Emblems and titles: what a player wins, one of each to be shown beside his name.
ENUM(EmblemType, int, Emblem, Title)

struct Badges {
  explicit Badges(EmblemType type) : type(type) {}

  std::string Name(int id) const;  // "" when there is no such thing
  Asset<Picture> Image(int id) const;
  bool Has(int id) const;                  // the player
  void Grant(int id, int timeleft) const;  // to him; what he has already gets the new time
  int& Chosen() const;                     // by him; 0: none

  const EmblemType type;
  const CSVList table = type == EmblemType::Emblem ? CSVList::EmblemList : CSVList::TitleList;

 private:
  template <class F>
  auto InRecord(F f) const {  // f takes the list of those he has
    LobbyUserData& user = UserInfo::Change();
    return type == EmblemType::Emblem ? f(user.xq_emblem) : f(user.xq_title);
  }
};
