#include "game/lobby/people/badges.h"

#include "game/common/ui/ui_base.h"

std::string Badges::Name(int id) const { return TableText(table, "ID", std::to_string(id), "NAME"); }
Asset<Picture> Badges::Image(int id) const {
  return UIBase::GetImage(id, type == EmblemType::Emblem ? "EmblemImage" : "TitleImage", 0);
}
bool Badges::Has(int id) const {
  return InRecord([&](auto& owned) {
    return std::any_of(owned.begin(), owned.end(), [&](auto& one) { return one.define_id == id; });
  });
}
void Badges::Grant(int id, int timeleft) const {
  InRecord([&](auto& owned) {
    auto found = std::find_if(owned.begin(), owned.end(), [&](auto& one) { return one.define_id == id; });
    if (found == owned.end()) found = owned.insert(found, {.define_id = id});
    found->timeleft = timeleft;
  });
}
int& Badges::Chosen() const {
  LobbyUserData& user = UserInfo::MutableUser();
  return type == EmblemType::Emblem ? user.current_emblem_define_id : user.current_title_define_id;
}
