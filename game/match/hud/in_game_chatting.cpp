/*
 * Runs the chat window of a match. CreateText masks the typed line, shows it locally at once and
 * sends it with the type of the player's team. IngameChattingWrite takes lines from others, but
 * drops them while the player is alive or when their type is not the player's own. Both end in
 * Write, which fills a row and scrolls down to it.
 */
#include "game/match/hud/in_game_chatting.h"

#include <fmt/format.h>

#include "engine/core/text.h"
#include "engine/text/tags.h"
#include "game/common/data/chatting_manager.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/data/word_filter.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/next_chat_row.h"
#include "game/common/ui/ui_base.h"
#include "game/match/characters/character.h"
#include "game/match/hud/texts.h"
#include "messages/chat.h"

COMPONENT(InGameChatting, Component, input, scrollView, contentTr, itemGrid, inGameChattingBGType, CreateText, Typing)

namespace {
// The type of message that players of this team write and read.
using enum ChatInRoomAllReq::Type;
ChatInRoomAllReq::Type TypeOf(eTEAMFLAG side) {
  return side == eTEAMFLAG::INDIVIDUAL ? Individual : side == eTEAMFLAG::REDTEAM ? Group_Red : Group_Blue;
}
const char* ColourOf(int type) { return type == Individual ? "#9dc3e6" : type == Group_Red ? "#ff5a4a" : "#4a9dff"; }
}  // namespace

void InGameChatting::OnClick_ChattingWindow(bool open) {
  const Ref<Character>& me = Character::MyPlayer;
  if (!open || !me) return;
  // The exchange clears the flag, so unsent text is brought back for one opening; after that the
  // window starts empty again.
  const std::string unsent = std::exchange(keepsText, false) ? std::string(input->text) : "";
  input->SetText("");
  // The subtraction gives index 0 to 2, which needs the three types to have consecutive values in
  // the order of the array.
  ShowOnly(inGameChattingBGType, TypeOf(me->GetTeamFlag()) - Individual);
  if (Util::IsPC() || !unsent.empty()) input->Focus(true);
  input->SetText(unsent);  // last, since the focus selects all text, which typing would replace
}
void InGameChatting::Enabled() {
  CopyBannedWords();
  Run(ScrollUp());
}

// Moves the chat up while typing on a phone, where the keyboard covers the lower half.
void InGameChatting::Typing(bool on) {
  if (Util::IsPC()) return;
  Rect window = *object().GetRect();
  if (on) {
    // Saved at each start of typing, so calls with true and false must alternate; a second true
    // would store the raised position as the normal one.
    normalRect = window;
    window.anchorMin.y = window.anchorMax.y = window.pivot.y = 1;
    window.at.y = -8;
  }
  object().SetRect(on ? window : normalRect);
}

void InGameChatting::CreateText() {
  // Masked before both uses, so the sender reads the same words that are sent.
  const std::string text = MaskWords(std::string(Trim(input->text)));
  const Ref<Character>& me = Character::MyPlayer;
  input->SetText("");
  input->Focus(!text.empty());  // most players write more than one line
  if (text.empty() || !me) return;
  Write("#a9cd8e", UserInfo::User().nick, text);
  Send(ChatInRoomAllReq{TypeOf(me->GetTeamFlag()), text});
}

void InGameChatting::IngameChattingWrite(int relation, const std::string& sender, const std::string& message) {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || me->Status.IsAlive() || message.empty() || relation != TypeOf(me->GetTeamFlag())) return;
  Write(ColourOf(relation), sender, message);
}

// Needs the player's character to exist, which both callers check first.
void InGameChatting::Write(const std::string& colour, const std::string& name, const std::string& message) {
  const Ref<Label> line = NextChatRow(*contentTr, itemGrid);
  const bool alone = Character::MyPlayer->GetTeamFlag() == eTEAMFLAG::INDIVIDUAL;
  line->SetText(fmt::format("<color={}>{} {}</color>  {}", colour, GetText(alone ? Texts::toAll : Texts::toTeam),
                            EscapeTags(OneLine(name, ChattingManager::maxNameLength)),
                            EscapeTags(OneLine(message, ChattingManager::maxLineLength))));
  // A hidden chat is not scrolled here, because Enabled does it when the chat appears.
  if (object().IsShown()) Run(ScrollUp());
}
Routine InGameChatting::ScrollUp() {
  co_await Seconds(.1);  // until the lines are laid out
  scrollView->SetNormalizedPosition({0, 0});
}
