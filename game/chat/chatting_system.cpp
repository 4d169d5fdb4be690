#include "game/chat/chatting_system.h"

#include <fmt/format.h>

#include "engine/text/tags.h"
#include "game/chat/word_filter.h"
#include "game/data/language.h"
#include "game/data/user_info.h"
#include "game/data/util.h"
#include "game/match/network_ingame.h"
#include "game/messages/match_rounds.h"
#include "game/network/game_net.h"

COMPONENT(ChattingSystem, Component, input, scrollView, contentTr, itemGrid, inGameChattingBGType, CreateText)

namespace {
constexpr size_t mostLines = 200;

// Which lines a player of that side writes and reads.
enum CHATTINGTYPE { Individual = 2, Group_Red = 3, Group_Blue = 4 };
CHATTINGTYPE TypeOf(eTEAMFLAG side) {
  return side == eTEAMFLAG::INDIVIDUAL ? Individual : side == eTEAMFLAG::REDTEAM ? Group_Red : Group_Blue;
}
const char* ColourOf(int type) { return type == Individual ? "#9dc3e6" : type == Group_Red ? "#ff5a4a" : "#4a9dff"; }
}  // namespace

void ChattingSystem::OnClick_ChattingWindow(bool open) {
  const Ref<Character>& me = Network_Ingame::MyCharacter;
  if (!open || !me) return;
  input->SetText("");
  const int background = TypeOf(me->GetTeamFlag()) - Individual;
  for (int i = 0; i < 3; ++i) Show(inGameChattingBGType[size_t(i)], i == background);
  if (Util::IsPC()) input->Focus(true);
}
void ChattingSystem::Enabled() { Run(ScrollUp()); }

void ChattingSystem::CreateText() {
  const std::string text = MaskWords(input->text);
  const Ref<Character>& me = Network_Ingame::MyCharacter;
  input->SetText("");
  if (Util::IsPC()) input->Focus(!text.empty());  // there nobody has a finger for it
  if (text.empty() || !me) return;
  Write("#a9cd8e", UserInfo::User().nick, text);
  Send(ChatInRoomAllReq{uint8_t(TypeOf(me->GetTeamFlag())), text});
}

void ChattingSystem::IngameChattingWrite(int relation, const std::string& sender, const std::string& message) {
  const Ref<Character>& me = Network_Ingame::MyCharacter;
  if (!me || me->Status.IsAlive() || message.empty() || relation != TypeOf(me->GetTeamFlag())) return;
  Write(ColourOf(relation), sender, message);
}

void ChattingSystem::Write(const std::string& colour, const std::string& name, const std::string& message) {
  const bool isFull = contentTr->Children().size() >= mostLines;
  const Ref<Label> line = isFull ? contentTr->Child(0)->Get<Label>() : itemGrid.Make(contentTr);
  line->object().SetLast();
  const bool alone = Network_Ingame::MyCharacter->GetTeamFlag() == eTEAMFLAG::INDIVIDUAL;
  line->SetText(fmt::format("<color={}>{} {}</color>  {}", colour, GetText(alone ? Texts::toAll : Texts::toTeam),
                            Harmless(name), Harmless(message)));
  if (object().IsShown()) Run(ScrollUp());
}
Routine ChattingSystem::ScrollUp() {
  co_await Seconds(.1);  // until the lines have their places
  scrollView->SetNormalizedPosition({0, 0});
}
