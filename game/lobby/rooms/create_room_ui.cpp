#include "game/lobby/rooms/create_room_ui.h"

#include "game/common/data/mode_texts.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/lobby/rooms/enter_room.h"
#include "game/lobby/rooms/start_rules.h"
#include "game/lobby/rooms/texts.h"

COMPONENT(Popup_CreateRoomUI, UIBase, room_name, room_Password, normal, clan, modes, clanModes, counts, clanCounts,
          isPrivate, autoFire, intrude, teamSwap, observers, inGameView, tracers, about, OnClick_GameType,
          OnClick_GameMaxCount, OnClick_PublicORPrivate, OnClick_AutoFireOnOff, OnClick_OBserver, OnClick_CreateRoom)

void Popup_CreateRoomUI::OnOpen() {
  const bool clans = Util::IsClanChannelType();
  Show(normal, !clans);
  Show(clan, clans);
  // Set before the toggles, whose callbacks use it.
  mode = clans ? EGameModeType::MODETYPE_CLAN : EGameModeType::MODETYPE_SINGLE;
  count = clans ? 16 : 12;
  room_name->SetText(GetText(Texts::firstRoomName + Random::Below(5)));
  for (auto toggle : {isPrivate, teamSwap, tracers, observers}) toggle->Set(false);
  for (auto toggle : {autoFire, inGameView}) toggle->Set(true);
  intrude->Set(!clans);
  OnClick_PublicORPrivate(false);
  (clans ? clanModes : modes).at(0)->Set(true);
  (clans ? clanCounts.at(2) : counts.at(3))->Set(true);
  UpdateOptions();
}

void Popup_CreateRoomUI::OnClick_GameType(int to, bool on) {
  if (!on) return;
  mode = EGameModeType(to);
  UpdateOptions();
}
void Popup_CreateRoomUI::OnClick_GameMaxCount(int to, bool on) {
  if (on) count = to;
}
void Popup_CreateRoomUI::OnClick_PublicORPrivate(bool on) {
  Show(room_Password, on);
  if (!on) room_Password->SetText("");
  room_Password->Focus(on);
}
void Popup_CreateRoomUI::OnClick_AutoFireOnOff() {
  if (Util::IsForBeginners() && !autoFire->isOn) OpenTextUI(Texts::notice, Texts::autoFireStaysOn);
  UpdateOptions();
}
// Observers need all sixteen slots, and nobody can join late.
void Popup_CreateRoomUI::OnClick_OBserver(bool on) {
  if (on) {
    (clan->IsActive() ? clanCounts : counts).back()->Set(true);
    intrude->Set(false);
    autoFire->Set(true);
  }
  UpdateOptions();
}
void Popup_CreateRoomUI::UpdateOptions() {
  const bool clans = clan->IsActive(), snipers = mode == EGameModeType::MODETYPE_SNIPER,
             beginners = Util::IsForBeginners();
  if (beginners) autoFire->SetQuietly(true);
  else if (snipers) autoFire->SetQuietly(false);
  autoFire->SetInteractable(!clans && (beginners || !snipers));
  intrude->SetInteractable(!clans && !observers->isOn);
  for (auto* all : {&counts, &clanCounts})
    for (auto& toggle : *all) toggle->SetInteractable(!observers->isOn);
  const int missing = WhyNotArmed(UserInfo::User(), mode);
  about->SetText(missing ? GetText(missing) : MissionText(mode, DefaultMap(mode)));
  about->SetColour(missing ? Colour(1, .69f, .13f) : Colour(.62f, .68f, .76f));
}

void Popup_CreateRoomUI::OnClick_CreateRoom() {
  if (room_name->text.empty()) return OpenTextUI(Texts::roomNotCreated, Texts::enterRoomName);
  if (isPrivate->isOn && room_Password->text.empty()) return OpenTextUI(Texts::roomNotCreated, Texts::enterPassword);
  UserInfo::Room().room_name = room_name->text;
  UserInfo::Room().max_user_count = uint8_t(count);
  EnterRoom<CreateRoomAck>(CreateRoomReq{.mode = mode,
                                         .name = room_name->text,
                                         .maxUsers = uint8_t(count),
                                         .autoFire = autoFire->isOn,
                                         .inGameView = inGameView->isOn,
                                         .isPrivate = isPrivate->isOn,
                                         .password = room_Password->text,
                                         .observers = observers->isOn,
                                         .intrude = intrude->isOn,
                                         .teamSwap = teamSwap->isOn});
}
