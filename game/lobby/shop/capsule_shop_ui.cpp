#include "game/lobby/shop/capsule_shop_ui.h"

#include "game/common/data/text_formats.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/rewards/reward_popup.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "game/lobby/shop/odds_pages.h"
#include "game/lobby/shop/popup_info.h"
#include "game/lobby/shop/texts.h"

COMPONENT(StopWnd, UIBase)
COMPONENT(CapsuleListObj, Component, uiText, objSelect, cashIcon, spIcon, uiImage, Onclick_Item)
COMPONENT(CapsuleItemObj, Component, uiText, chance, periodText, uiImage, grades, Onclick_Item)
COMPONENT(CapsuleShopUI, ShopTab, listViewTr, itemViewTr, resultPopUp, capsuleListObj, capsuleItemObj, capsuleCoins,
          uiCashCoin, uiSPCoin, resultWeaponTxt, resultWeaponImg, controls, stage, drawButtons, prize, prizeGrades,
          OnClick_Draw, OnClick_ResultPopUP, OnClick_OpenBuyCouponPopup, OnClick_Probability)

void CapsuleListObj::Init(const CAPSULE_INFO& machine) {
  machineNo = machine.capsule_id;
  const std::string name = MachineName(machineNo);
  uiText->SetText(name);
  const auto picture = UIBase::GetShopImage("Capsule", name, false);
  UIBase::ShowPicture(*uiImage, picture ? picture : UIBase::GetShopImage("Weapon", name, true));
  Show(cashIcon, machineNo % 2);
  Show(spIcon, machineNo % 2 == 0);
}
void CapsuleListObj::Mark(bool isChosen) {
  Show(objSelect, isChosen);
  uiText->SetColour(isChosen ? Colour(0, 0, 0) : Colour());
}
void CapsuleListObj::Onclick_Item() { object().GetInAncestors<CapsuleShopUI>()->Choose(machineNo); }

void CapsuleItemObj::Init(const SUB_CAPSULE_INFO& what, int capsules) {
  item = what;
  const Prize shown = Prize::Of(item);
  uiText->SetText(shown.name);
  UIBase::ShowPicture(*uiImage, shown.GetPicture());
  chance->SetText(ChanceText(item.count, capsules));
  ShowOnly(grades, shown.grade);
  Show(periodText->object().Parent(), shown.days > 0);
  periodText->SetText(DaysText(uint32_t(shown.days)));
}
void CapsuleItemObj::Onclick_Item() { UIManager::OpenUI<Popup_Info>(item); }

// ---- the page

// Shows the yard, where the machine stands. The screens below are only moved away: other code relies on them being
// open.
static void ShowYard(bool on) {
  for (const auto& screen : UIManager::GetUIGroupList(eUIGroup::Lobby)) {
    if (auto* shop = dynamic_cast<LobbyShopUI*>(screen.get())) Show(shop->MainBG, !on);
    else screen->object().SetAnchoredPosition({0, on ? 3000 : 0});
  }
}
void CapsuleShopUI::MakeBox() {
  if (box) return;
  box = Template::Load("Character/CapsuleBox")->Make<CapsuleBox>();
  Indicate = Template::Load("Effect/Indicate_Capsule")->Make();
  for (Object* one : {&box->object(), Indicate.get()}) one->SetPosition({.7f, .6f, 0});
  Hide(box), Hide(Indicate);
}
void CapsuleShopUI::Enabled() {
  if (Tutorial::IsTutorial()) return;
  MakeBox();
  Show(box), Show(Indicate);
  ShowYard(true);
}
void CapsuleShopUI::ShowAll() {
  Enabled();
  Choose(iSelectedListID);
}
void CapsuleShopUI::Frame() {
  for (auto& button : drawButtons) button->SetInteractable(!IsMachineLanding());
}
void CapsuleShopUI::Disabled() {
  drawing.Stop();
  EndDraw();
  Hide(box), Hide(Indicate);
  ShowYard(false);
}
void CapsuleShopUI::Init() {
  if (machines.empty()) {
    object().GetInAncestors<LobbyShopUI>()->OnClick_Tap(int(eShopType::Character) - 1);
    return OpenTextUI(Texts::notice, Texts::noAnswer);
  }
  EndDraw();
  iSelectedListID = 0;
  RefreshData();
  Choose(machines[0].capsule_id);
}
bool CapsuleShopUI::IsMachineLanding() const { return box && box->Is("draw"); }
CAPSULE_INFO* CapsuleShopUI::Chosen() { return FindBy(machines, &CAPSULE_INFO::capsule_id, iSelectedListID); }
void CapsuleShopUI::RefreshData() {
  listObjArr.Fill(listViewTr, capsuleListObj, machines);
  if (!Chosen() && !machines.empty()) iSelectedListID = machines[0].capsule_id;
  ShowPrizes();
}
void CapsuleShopUI::Choose(uint16_t machine) {
  iSelectedListID = machine;
  ShowPrizes();
  itemViewTr->GetInAncestors<ScrollView>()->SetNormalizedPosition({0, 1});
  if (!box) return;
  box->Paint(MachineName(machine), machine % 2);
  box->anim->Fire("draw");
}
void CapsuleShopUI::ShowPrizes() {
  for (auto& row : listObjArr) row->Mark(row->machineNo == iSelectedListID);
  UpdateCoin();
  const CAPSULE_INFO* machine = Chosen();
  if (!machine) return;
  for (size_t i = 0; i < capsuleCoins.size(); ++i) Show(capsuleCoins[i], (i < 2) == machine->iscash);
  const int capsules = CapsulesIn(*machine);
  std::vector<SUB_CAPSULE_INFO> prizes;  // an item with several durations is listed once
  for (const SUB_CAPSULE_INFO& one : machine->sub_capsule_info) {
    if (prizes.empty() || prizes.back().cid != one.cid) prizes.push_back(one);
    else prizes.back().count = uint16_t(prizes.back().count + one.count);
  }
  itemObjArr.Fill(itemViewTr, capsuleItemObj, prizes,
                  [=](CapsuleItemObj& row, const SUB_CAPSULE_INFO& one) { row.Init(one, capsules); });
}
void CapsuleShopUI::UpdateCoin() {
  uiCashCoin->SetText(std::to_string(UserInfo::User().cash_coin));
  uiSPCoin->SetText(std::to_string(UserInfo::User().sp_coin));
}
void CapsuleShopUI::OnClick_OpenBuyCouponPopup() {
  object().GetInAncestors<LobbyShopUI>()->GoTo(eCashItemType::CapsuleCoin);
}
void CapsuleShopUI::OnClick_Probability() { UIManager::OpenUI<DrawProbabilityUI>(machines); }

// ---- a draw

void CapsuleShopUI::Focus(bool on) {
  if (std::exchange(isFocused, on) == on) return;
  Show(controls, !on);
  Show(stage, on);
  Show(object().GetInAncestors<LobbyShopUI>()->tapObj, !on);
  const auto bar = UIManager::GetUI<LobbyTopUI>(false);
  if (!bar) return;
  Show(bar->corner, !on);
  Show(bar->exitBtn, !on);
}
void CapsuleShopUI::EndDraw() {
  isdraw = false;
  UIManager::CloseUI<StopWnd>();
  Hide(resultPopUp);
  Focus(false);
  if (!box) return;
  box->Darken();
  box->anim->Fire("done");
}
void CapsuleShopUI::OnClick_Draw(bool isShake) {
  const CAPSULE_INFO* machine = Chosen();
  if (isdraw) return OpenTextUI(Texts::notice, Texts::noAnswer);  // still waiting for the reply to the last draw
  if (!machine || !box || IsMachineLanding()) return;
  const LobbyUserData& user = UserInfo::User();
  if ((machine->iscash ? user.cash_coin : user.sp_coin) < (isShake ? 3 : 2))
    return ShowNotEnough(Texts::capsuleDraw, Texts::tooFewCapsuleCoins, eCashItemType::CapsuleCoin);
  isdraw = true;
  UIManager::OpenUI<StopWnd>();
  Focus(true);
  drawing = Run(Draw(isShake));
}
Routine CapsuleShopUI::Draw(bool isShake) {
  const CAPSULE_INFO machine = *Chosen();
  const Expected reply(UseCapsuleCoinAck::id);
  const auto isRefused = [&] { return reply && reply.As<UseCapsuleCoinAck>()->result < 0; };
  if (isShake) Send(ShakeCapsuleReq{machine.iscash, machine.capsule_id});
  box->anim->Fire(isShake ? "shake" : "get");
  co_await NextFrame();
  co_await Until([&] { return !(box->Is("get") || box->Is("shake_get")) || isRefused(); });
  if (!isShake) Send(UseCapsuleCoinReq{machine.iscash, machine.capsule_id});
  if (!co_await WaitForReply(&reply) || isRefused()) co_return EndDraw();
  if (!unseen) co_return EndDraw();
  co_await Reveal(*unseen);
}
// Waits for the reply to a draw. Shows a spinner after one second. After a timeout, the player can use the shop again
// but can't draw while the next reply could still belong to this draw.
RoutineOf<bool> CapsuleShopUI::WaitForReply(const Expected* reply) {
  const auto hasReply = [reply] { return bool(*reply); };
  const double spinnerAt = Time::now + 1;
  co_await Until([&] { return hasReply() || Time::now > spinnerAt; });
  if (hasReply() || co_await InTime(hasReply)) co_return true;
  EndDraw();
  isdraw = true;
  const bool isLate = co_await WaitForLateReply(hasReply);
  Focus(isLate);
  co_return isLate;
}
void CapsuleShopUI::Receive(const Prize& won) {
  unseen = won;
  if (!drawing) ShowUnseen();
}
void CapsuleShopUI::ShowUnseen() {
  if (!unseen) return;
  const Prize won = *std::exchange(unseen, std::nullopt);
  UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_BattlePassReward(won.name, won.Description(), false);
}
// The capsule comes towards the player, shakes longer for better prizes, and opens. A touch opens it at once.
Routine CapsuleShopUI::Reveal(Prize won) {
  resultWeaponTxt->SetText(won.Description());
  UIBase::ShowPicture(*resultWeaponImg, won.GetPicture());
  ShowOnly(prizeGrades, won.grade);
  isOpened = false;
  Hide(prize);
  Show(resultPopUp);
  UIManager::CloseUI<StopWnd>();
  box->anim->Fire("show");
  co_await NextFrame();
  co_await Until([this] { return isOpened || !box->Is("show"); });
  box->ShowSealed(won.grade);
  box->capsule->Shake(isOpened ? 1 : won.grade + 1);
  co_await Until([this] { return isOpened || !box->capsule->IsClosed(); });
  box->capsule->Open();
  const double opensAt = Time::now + .3;
  co_await Until([&] { return isOpened || Time::now >= opensAt; });
  isOpened = true;
  box->ShowOpened(won.grade);
  Show(prize);
}
void CapsuleShopUI::OnClick_ResultPopUP() {
  if (!std::exchange(isOpened, true)) return;
  if (!prize->object().IsActive()) return;
  unseen.reset();
  box->capsule->Close();
  EndDraw();
}
bool CapsuleShopUI::AnswerBackKey() {
  const bool isShown = object().IsActive() && resultPopUp->IsActive();
  if (isShown) OnClick_ResultPopUP();
  return isShown;
}
