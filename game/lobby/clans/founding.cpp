/*
 * Lets the player enter a name and two conditions for joining, and founds a clan from them. A
 * click on the button runs the local checks first, which cost no request, and then asks the server
 * whether the name is free. Only the answer Free leads to the request that creates the clan. The
 * toggles' positions in their arrays are the values that the server gets.
 */
#include "game/lobby/clans/founding.h"

#include <fmt/format.h>

#include "engine/core/text.h"
#include "engine/text/tags.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/clans/texts.h"
#include "game/match/characters/faces.h"
#include "messages/clan_names.h"

COMPONENT(ClanFounding, Component, createClanName, newInitial, newName, joinKindTaps, limitGradeTaps, NewName,
          OnClick_CreateClan)

void ClanFounding::Enabled() {
  joinKindTaps[0]->Set(true);
  limitGradeTaps[0]->Set(true);
  createClanName->SetText("");
  // Clears the preview directly, so this doesn't depend on the input field reporting its change.
  NewName("");
}
void ClanFounding::NewName(std::string name) {
  newName->SetText(name);
  newInitial->SetText(FirstLetter(name));
}

static Text WithDetail(int text, const std::string& part) {
  // The part comes from what the player typed. Since the text is shown with tags, any in the part
  // must be escaped or they would act as formatting.
  return Text::Tagged(fmt::format("{}\n\n<color=#ff0000>[{}]</color>", GetText(text), EscapeTags(part)));
}
static std::optional<Text> FoundingError(const std::string& name) {
  // A player with exactly 20000 passes, one with 19999 doesn't. Money and membership are checked
  // before the name, so their messages win if several things are wrong.
  constexpr int price = 20000;
  if (UserInfo::User().salary < price) return Texts::needMoneyToFound;
  if (UserInfo::User().HasClan()) return Texts::inClanAlready;
  const ClanNameError fault = CheckClanName(name);
  switch (fault.kind) {
    case ClanNameError::None:
      return {};
    case ClanNameError::Empty:
      return Texts::enterClanName;
    case ClanNameError::TooLong:
      return Texts::clanNameTooLong;
    case ClanNameError::TooShort:
      return Texts::clanNameTooShort;
    case ClanNameError::Korean:
      return Texts::noKoreanName;
    default:
      // The remaining kinds point at a certain part of the name, which is shown in red below the
      // message.
      return WithDetail(Texts::wrongClanName, fault.part);
  }
}
static size_t SelectedIndex(const auto& toggles) {
  for (size_t i = 0; i < toggles.size(); ++i)
    if (toggles[i]->isOn) return i;
  // With no toggle on, the first choice counts.
  return 0;
}
void ClanFounding::OnClick_CreateClan() {
  // Spaces around the name are dropped before it is checked and sent.
  const std::string name(Trim(createClanName->text));
  if (const auto error = FoundingError(name)) return OpenTextUI(Texts::clan, *error);
  Run(Found(name, uint16_t(SelectedIndex(limitGradeTaps)), ClanJoinKind(SelectedIndex(joinKindTaps))));
}
Routine ClanFounding::Found(std::string name, uint16_t lowest, ClanJoinKind kind) {
  const auto checked = co_await Ask<ClanOverlapNameAck>(ClanOverlapNameReq{name});
  if (!checked) co_return;
  using enum ClanOverlapNameAck::Result;
  ShowResultText(Texts::clan, checked->result,
                 {{WrongLetter, Texts::wrongClanName},
                  {Taken, Texts::clanNameTaken},
                  {WrongLength, Texts::wrongClanNameLength},
                  {TooPoor, Texts::tooPoorToFound},
                  {RankTooLow, Texts::rankTooLowToFound}});
  if (checked->result != Free) co_return;
  co_await Ask<ClanCreateAck>(ClanCreateReq{name, lowest, kind});
}
