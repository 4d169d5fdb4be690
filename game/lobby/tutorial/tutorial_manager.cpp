#include "game/lobby/tutorial/tutorial_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/app/preferences.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/common/side_menu.h"
#include "game/lobby/people/emble_ui.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/lobby/rooms/room_popups.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/character_shop_ui.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "game/lobby/shop/owned.h"
#include "game/lobby/shop/popup_info.h"
#include "game/lobby/shop/prices.h"
#include "game/lobby/shop/weapon_shop_ui.h"
#include "game/lobby/tutorial/texts.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/training.h"
#include "game/match/hud/in_game_ui.h"
#include "messages/account.h"
#include "messages/channels.h"
#include "messages/find.h"
#include "messages/match_start.h"
#include "messages/rooms.h"

struct Lobby_MainUI;

COMPONENT(Tutorial_Manager, UIBase, TutorialArray, goods, Instructor_Img, NoticeUI, skip, SpeechBubble, Title, text,
          InstructorOff, Tutorial_emblem_Equip, Tutorial_title_Equip, IngameStage, IngameStageSave, IngameExit,
          StopTheTutorial, Btn_Continue, Btn_Stop)

using Stage = Tutorial::Tutorial_Type;
static Stage CurrentStage() { return Tutorial::tutorial_Type; }

namespace {
constexpr int firstEmblem = 332, firstTitle = 390;  // granted by the server
constexpr const char* badgeGranted = "EandT";       // granted but not equipped yet

// The instructor's text, which depends on whether the player is already in the right place.
int SpeechFor(Stage stage) {
  const bool isInShop = UIManager::IsOpen<LobbyShopUI>(), isGranted = Preferences::Int(badgeGranted) != 0;
  switch (stage) {
    case Stage::CharacterShop:
      return isInShop ? Texts::chooseCharacter : Texts::needsCharacter;
    case Stage::WeaponShop:
      return isInShop ? Texts::chooseWeapon : Texts::needsWeapon;
    case Stage::Emblem:
      return isGranted ? Texts::hasEmblem : Texts::getsEmblem;
    case Stage::Title:
      return isGranted ? Texts::hasTitle : Texts::getsTitle;
    case Stage::Ingame:
    case Stage::Ingame2:
      return Texts::practise;
    case Stage::EndTutorial:
      return Texts::wellDone;
    default:
      return Texts::welcome;
  }
}

// True if the player should buy the item to finish the step. Costumes are sold next to the characters, but don't count.
// Rented weapons would, but they could cost all the player's money, and are gone after a week.
template <class Goods>
bool IsSuitable(const Goods& item) {
  if constexpr (std::is_same_v<Goods, CharacterShopItem>)
    if (item.itemType != equipType::Character) return false;
  return !item.isCash && !item.isPeriod && !IsOwned(item) && CanPay(item, item.offers[0]);
}
// Path to the price of the item selected in the shop, or else of the first suitable one. Empty if there is none.
template <class Card>
std::string PriceOn(const std::string& page) {
  int prices = 0, best = -1;
  if (const auto shop = UIManager::GetOpen<LobbyShopUI>())
    shop->object().Each<Card>([&](Card& card) {
      if (!card.buttons[1]->IsShown()) return;
      const bool isSelected = card.selectedObj && card.selectedObj->IsActive();
      if ((isSelected || best < 0) && IsSuitable(card.item)) best = prices;
      ++prices;
    });
  return best < 0 ? "" : fmt::format("{}/buy[{}]", page, best);
}
// Players who have spent their money elsewhere skip the step. So do those with a second character: it was bought before
// the game ended unexpectedly.
bool HasNothingToBuy() {
  const Catalogue& all = Catalogue::Get();
  if (CurrentStage() == Stage::WeaponShop)
    return std::none_of(all.weapons.begin(), all.weapons.end(), IsSuitable<WeaponShopItem>);
  return CurrentStage() == Stage::CharacterShop &&
         (UserInfo::User().xq_character.size() > 1 ||
          std::none_of(all.characters.begin(), all.characters.end(), IsSuitable<CharacterShopItem>));
}
void ClearGrantedBadge() {
  if (Preferences::Int(badgeGranted) != 1) return;
  Preferences::SetInt(badgeGranted, 0);
  Preferences::Save();
}
}  // namespace

void Tutorial_Manager::OnCreate() {
  FitToDevice(object());
  characterBought.Add(this, [this] { SwitchToBoughtCharacter(); });
  equipmentReceived.Add(this, [this](const XQ_ITEM& item) { EquipBoughtWeapon(item); });
}
void Tutorial_Manager::OnOpen() {
  Show(-1);
  Hide(NoticeUI);
  engine::Show(skip, CurrentStage() != Stage::EndTutorial);  // skipping would only lose the reward
  isStageDone = false;
  if (Util::IsIngame()) return Tutorial_IngameInfo();
  if (!Tutorial::IsTutorial()) return OnClose();
  while (HasNothingToBuy()) Tutorial::ServerPacketNextStage();
  SpeechBubble->SetText(GetText(SpeechFor(CurrentStage())));
  Hide(Instructor_Img);  // hidden first, so that she is heard each time
  engine::Show(Instructor_Img);
}
void Tutorial_Manager::Show(int panel) {
  for (int i = 0; i < int(TutorialArray.size()); ++i) engine::Show(TutorialArray[size_t(i)], i == panel);
}
void Tutorial_Manager::Tutorial_NextStageOpen() {
  Tutorial::ServerPacketNextStage();
  OnOpen();
}

// ---- in the lobby

void Tutorial_Manager::InstructorOff() {
  Hide(Instructor_Img);
  switch (CurrentStage()) {
    case Stage::WeaponShop:
      if (auto shop = UIManager::GetOpen<LobbyShopUI>()) shop->OnClick_Tap(2);
      return;
    case Stage::Emblem:
      return Tutorial::ServerPacketEmblem();
    case Stage::Title:
      return Tutorial::ServerPacketTitle();
    case Stage::Ingame:
    case Stage::Ingame2:
      return OnClick_GotoTutorialRractice();
    case Stage::EndTutorial:
      Tutorial::ServerPacketNextStage();
      return Tutorial::ServerPacketReward();
    default:
      return;
  }
}

void Tutorial_Manager::Frame() {
  if (Util::IsIngame()) return CheckTargets();
  if (Instructor_Img->IsActive()) return;
  const int panel = NextPanel();
  Show(Instructor_Img->IsActive() ? -1 : panel);
  // The control to press may be in a popup that has opened in the meantime.
  const auto info = UIManager::GetOpen<Popup_Info>();
  if (info && info->object().SiblingIndex() > object().SiblingIndex()) object().SetLast();
  engine::Show(skip, !info && Tutorial::IsTutorial());
}
int Tutorial_Manager::NextPanel() {
  switch (CurrentStage()) {
    case Stage::StartTutorial:
      if (UIManager::IsOpen<LobbyShopUI>()) Tutorial_NextStageOpen();
      return ToShop;
    case Stage::CharacterShop:
    case Stage::WeaponShop:
      return GuideToGoods();
    case Stage::Emblem:
    case Stage::Title:
      return GuideToBadge();
    case Stage::Release:  // a last hint, which disappears with the next press
      if (ScreenHistory::Current() != ScreenOf<Lobby_MainUI>() || UIManager::IsOpen<Popup_QuickStartUI>()) OnClose();
      return ToMatch;
    default:
      return -1;
  }
}
int Tutorial_Manager::GuideToGoods() {
  const bool isInShop = UIManager::IsOpen<LobbyShopUI>(), isFirst = CurrentStage() == Stage::CharacterShop;
  if (isStageDone && isInShop) return ToLobby;
  const auto info = UIManager::GetOpen<Popup_Info>();  // while it is open, the money may have been spent on its item
  if (isStageDone || (!info && HasNothingToBuy())) Tutorial_NextStageOpen();
  const std::string price =
      isFirst ? PriceOn<CharacterItemObj>("CharacterShopUI") : PriceOn<WeaponItemObj>("WeaponShopUI");
  const char* const way =
      isFirst ? "CharacterShopUI/people; LobbyShopUI/characters" : "WeaponShopUI/rifles; LobbyShopUI/weapons";
  const bool canBuy = !price.empty() && info && info->price->IsAffordable();
  goods->PointAt((canBuy ? "Popup_Info/buy; Popup_Info/close; " : "Popup_Info/close; ") +
                 (price.empty() ? way : price));
  return isInShop ? ToGoods : ToShop;
}
// Switches to the character that was bought.
void Tutorial_Manager::SwitchToBoughtCharacter() {
  if (!Tutorial::IsTutorial()) return;
  if (CurrentStage() == Stage::CharacterShop) Tutorial_NextStageOpen();
  const auto& characters = UserInfo::User().xq_character;
  if (characters.empty()) return;
  UserInfo::MutableUser().fg_usn = characters.back().ig_usn;
  Send(SaveBasicCharacterInDbReq{characters.back().ig_usn});
  LobbyCharacter::Instance()->ViewCharacter(true);  // it is shown from that stage on
}
// Equips the weapon that was bought.
void Tutorial_Manager::EquipBoughtWeapon(const XQ_ITEM& item) {
  if (!Tutorial::IsTutorial() || !FindBy(Catalogue::Get().weapons, &WeaponShopItem::itemCode, item.itemcode)) return;
  if (Equipment::SetContaining(item.iasn) < 0) {
    Equipment::Arm(item.iasn, 0, false);
    Send(SaveWareDataInDbReq{UserInfo::User().xq_ware});
  }
  if (UIManager::IsOpen<LobbyShopUI>()) Tutorial_WeaponShopEnd();
}
void Tutorial_Manager::Tutorial_WeaponShopEnd() {
  if (CurrentStage() != Stage::WeaponShop || std::exchange(isStageDone, true)) return;
  SetLobbyWeapon();
  Tutorial::ServerPacketTutorialNextStage(Stage::Emblem);  // at once, because the player may quit on the way back
}
int Tutorial_Manager::GuideToBadge() {
  const bool isEmblem = CurrentStage() == Stage::Emblem;
  const auto all = UIManager::GetOpen<EmbleUI>();
  if (!all) {
    if (isStageDone) Tutorial_NextStageOpen();
    else UIManager::GetUI<LobbyTopUI>(true)->sideMenu->Open(true);
    return ToEmblems;
  }
  if (isEmblem ? all->CheckEmblem() : all->CheckTitle()) {
    ClearGrantedBadge();
    if (isEmblem) Tutorial_NextStageOpen();
    else if (!std::exchange(isStageDone, true)) Tutorial::ServerPacketTutorialNextStage(Stage::Ingame);
    return ToLobby;
  }
  const Panel badge = isEmblem ? FirstEmblem : FirstTitle;
  if (!TutorialArray[badge]->IsActive()) all->TouchTopMenu(isEmblem ? 0 : 1);
  return badge;
}
void Tutorial_Manager::Tutorial_emblem_Equip() { UIManager::GetUI<EmbleUI>(true)->TouchEmblem(firstEmblem, true); }
void Tutorial_Manager::Tutorial_title_Equip() { UIManager::GetUI<EmbleUI>(true)->TouchTitle(firstTitle, true); }

// ---- in the practice match

void Tutorial_Manager::OnClick_GotoTutorialRractice() {
  if (!practice) practice = Run(GoToPractice());
}
// Loads the room list, creates a room and starts the match. If the server fails to reply, the instructor asks again.
Routine Tutorial_Manager::GoToPractice() {
  constexpr uint8_t players = 2;
  Spinner spinner;
  LoadSceneManager::tutorialCheck = true;
  UserInfo::Room().max_user_count = players;
  const CreateRoomReq room{.mode = EGameModeType::MODETYPE_TUTORIAL,
                           .name = Lobby_WaitingRoomUI::practiceRoom,
                           .maxUsers = players,
                           .autoFire = true};
  const bool isInRoom = co_await Ask<RoomListAck>(RoomListReq{}) && co_await Ask<UserListInRoomAck>(room);
  if (isInRoom) {
    Send(GameStartReq{});
    if (co_await InTime([] { return LoadSceneManager::instance->isChanging; })) co_return;
  }
  LoadSceneManager::tutorialCheck = false;
  Send(LeaveRoomReq{});
  UserInfo::Room().Init();
  UIManager::ShowUI<Tutorial_Manager>();
}

void Tutorial_Manager::BlockMatchInput(bool on) {
  InputBlock::All = on;
  InGameUI::instance->optionUI->SetBlockRotate(on);
}
// Another player of this device may have arranged the touch buttons differently.
static void PlaceButtons(const Object& pages) {
  const auto& buttons = InGameUI::instance->SettingButtons;
  for (size_t i = 0; i < buttons.size(); ++i) {
    const Ref<Object> picture = pages.Find(NameOf(eGameButtonType(i)));
    if (!picture) continue;
    picture->SetAnchoredPosition(buttons[i]->AnchoredPosition());
    picture->SetLocalScale(buttons[i]->LocalScale());
  }
}
void Tutorial_Manager::Tutorial_IngameInfo() {
  constexpr glm::vec2 belowHudButtons{-40, -328};
  skip->SetAnchoredPosition(belowHudButtons);
  if (CurrentStage() == Stage::Ingame) {
    PlaceButtons(object());
    BlockMatchInput(true);
    return Show(FirstPage);
  }
  Show(Start);
  Run(HideStart());
}
void Tutorial_Manager::IngameStage(int page) { Show(page + 1); }
void Tutorial_Manager::IngameStageSave() {
  BlockMatchInput(false);
  Tutorial::ServerPacketNextStage();
  Run(HideStart());
}
Routine Tutorial_Manager::HideStart() {
  co_await Seconds(4);
  if (CurrentStage() == Stage::Ingame2) Show(-1);
}
void Tutorial_Manager::CheckTargets() {
  const Ref<Character>& me = Character::MyPlayer;
  if (CurrentStage() != Stage::Ingame2 || !me || !InGameUI::instance) return;
  // On a PC, the mouse turns the view now. On a phone, the button would cover a part of the open panel.
  const bool isPanelOpen = me->_PlayerCamera->BlockRotate || InGameUI::instance->scoreUI->object().IsActive();
  engine::Show(skip, Util::IsMobile() && !isPanelOpen);
  if (isPanelOpen) Show(-1);  // the same goes for the instructions
  if (Training::targetsDown >= Training::targetsToHit) IngameStageEnd();
}
void Tutorial_Manager::IngameStageEnd() {
  BlockMatchInput(true);
  Hide(skip);
  Show(Done);
  Tutorial::ServerPacketNextStage();
}
void Tutorial_Manager::IngameExit() { InGameUI::instance->optionUI->OnClick_Exit(); }

// ---- skipping the tutorial

void Tutorial_Manager::StopTheTutorial() {
  Title->SetText(GetText(Texts::stopTutorial, true));
  text->SetText(GetText(Texts::stoppingCosts));
  engine::Show(NoticeUI);
}
void Tutorial_Manager::Btn_Stop() {
  Tutorial::GoTo(Stage::Release);
  LoadSceneManager::tutorialCheck = false;
  OnClose();
  if (Util::IsIngame()) return IngameExit();
  if (const auto shop = UIManager::GetOpen<LobbyShopUI>()) shop->ShowAll();
  // The character was hidden until the player buys one. The shop may have made it to try things on.
  LobbyCharacter& character = *LobbyCharacter::Instance();
  if (character.characterObj) character.UpdateName();
  else character.ViewCharacter(false);
}
