/*
 * Runs the HUD of a match: it arranges the touch buttons, switches panels between the player's own
 * and the watched character, and closes panels that would cover each other. OnCreate sets the
 * starting state and connects the fight events, and OnOpen fills in what depends on the player.
 * Frame polls keys and characters, so much of the visibility simply follows their state. Damage,
 * Death and Revive handle single events instead; Death hides the fight buttons, and Revive runs
 * SetButtonPosition again to bring them back.
 */
#include "game/match/hud/in_game_ui.h"

#include <fmt/format.h>

#include "game/common/data/game_optione.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/controls/input_manager.h"
#include "game/match/effects/effect.h"
#include "game/match/hud/respon_ui.h"
#include "game/match/weapons/pick_up.h"

struct LoadingUI;
struct ResultUI;

COMPONENT(InGameUI, UIBase, aimUI, scopes, flashUI, hurtFromUI, killMarkUI, hpUI, weaponInfoUI, weaponChangeUI,
          grenadeModeUI, scoreUI, miniScoreUI, killLogUI, optionUI, missionUI, goals, textToSpeechUI, chattingSystem,
          ObserverUI, watchedUI, player, fireUI, uiLatency, deathFilterUI, zoomBtn, pickupBtn, noticeTr, WinTeamTr,
          chattingButton, chattingWindowObj, voiceKey, SettingButtons, SelectedButtons, OnClick_OptionUI,
          OnClick_ScoreUI, OnClick_ChattingOnOff, CheckFireButton1)

void InGameUI::OnCreate() {
  // Other parts of the HUD reach it through this pointer; JoyStickUI, for one, checks it for null
  // first.
  instance = this;
  FitToDevice(object());
  for (const Ref<Object>& hidden : {deathFilterUI, zoomBtn, pickupBtn}) Hide(hidden);
  for (const Ref<Object>& mark : SelectedButtons) Hide(mark);
  Hide(scoreUI);
  flashUI->FlashOff();
  scopes->SetAssaultScope(false, "");
  Listen();
}
void InGameUI::OnOpen() {
  Hide(ObserverUI);
  SetUserInfo();
  SetButtonPosition();  // also fades the player's name, if the layout says so
  const Ref<Character>& me = Character::MyPlayer;
  // Comes after SetButtonPosition, which may show buttons that an observer must not have.
  if (me && me->isObserver) SetObserver();
  if (const Ref<Weapon> held = me && me->Inven ? me->Inven->CurrentWeapon : nullptr; held && held->HasScope())
    scopes->Prepare(held->OriginName);  // the weapon was drawn while the HUD was hidden
  Run(SetUpChat());
  UIManager::CloseUI<LoadingUI>();
}
void InGameUI::SetUserInfo() {
  const LobbyUserData& user = UserInfo::User();
  player->Init({.rank = user.rank,
                .emblem = user.current_emblem_define_id,
                .title = user.current_title_define_id,
                .nickname = user.nick});
  uiLatency->SetText("");  // until the latency is known
}

// ---- the touch buttons

ButtonLayout InGameUI::AuthoredLayout() const {
  // Takes over positions alone; scale, opacity and visibility keep the defaults of
  // ButtonSettingData.
  ButtonLayout layout;
  for (size_t i = 0; i < layout.size(); ++i) layout[i].btnPosition = SettingButtons[i]->AnchoredPosition();
  return layout;
}
static void Place(Object& button, const ButtonSettingData& data) {
  button.SetLocalScale(glm::vec3(data.btnScale));
  button.SetAnchoredPosition(data.btnPosition);
}
// Replaces the colour of each image and label in the button with white, so it does not suit parts
// whose own colour matters.
static void Fade(Object& button, float opacity) {
  const Colour clear{1, 1, 1, opacity};
  button.Each<Image>([&](Image& image) { image.SetColour(clear); });
  button.Each<Label>([&](Label& label) { label.SetColour(clear); });
}
static bool IsUsable(eGameButtonType button) {  // at the moment; most buttons always are
  const Ref<Character>& me = Character::MyPlayer;
  if (button == eGameButtonType::Set) return Util::IsTraining() || (me && me->Status.IsDeath());
  if (button != eGameButtonType::Zoom) return true;
  // Any missing link, from the character to the weapon in hand, counts as having no scope.
  return me && me->Inven && me->Inven->CurrentWeapon && me->Inven->CurrentWeapon->HasScope();
}
void InGameUI::SetButtonPosition() {
  using enum eGameButtonType;
  // Must be read before the first Place moves the buttons. It is kept from then on, because a
  // later reading, such as after a respawn, would take the player's arrangement for the default
  // one.
  if (!defaultLayout) defaultLayout = AuthoredLayout();
  if (UserInfo::Room().isObserverUI || Util::IsPC()) return;
  ButtonLayout layout = ButtonLayout::LoadCurrent(*defaultLayout);
  constexpr auto weapons = size_t(WeaponInfo);
  // In this mode, the weapons are in the same panel as the health.
  if (Util::IsEventMode()) layout[weapons] = (*defaultLayout)[weapons];
  for (size_t i = 0; i < layout.size(); ++i) {
    const auto type = eGameButtonType(i);
    Place(*SettingButtons[i], layout[i]);
    if (type != WeaponInfo) Fade(*SettingButtons[i], layout[i].btnOpacity);  // its colours have a meaning
    // A button that is not usable now is left as it is, neither shown nor hidden.
    if (IsUsable(type)) SettingButtons[i]->SetActive(!layout[i].isHide);
  }
  isSlotBtnActive = !layout[size_t(Set)].isHide;
  // Remembered for later, since the weaponTaken listener decides with it whether a newly drawn
  // weapon with a scope brings up the zoom button.
  isZoomBtnActive = !layout[size_t(Zoom)].isHide;
  // Tells the floating joystick in which half of the screen it may appear; an x of exactly 0
  // counts as left.
  Stick::isLeft = layout[size_t(Move)].btnPosition.x <= 0;
  if (Util::IsEventMode())  // there are only grenades, which have their own panel
    for (eGameButtonType type : {Reload, Set, Main, Knife, Bomb}) Hide(SettingButtons[size_t(type)]);
  // Has to follow the loop, which would otherwise show the fight buttons to a dead player again.
  if (const Ref<Character>& me = Character::MyPlayer; me && me->Status.IsDeath()) HideFightButtons();
}
// Leaves out Set, because a dead player may still choose weapons for the next life.
void InGameUI::HideFightButtons() {
  using enum eGameButtonType;
  for (eGameButtonType type : {Reload, Sit, Jump, Zoom, Walk, Reverse, Main, Knife, Bomb, Shot2})
    Hide(SettingButtons[size_t(type)]);
}

// Observers can move, but have nothing to fight with.
void InGameUI::SetObserver() {
  using enum eGameButtonType;
  for (size_t i = 0; i < SettingButtons.size(); ++i)
    if (const auto type = eGameButtonType(i); type != Move && type != UseInfo && type != Option)
      Hide(SettingButtons[i]);
  Hide(hpUI);
  for (const Ref<Object>& speech : {Ref<Object>(&textToSpeechUI->object()), voiceKey}) Hide(speech);
  Show(ObserverUI);
}
Routine InGameUI::SetUpChat() {
  co_await Seconds(.5);
  // The character is looked up after the wait, so a death or respawn during that half second is
  // taken into account. A dead player is offered the button, while the window itself stays as it
  // is.
  const Ref<Character>& me = Character::MyPlayer;
  if (me && me->Status.IsDeath()) OfferChat(true);
  else InGameChattingSetting(false);
}

// ---- buttons

void InGameUI::Frame() {
  if (InputManager::GetKeyDown(KeyEvent::Cancel) || InputManager::GetKeyDown(KeyEvent::Escape)) Hide(scoreUI);
  if (InputManager::GetKeyDown(KeyEvent::Ranking)) OnClick_ScoreUI();
  // The key follows the chat button, so it does nothing while quick messages are offered instead.
  if (InputManager::GetKeyDown(KeyEvent::Chatting) && chattingButton->IsActive()) OnClick_ChattingOnOff();
  ShowHeldKeys();
  ShowOwnBody();
  ShowWatched();
}
void InGameUI::ShowHeldKeys() {
  // Plant, Defuse and Loot share the interaction key, so their highlights light up together.
  constexpr std::pair<Held, KeyEvent> keys[] = {{Jump, KeyEvent::Jump},         {Reload, KeyEvent::Reload},
                                                {Plant, KeyEvent::Interaction}, {Defuse, KeyEvent::Interaction},
                                                {Loot, KeyEvent::Interaction},  {Reverse, KeyEvent::Reverse}};
  for (auto [held, key] : keys) Show(SelectedButtons[held], InputManager::GetKey(key));
  // The key does not tell which of the two fire buttons is held; the last call of CheckFireButton1
  // does.
  const bool fires = InputManager::GetKey(KeyEvent::Fire);
  Show(SelectedButtons[Fire], fires && isFireButton1);
  Show(SelectedButtons[OtherFire], fires && !isFireButton1);
}
void InGameUI::ShowOwnBody() {
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || me->isObserver) return;
  Show(SelectedButtons[Crouch], me->_PlayerSit->IsSit);
  Show(SelectedButtons[Walk], me->Move->IsWalk);
  Show(pickupBtn, me->Status.IsAlive() && me->m_pickUp->found);
  Show(hurtFromUI, me->Status.IsAlive());  // the killer's card takes its place after death
}
// A dead player sees the health and weapon of the watched player instead of their own, and without the death filter.
void InGameUI::ShowWatched() {
  const Ref<Character>& me = Character::MyPlayer;
  const Ref<Character> watched = me ? Watching::instance->target : nullptr;
  // Watching one's own character does not count, so the player's own panels stay.
  const bool isWatchingOther = watched && !watched->IsMine;
  if (isWatchingOther) {
    watchedUI->Init(watched);
    Hide(killLogUI->deathLogObj);  // would cover the watched player
  }
  Show(watchedUI, isWatchingOther);
  // False without a character, for observers and while watching someone else. When it is true, the
  // game mode picks one of the weapon and grenade panels, never both.
  const bool showsOwn = me && !me->isObserver && !isWatchingOther;
  Show(hpUI, showsOwn);
  Show(weaponInfoUI->baseObj, showsOwn && !Util::IsEventMode());
  Show(grenadeModeUI, showsOwn && Util::IsEventMode());
  Show(deathFilterUI, me && me->Status.IsDeath() && !isWatchingOther);
}
void InGameUI::OnClick_OptionUI() {
  weaponInfoUI->OpenSets(false);  // would cover them
  optionUI->SetModuleOnOff(!optionUI->module->IsActive());
}
void InGameUI::OnClick_ScoreUI() {
  if (!scoreUI->object().IsActive()) {
    // Set before ClosePanels closes the chat. Closing leaves both the flag and the input alone, so
    // the next opening finds the unsent text.
    if (chattingWindowObj->IsActive()) chattingSystem->keepsText = true;
    ClosePanels();  // would cover it
  }
  Hide(killLogUI->deathLogObj);  // would stick out below the score
  Show(scoreUI, !scoreUI->object().IsActive());
}
void InGameUI::OnClick_ChattingOnOff() {
  // Read once at the start, because ShowChat changes the state that it is taken from.
  const bool opens = !chattingWindowObj->IsActive();
  textToSpeechUI->ToggleTTS(false);
  weaponInfoUI->OpenSets(false);  // would cover it
  if (opens) Hide(scoreUI);       // would be half covered
  ShowChat(opens);
  chattingSystem->OnClick_ChattingWindow(opens);
}
void InGameUI::ShowChat(bool shown) {
  // Compared before Show changes the state. A repeated call with the same value therefore leaves
  // the rotation block untouched.
  const bool changes = shown != chattingWindowObj->IsActive();
  Show(chattingWindowObj, shown);
  if (changes && Util::IsPC()) optionUI->SetBlockRotate(shown);  // the mouse is needed to send and to scroll
}
bool InGameUI::NeedsMouse() const {
  const bool isWriting = chattingWindowObj->IsShown() || textToSpeechUI->ttsDisplay->IsShown();
  // The weapon sets need the mouse on each platform, the chat and quick messages on a PC alone.
  return weaponInfoUI->weaponSlotPop->IsShown() || (isWriting && Util::IsPC());
}
bool InGameUI::ClosePanels() {
  // All three states are read first, since the calls below close the panels and the result must
  // tell what was open before.
  const bool isChatOpen = chattingWindowObj->IsActive(), areQuickMessagesOpen = textToSpeechUI->ttsDisplay->IsActive();
  const bool areSetsOpen = weaponInfoUI->weaponSlotPop->IsActive();
  // This call toggles, so without the check it would open a closed chat.
  if (isChatOpen) OnClick_ChattingOnOff();
  textToSpeechUI->ToggleTTS(false);
  weaponInfoUI->OpenSets(false);
  return isChatOpen || areQuickMessagesOpen || areSetsOpen;
}

// ---- what happens to the player's character

void InGameUI::Damage(bool light) {
  const Ref<Character>& me = Character::MyPlayer;
  hpUI->Attack(me->Status.Current.HP, true);
  // The health bar is updated in any case, but a dead player gets no flash, and a hit during a
  // flash does not restart it.
  if (me->Status.IsDeath() || UIManager::IsOpen<AttackedUI>()) return;
  UIManager::OpenUI<AttackedUI>();
  UIManager::GetOpen<AttackedUI>()->Flash(light);
}
void InGameUI::Death() {
  ChangeFireIcon(false);
  HideFightButtons();
  textToSpeechUI->ToggleTTS(false);
  OfferChat(true);
  if (!HasRounds(Util::CurrentGameMode)) UIManager::OpenUI<ResponUI>();
}
// Undoes Death. The character's status must already be alive, or SetButtonPosition would hide the
// fight buttons once more.
void InGameUI::Revive(int hp) {
  InGameChattingSetting(false);
  textToSpeechUI->ToggleTTS(false);
  SetButtonPosition();
  hpUI->Attack(hp, false);
  if (!Util::IsTraining()) weaponInfoUI->AppearChangeBtn(false);
  ChangeFireIcon(true);
  UIManager::CloseUI<ResponUI>();
}
void InGameUI::ChangeFireIcon(bool isFire) {
  fireUI->SetSprite(GetShopImage("Ingame", isFire ? "Ingame_Fire" : "Ingame_Watching", false));
}

// ---- messages to the player

void InGameUI::UpdateLatency(int milliseconds) {
  uiLatency->SetText(fmt::format("{}ms", milliseconds));
  // The limits are inclusive: 50 is still green, 51 to 200 yellow, and 201 red.
  uiLatency->SetColour(milliseconds <= 50    ? Colour{0, 1, 0, 1}
                       : milliseconds <= 200 ? Colour{1, .92156863f, .015686275f, 1}
                                             : Colour{1, 0, 0, 1});
}
void InGameUI::CreateNoticeObject(const std::string& text) {
  const glm::vec2 size = UIManager::IsOpen<ResultUI>() ? Popup_NoticeText::line : Popup_NoticeText::box;
  UIManager::OpenUI<Popup_NoticeText>(text, *noticeTr, 0, 10, size);  // one at a time
}
// Goes further than OfferChat: it also opens or closes the window, and drops the request to bring
// back unsent text.
void InGameUI::InGameChattingSetting(bool shown) {
  chattingSystem->keepsText = false;
  OfferChat(shown);
  ShowChat(shown);
}
// Chat and quick messages share a key, so only one of them is available.
void InGameUI::OfferChat(bool offered) {
  Show(chattingButton, offered);
  Show(voiceKey, !offered && !UserInfo::Room().isObserverUI);
}
void InGameUI::SetRoundWin(bool shown, eTEAMFLAG winner) {
  Show(WinTeamTr, shown);
  if (!shown) return;
  Show(WinTeamTr->Child(0), winner == eTEAMFLAG::BLUETEAM);
  Show(WinTeamTr->Child(1), winner == eTEAMFLAG::REDTEAM);
  // Any other value, as for a draw, shows the panel with neither team and plays no sound.
  if (winner != eTEAMFLAG::BLUETEAM && winner != eTEAMFLAG::REDTEAM) return;
  const Ref<Character>& me = Character::MyPlayer;
  // Observers belong to no losing side, so they hear the sound of a won round.
  const bool lost = me && !me->isObserver && me->GetTeamFlag() != winner;
  Effect::Create("Sound2D", lost ? "round_lost" : "round_won");
}
