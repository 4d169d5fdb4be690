#pragma once
#include "engine/render/pictures/picture.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"

// Emblems and titles, which players win. One of each can be shown beside the player's name.
ENUM(EmblemType, int, Emblem, Title)

struct Badges {
  explicit Badges(EmblemType type) : type(type) {}

  std::string Name(int id) const;  // "" if it doesn't exist
  Asset<Picture> Image(int id) const;
  bool Has(int id) const;                  // whether the player owns it
  void Grant(int id, int timeleft) const;  // sets the new time if already owned
  int& Chosen() const;                     // by the player; 0 = none

  const EmblemType type;
  const CSVList table = type == EmblemType::Emblem ? CSVList::EmblemList : CSVList::TitleList;

 private:
  template <class F>
  auto InRecord(F f) const {  // calls f with the player's list of this type
    LobbyUserData& user = UserInfo::MutableUser();
    return type == EmblemType::Emblem ? f(user.xq_emblem) : f(user.xq_title);
  }
};
