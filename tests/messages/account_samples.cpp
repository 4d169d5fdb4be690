#include "messages/account.h"
#include "tests/messages/sample.h"

TEST(Samples, Account) {
  ExpectSample(
      UserDataInDbNotice{.nick = "Rex",
                         .rank = 1,
                         .duration = 2,
                         .fg_usn = 3,
                         .nick_flag = "ab",
                         .cash = 4,
                         .salary = 5,
                         .s_point = 6,
                         .user_type = 7,
                         .clan_coin = 8,
                         .core_coin = 9,
                         .normal_coin = 10,
                         .tutorialStage = 11,
                         .nCode = -12},
      "'Rex'00*13 01000000 02000000 03000000 'ab'0000 04000000 05000000 06000000 07000000 08000000 09000000 0A000000 0B000000 F4FFFFFF");
  ExpectSample(ClanInfoNotice{.clan_id = "c7", .clan_name = "Foxes", .clan_in_grade = GradeInClan::GRADE_NOCLAN},
               "'c7'00 'Foxes'00 FFFF");
  ExpectSample(CheckPcbangIpNotice{.pcbang_type = 4}, "04");
  ExpectSample(WebItemWareDataAck{.spray_item = 258, .db_id_of_applychangeitem = -2}, "0201 FEFF");
  ExpectSample(RecycleCoinNotice{.core_coin = 1, .normal_coin = 2}, "01000000 02000000");
  ExpectSample(VipServerTicket{.vipticket = 3}, "03000000");
  ExpectSample(FacebookInfoNotice{.fb_email = "a@b.c", .fb_id = "77", .fb_access_token = "T0ken", .fb_auto_login = 1},
               "'a@b.c'00 '77'00 'T0ken'00 01000000");
}

TEST(Samples, Possessions) {
  XQ_CHARACTER character{.ig_usn = 1, .exp = 2, .win = 3, .lose = 4, .kill = 5, .death = 6, .army = 7, .skin = 8};
  character.equip_status[0] = 300;
  character.equip_status[19] = -1;
  ExpectSample(CharacterDataInDbNotice{.characters = {character}},
               "0100  01000000 02000000 03000000 04000000 05000000 06000000 0700 0800  2C01 00*150 FF*8 00");

  XQ_WARE ware{.iwsn = 9};
  ware.iware[0] = 300;
  ware.iware[16] = 301;
  ExpectSample(WareDataInDbNotice{.wares = {ware, XQ_WARE{}}}, "0200  09000000 2C010000 00*60 2D010000  00*72");

  XQ_ITEM item{.iasn = 300,
               .itemcode = "DA01",
               .duration = 10000,
               .timeleft = 15000,
               .enchant_grade = 1,
               .enchant_grade2 = 2,
               .enchant_type = 3,
               .itemvalue = 4,
               .bulletmark = 5};
  ExpectSample(ItemDataInDbNotice{.items = {item}},
               "0100 00  2C010000 'DA01'00*4 10270000 983A 01 02 03 04 05000000 00");

  ExpectSample(ClientItemNotice{.items = {{2001, 70000, 3}},
                                .knife_doubleup = true,
                                .recoilbox_bronze_count = 1,
                                .recoilbox_silver_count = 2,
                                .recoilbox_gold_count = 3},
               "0100  D1070000 70110100 03  01 01000000 02000000 03000000");
  ExpectSample(EmblemCompleteListNotice{.current = 57, .emblems = {{57, true, 100, -1}}},
               "39000000 01000000  39000000 01 64000000 FFFFFFFF");
  ExpectSample(TitleCompleteListNotice{.current = 8, .titles = {{8, true, 100}, {9, false, 0}}},
               "08000000 02000000  08000000 01 64000000  09000000 00 00000000");
  ExpectSample(SaveMainEmblemNotice{.emblem = 57, .title = 8}, "39000000 08000000");
  ExpectSample(SaveCharacterDataInDbReq{{{.ig_usn = 7, .equip_status = {300}}}},
               "01000000 07000000 2C01000000000000 00*152");
  ExpectSample(SaveWareDataInDbReq{{{.iwsn = 2, .iware = {300}}}}, "01000000 02000000 2C010000 00*64");
  ExpectSample(SaveBasicCharacterInDbReq{.fg_usn = 7}, "07000000");
}

TEST(Samples, AccountNoticesInTheLobby) {
  ExpectSample(ExpirationOfTermItemCodeNotice{{1017, 1029}}, "0200 F9030000 05040000");
  ExpectSample(EntireMsgNotice{.message = "Soon"}, "'Soon'00");
  ExpectSample(PlatformWithdrawAck{PlatformWithdrawAck::Deleted}, "01000000");
  ExpectSample(PlatformUpdateCountryCodeAck{PlatformUpdateCountryCodeAck::Changed}, "01000000");
  ExpectSample(PlatformUpdateCountryCodeNotice{.user = 258, .nCode = 6}, "0201 06000000");
  ExpectSample(PlatformPageUrlInfoAck{.pages = {{"https://a", 2}}}, "0100 'https://a'00 02000000");
  ExpectSample(PlatformWebShopIdNotice{.webShopId = "w7"}, "'w7'00");
  ExpectSample(ChangeWareTypeReq{.weaponType = 2}, "02");
  ExpectSample(PlatformUpdateCountryCodeReq{.nCode = 6}, "06000000");
  ExpectSample(PlatformInquiryReq{.reason = "stuck", .device = "d7", .nCode = 2}, "01000000 'stuck'00 'd7'00 02000000");
  ExpectSample(PlatformInquiryReq{PlatformInquiryReq::Refund, "", "d7", 2, "20261224", "5", "o1"},
               "02000000 00 'd7'00 02000000 '20261224'00 '5'00 'o1'00");
  ExpectSample(PlatformInquiryAck{PlatformInquiryAck::Received}, "01000000");
}
