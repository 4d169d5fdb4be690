#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/people/profile.h"

// A piece of clothing.
struct EquipItemObj : Component {
  Ref<Label> itemName;
  Ref<Image> picture;
};

// A player's profile; also the player's own.
struct Popup_UserProfileUI : UIBase {
  struct WeaponSlotText {  // widgets of a weapon set
    Ref<Label> mainWeaponText, subWeaponText, meleeWeaponText;
    Ref<Image> mainWeaponImage, subWeaponImage, meleeWeaponImage;
  };
  Ref<Label> userNickText, userClanText, userProfileNick, userProfileMemo, userCharacterText;
  Ref<Image> userClassImage, userEmblemImage, userTitleImage, countryImage;
  std::vector<Ref<Object>> InfoBox;  // pages
  Ref<Toggle> norToggle;             // selects the first page
  Ref<Object> clanToggleObj, equipItemContent, noClothes, ChangeCountryButton, clan_invite_button;
  Ref<Button> friend_invite_button;
  std::array<Ref<Label>, 10> userIntergration;
  std::array<Ref<Label>, 8> userClanInformation;
  std::vector<WeaponSlotText> weaponSlotText;
  std::vector<Ref<Object>> weaponSets;
  Prototype<EquipItemObj> equipItemObj;

  void OnOpen(const Profile& who);
  void OnClose() override;
  void Update(const Profile& who);  // keeps the open page
  const Profile& Shown() const { return shown; }
  void OnValue_ChangeTabToggle(int page, bool on);
  void Touch_Change_Country();
  void ViewFriendButton();  // only shown for players who aren't friends yet
  void OnClick_Friend_Invite();
  void OnClick_Clan_Invite();

 private:
  void ShowRecord(const Profile& who);
  void ShowClanRecord(const Profile& who);
  void ShowWeapons(const Profile& who);
  void ShowCharacter(const Profile& who, bool isMine);
  Profile shown;
  Rows<EquipItemObj> clothes;
};
