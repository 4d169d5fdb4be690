#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Account data that the game server sends, and the client's changes to it.

// --- the notices that answer GetDbDataReq, in any order

struct UserDataInDbNotice {
  static constexpr auto id = XQ_USERDATAINDB_NOTICE;
  std::string nick;
  int32_t rank = 0;
  int32_t duration = 0;
  int32_t fg_usn = 0;  // the main character
  std::string nick_flag;
  int32_t cash = 0;
  int32_t salary = 0;
  int32_t s_point = 0;
  int32_t user_type = 0;
  int32_t clan_coin = 0;
  int32_t core_coin = 0;
  int32_t normal_coin = 0;
  int32_t tutorialStage = 0;
  int32_t nCode = 0;
  FIELDS(Fixed<16>(nick), rank, duration, fg_usn, Fixed<4>(nick_flag), cash, salary, s_point, user_type, clan_coin,
         core_coin, normal_coin, tutorialStage, nCode)
};

struct CharacterDataInDbNotice {
  static constexpr auto id = XQ_CHARACTERDATAINDB_NOTICE;
  std::vector<XQ_CHARACTER> characters;
  FIELDS(Counted<int16_t>(characters))
};

struct WareDataInDbNotice {
  static constexpr auto id = XQ_WAREDATAINDB_NOTICE;
  std::vector<XQ_WARE> wares;
  FIELDS(Counted<int16_t>(wares))
};

struct ItemDataInDbNotice {
  static constexpr auto id = XQ_ITEMDATAINDB_NOTICE;
  std::vector<XQ_ITEM> items;
  FIELDS(Counted<uint16_t>(Skipped<uint8_t>(), items))
};

struct ClanInfoNotice {
  static constexpr auto id = XQ_CLANINFO_NOTICE;
  std::string clan_id;
  std::string clan_name;
  GradeInClan clan_in_grade = GradeInClan::GRADE_AWAITER;
  FIELDS(clan_id, clan_name, clan_in_grade)
};

struct CheckPcbangIpNotice {
  static constexpr auto id = XQ_CHECKPCBANGIP_NOTICE;
  uint8_t pcbang_type = 0;
  FIELDS(pcbang_type)
};

struct WebItemWareDataAck {
  static constexpr auto id = XQ_WEBITEMWAREDATA_ACK;
  int16_t spray_item = 0;
  int16_t db_id_of_applychangeitem = 0;
  FIELDS(spray_item, db_id_of_applychangeitem)
};

struct RecycleCoinNotice {
  static constexpr auto id = XQ_RECYCLE_COIN_NOTICE;
  int32_t core_coin = 0;
  int32_t normal_coin = 0;
  FIELDS(core_coin, normal_coin)
};

struct ClientItemNotice {
  static constexpr auto id = XQ_CLIENTITEM_NOTICE;
  std::vector<XQ_WEBITEM_DATA> items;
  bool knife_doubleup = false;
  int32_t recoilbox_bronze_count = 0;
  int32_t recoilbox_silver_count = 0;
  int32_t recoilbox_gold_count = 0;
  FIELDS(Counted<int16_t>(items), knife_doubleup, recoilbox_bronze_count, recoilbox_silver_count, recoilbox_gold_count)
};

struct VipServerTicket {
  static constexpr auto id = XQ_VIPSERVERTICKET;
  int32_t vipticket = 0;
  FIELDS(vipticket)
};

struct FacebookInfoNotice {
  static constexpr auto id = XQ_FACEBOOKINFO_NOTICE;
  std::string fb_email;
  std::string fb_id;
  std::string fb_access_token;
  int32_t fb_auto_login = 0;
  FIELDS(Secret(fb_email), fb_id, Secret(fb_access_token), fb_auto_login)
};

struct EmblemCompleteListNotice {
  static constexpr auto id = XQ_EMBLEM_COMPLETELIST_NOTICE;
  int32_t current = 0;
  std::vector<XQ_EMBLEM> emblems;
  FIELDS(current, Counted<int32_t>(emblems))
};

struct TitleCompleteListNotice {
  static constexpr auto id = XQ_TITLE_COMPLETELIST_NOTICE;
  int32_t current = 0;
  std::vector<XQ_TITLE> titles;
  FIELDS(current, Counted<int32_t>(titles))
};

// --- later notices and replies

struct ExpirationOfTermItemCodeNotice {
  static constexpr auto id = XQ_EXPIRATIONOFTERM_ITEMCODE_NOTICE;
  std::vector<uint32_t> codes;  // web items
  FIELDS(Counted<uint16_t>(codes))
};

struct EntireMsgNotice {
  static constexpr auto id = XQ_ENTIREMSG_NOTICE;
  std::string message;
  FIELDS(message)
};

struct PlatformWithdrawAck {
  static constexpr auto id = XQ_PLATFORM_WITHDRAW_ACK;
  enum Result : int32_t { Refused, Deleted };
  Result result = Refused;
  FIELDS(result)
};

struct PlatformBackgroundCheckAck {
  static constexpr auto id = XQ_PLATFORM_BACKGROUND_CHECK_ACK;
  FIELDS()
};

struct PlatformUpdateCountryCodeAck {
  static constexpr auto id = XQ_PLATFORM_UPDATE_COUNTRY_CODE_ACK;
  enum Result : int32_t { Refused = 0, Changed = 1 };
  Result result = Refused;
  FIELDS(result)
};

struct PlatformUpdateCountryCodeNotice {
  static constexpr auto id = XQ_PLATFORM_UPDATE_COUNTRY_CODE_NOTICE;
  uint16_t user = 0;
  int32_t nCode = 0;
  FIELDS(user, nCode)
};

struct PageAddress {
  std::string address;
  int32_t value = 0;
  FIELDS(address, value)
};

struct PlatformPageUrlInfoAck {
  static constexpr auto id = XQ_PLATFORM_PAGEURL_INFO_ACK;
  std::vector<PageAddress> pages;
  FIELDS(Counted<uint16_t>(pages))
};

struct PlatformWebShopIdNotice {
  static constexpr auto id = XQ_PLATFORM_WEBSHOPID_NOTICE;
  std::string webShopId;
  FIELDS(webShopId)
};

struct PlatformBundleCheckAck {
  static constexpr auto id = XQ_PLATFORM_BUNDLECHECK_ACK;
  FIELDS()  // carries two strings, which the client ignores
};

// --- requests

struct SaveMainEmblemNotice {
  static constexpr auto id = XQ_SAVE_MAINEMBLEM_NOTICE;
  int32_t emblem = 0;
  int32_t title = 0;
  FIELDS(emblem, title)
};

// A character's equipment. All of it is saved after each change.
struct WornItems {
  int32_t ig_usn = 0;
  std::array<int64_t, 20> equip_status = {};
  FIELDS(ig_usn, equip_status)
};

struct SaveCharacterDataInDbReq {
  static constexpr auto id = XQ_SAVECHARACTERDATAINDB_REQ;
  std::vector<WornItems> characters;
  FIELDS(Counted<int32_t>(characters))
};

struct SaveWareDataInDbReq {
  static constexpr auto id = XQ_SAVEWAREDATAINDB_REQ;
  std::vector<XQ_WARE> wares;
  FIELDS(Counted<int32_t>(wares))
};

struct SaveBasicCharacterInDbReq {
  static constexpr auto id = XQ_SAVEBASICCHARACTERINDB_REQ;
  int32_t fg_usn = 0;  // the main character
  FIELDS(fg_usn)
};

struct ChangeWareTypeReq {
  static constexpr auto id = XQ_CHANGEWARETYPE_REQ;
  uint8_t weaponType = 0;  // the weapon set in use
  FIELDS(weaponType)
};

struct PlatformWithdrawReq {
  static constexpr auto id = XQ_PLATFORM_WITHDRAW_REQ;
  FIELDS()
};

// A message to customer support.
struct PlatformInquiryReq {
  static constexpr auto id = XQ_PLATFORM_INQUIRY_REQ;
  enum Type : int32_t { BugReport = 1, Refund };
  Type type = BugReport;
  std::string reason;
  std::string device;
  int32_t nCode = 0;
  std::string date;  // of the purchase, YYYYMMDD
  std::string amount;
  std::string order;
  FIELDS(type, Secret(reason), device, nCode, When(type == Refund, date), When(type == Refund, amount),
         When(type == Refund, order))
};

struct PlatformInquiryAck {
  static constexpr auto id = XQ_PLATFORM_INQUIRY_ACK;
  enum Result : int32_t { Refused = 0, Received = 1 };
  Result result = Refused;
  FIELDS(result)
};

struct PlatformUpdateCountryCodeReq {
  static constexpr auto id = XQ_PLATFORM_UPDATE_COUNTRY_CODE_REQ;
  int32_t nCode = 0;
  FIELDS(nCode)
};
