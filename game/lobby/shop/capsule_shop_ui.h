#pragma once
#include "game/common/ui/arrival.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/shop/capsule_names.h"
#include "game/lobby/shop/shop_tab.h"

class Expected;

struct StopWnd : UIBase {};  // blocks all input during a draw

struct CapsuleListObj : Component {  // a machine
  Ref<Label> uiText;
  Ref<Object> objSelect, cashIcon, spIcon;
  Ref<Image> uiImage;
  uint16_t machineNo = 0;

  void Init(const CAPSULE_INFO& machine);
  void Mark(bool isChosen);
  void Onclick_Item();
};

struct CapsuleItemObj : Component {  // a prize, its chance and its duration
  Ref<Label> uiText, chance, periodText;
  Ref<Image> uiImage;
  std::array<Ref<Object>, 3> grades;
  SUB_CAPSULE_INFO item;

  void Init(const SUB_CAPSULE_INFO& prize, int capsules);
  void Onclick_Item();
};

// The capsule machines: their prizes, the chances, and the draw.
struct CapsuleShopUI : ShopTab {
  Ref<Object> listViewTr, itemViewTr, resultPopUp;
  Prototype<CapsuleListObj> capsuleListObj;
  Prototype<CapsuleItemObj> capsuleItemObj;
  std::array<Ref<Object>, 4> capsuleCoins;  // prices: two in gold coins (cash), two in silver coins (SP)
  Ref<Label> uiCashCoin, uiSPCoin, resultWeaponTxt;
  Ref<Image> resultWeaponImg;
  Ref<Object> controls, stage;  // hidden during a draw; shown during a draw
  std::array<Ref<Button>, 2> drawButtons;
  Ref<Arrival> prize;  // animates the prize as it comes out of the capsule
  std::array<Ref<Object>, 3> prizeGrades;

  std::vector<CAPSULE_INFO> machines;  // as last sent by the server

  void Init() override;
  void RefreshItems() override { UpdateCoin(); }
  void ShowAll() override;
  void RefreshData();  // after the contents of the machines have changed
  void UpdateCoin();
  void Choose(uint16_t machine);
  void OnClick_Draw(bool isShake);
  void Receive(const Prize& won);
  void ShowUnseen();  // in a popup, if the shop has closed in the meantime
  void OnClick_ResultPopUP();
  bool AnswerBackKey();  // same as a touch on the capsule; false if there is none
  void OnClick_OpenBuyCouponPopup();
  void OnClick_Probability();
  void MakeBox();  // hidden; no-op if it exists
  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  CAPSULE_INFO* Chosen();
  bool IsMachineLanding() const;  // for half a second after another one was chosen
  void ShowPrizes();
  void Focus(bool on);
  void EndDraw();
  Routine Draw(bool isShake);
  RoutineOf<bool> WaitForReply(const Expected* reply);
  Routine Reveal(Prize won);

  Rows<CapsuleListObj> listObjArr;
  Rows<CapsuleItemObj> itemObjArr;
  uint16_t iSelectedListID = 0;
  bool isdraw = false, isFocused = false, isOpened = false;
  RoutineHandle drawing;
  std::optional<Prize> unseen;  // the latest prize, until the player has closed it
  Ref<CapsuleBox> box;
  Ref<Object> Indicate;
};
