#include "game/lobby/people/user_profile_ui.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/text/formatting.h"
#include "game/common/data/clan_data.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/people/country_change_ui.h"
#include "game/lobby/people/texts.h"
#include "game/match/characters/faces.h"
#include "game/match/hud/weapon_pictures.h"
#include "messages/account.h"
#include "messages/clans.h"
#include "messages/friends.h"

COMPONENT(EquipItemObj, Component, itemName, picture)
RECORD(Popup_UserProfileUI::WeaponSlotText, mainWeaponText, subWeaponText, meleeWeaponText, mainWeaponImage,
       subWeaponImage, meleeWeaponImage)
COMPONENT(Popup_UserProfileUI, UIBase, userNickText, userClanText, userProfileNick, userProfileMemo, userCharacterText,
          userClassImage, userEmblemImage, userTitleImage, countryImage, InfoBox, norToggle, clanToggleObj,
          equipItemContent, noClothes, ChangeCountryButton, friend_invite_button, clan_invite_button, userIntergration,
          userClanInformation, weaponSlotText, weaponSets, equipItemObj, OnValue_ChangeTabToggle, Touch_Change_Country,
          OnClick_Friend_Invite, OnClick_Clan_Invite)

namespace {

// A share in percent, capped so that inconsistent records stay readable.
double Percent(double part, double all) {
  return part > 0 && all > 0 ? std::min(std::trunc(part * 100 / all), 255.) : 0;
}
double PerDeath(double kills, double deaths) { return deaths > 0 ? kills / deaths : kills; }

std::string Decimals(double number) { return GroupDigits(fmt::format("{:.2f}", number)); }

std::string ItemName(CSVList table, const std::string& code) { return TableText(table, "ITEMCODE", code, "NAME"); }
const XQ_ITEM* Find(const Profile& who, int64_t serial) {
  const auto& items = who.items.items;  // if two items have the same serial, the later one counts
  const auto found =
      std::find_if(items.rbegin(), items.rend(), [&](const XQ_ITEM& item) { return item.iasn == serial; });
  return serial && found != items.rend() ? &*found : nullptr;
}

// Some messages list a set's weapons without their places, so the place comes from the weapon table.
const XQ_ITEM* WeaponIn(const Profile& who, size_t set, XQ_WARE::Slot place) {
  if (set >= who.wares.wares.size()) return nullptr;
  for (const int32_t serial : who.wares.wares[set].iware)
    if (const XQ_ITEM* item = Find(who, serial); item && WeaponOf(item->itemcode).place == place) return item;
  return nullptr;
}

}  // namespace

void Popup_UserProfileUI::OnOpen(const Profile& who) {
  Update(who);
  friend_invite_button->SetInteractable(true);
  norToggle->Set(true);
}
void Popup_UserProfileUI::Update(const Profile& who) {
  shown = who;
  const bool isMine = who.info.nickname == UserInfo::User().nick;
  userNickText->SetText(who.info.nickname);
  userProfileNick->SetText(UIUtil::GetLanguageText(Texts::profileOf, {who.info.nickname}));
  userProfileMemo->SetText(who.text);
  Show(userProfileMemo, !who.text.empty());
  userClanText->SetText(who.clan.clan_name);
  Show(userClanText, !who.clan.clan_name.empty());
  ShowPicture(*countryImage, GetFlag(who.info.nCode));
  ShowPicture(*userClassImage, GetImage(who.info.rank, "RankImage", 66));
  ShowPicture(*userEmblemImage, GetBadge(std::max(0, who.info.emblem), "EmblemImage"));
  ShowPicture(*userTitleImage, GetBadge(std::max(0, who.info.title), "TitleImage"));
  ShowRecord(who);
  ShowClanRecord(who);
  ShowWeapons(who);
  ShowCharacter(who, isMine);
  Show(clanToggleObj, !who.clan.clan_name.empty());
  Show(ChangeCountryButton, isMine);
  ViewFriendButton();
  const bool mayInvite = UserInfo::User().clan_in_grade >= GradeInClan::GRADE_STEP;
  const bool isInClan = !who.clan.clan_name.empty() || UserInfo::Clan().clan_member.Has(who.info.nickname);
  Show(clan_invite_button, mayInvite && !isMine && !isInClan);
}

void Popup_UserProfileUI::ShowRecord(const Profile& who) {
  const UserProfileInfoNotice& record = who.info;
  const double games = double(record.win) + record.lose;
  const double won = record.win > 0 && games > 0 ? std::nearbyint(record.win * 100. / games) : 0;
  const std::string texts[] = {
      std::to_string(record.win),
      Decimals(won) + "%",
      Decimals(PerDeath(record.kill, record.death)),
      std::to_string(record.success_mission),
      Decimals(Percent(record.headchest_hit, record.hit)) + "%",
      Decimals(Percent(record.total_survival_round, record.total_round)) + "%",
      std::to_string(record.headshot_kill),
      std::to_string(who.teamKills),
      std::to_string(record.lose),
      who.assistsPerRound ? Decimals(*who.assistsPerRound) : std::to_string(record.assist_count),
  };
  for (size_t i = 0; i < userIntergration.size(); ++i) userIntergration[i]->SetText(texts[i]);
}
void Popup_UserProfileUI::ShowClanRecord(const Profile& who) {
  const PlatformClanUserRecordNotice& record = who.clanRecord;
  const std::string texts[] = {
      std::to_string(record.match_count),
      std::to_string(record.win),
      std::to_string(record.lose),
      Decimals(Percent(record.win, double(record.win) + record.lose)) + "%",
      Decimals(who.inClan ? who.inClan->kills : PerDeath(record.kill, record.death)),
      Decimals(Percent(record.headchest_hit, record.hit)) + "%",
      std::to_string(record.headshot_kill),
      who.inClan ? Decimals(who.inClan->assists) : std::to_string(record.assist),
  };
  for (size_t i = 0; i < userClanInformation.size(); ++i) userClanInformation[i]->SetText(texts[i]);
}

void Popup_UserProfileUI::ShowWeapons(const Profile& who) {
  for (size_t i = 0; i < weaponSlotText.size(); ++i) {
    WeaponSlotText& row = weaponSlotText[i];
    const std::tuple<XQ_WARE::Slot, Label*, Image*> places[] = {
        {XQ_WARE::Main, row.mainWeaponText, row.mainWeaponImage},
        {XQ_WARE::Second, row.subWeaponText, row.subWeaponImage},
        {XQ_WARE::Melee, row.meleeWeaponText, row.meleeWeaponImage}};
    bool isEmpty = true;
    for (auto [place, label, picture] : places) {
      const XQ_ITEM* item = WeaponIn(who, i, place);
      const std::string name = item ? WeaponOf(item->itemcode).name : "";
      label->SetText(name);
      ShowPicture(*picture, name.empty() ? nullptr : WeaponPicture(name));
      isEmpty = isEmpty && name.empty();
    }
    Show(weaponSets[i], !isEmpty);
  }
}

void Popup_UserProfileUI::ShowCharacter(const Profile& who, bool isMine) {
  std::vector<std::string> worn;
  for (const int64_t serial : who.character.equip_status)
    if (const XQ_ITEM* item = Find(who, serial)) worn.push_back(item->itemcode);
  std::vector<int32_t> cids;
  for (const std::string& code : worn)
    cids.push_back(CSVManager::Instance().GetIntItem(CSVList::Equipitems, "ITEMCODE", code, "CID"));
  RememberFace(who.info.nickname, who.character.army, std::move(cids));
  Show(noClothes, worn.empty());
  clothes.Fill(equipItemContent, equipItemObj, worn, [](EquipItemObj& row, const std::string& code) {
    const std::string name = ItemName(CSVList::Equipitems, code);
    row.itemName->SetText(UpperCase(name));
    ShowPicture(*row.picture, GetShopImage("Equipment", name, true));
  });

  const std::string character =
      TableText(CSVList::Force, "DEFINEID", std::to_string(who.character.army), "FORCEFULLNAME");
  userCharacterText->SetText(character);
  const Ref<LobbyCharacter> own = LobbyCharacter::Instance();
  own->DestroyProfileObj();
  if (!isMine) {
    const XQ_ITEM* weapon = WeaponIn(who, 0, XQ_WARE::Main);
    own->SpawnProfile(character, weapon ? weapon->itemcode : "", worn);
  }
  const bool hasBody = isMine || own->profileCharObj;  // this client may not know the character
  own->CharacterObjSetting(hasBody ? LobbyCharacter::Page::Profile : LobbyCharacter::Page::None, isMine);
}

void Popup_UserProfileUI::OnClose() {
  UIBase::OnClose();
  LobbyCharacter::Instance()->DestroyProfileObj();
}
void Popup_UserProfileUI::OnValue_ChangeTabToggle(int page, bool on) {
  if (on) ShowOnly(InfoBox, page);
}
void Popup_UserProfileUI::Touch_Change_Country() {
  UIManager::OpenUI<Popup_Country_Change>();
  OnClose();
}

void Popup_UserProfileUI::ViewFriendButton() {
  const std::string& nickname = userNickText->text;
  Show(friend_invite_button, nickname != UserInfo::User().nick && !UserInfo::User().xq_friend.Has(nickname));
}
void Popup_UserProfileUI::OnClick_Friend_Invite() {
  friend_invite_button->SetInteractable(false);  // the reply to a second tap would replace the confirmation
  Send(MessengerExProposeFriendReq{userNickText->text});
}
void Popup_UserProfileUI::OnClick_Clan_Invite() { Send(PlatformClanInviteReq{userNickText->text}); }
