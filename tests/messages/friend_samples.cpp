#include "messages/friends.h"
#include "tests/messages/sample.h"

TEST(Samples, Friends) {
  ExpectSample(MessengerGetRequestUserFriendListAck{{{"Mali", 12, 332, 1, 390, 2, "Crew"}}},
               "0100 'Mali'00 0C000000 4C010000 01000000 86010000 02000000 'Crew'00");
  ExpectSample(MessengerExFriendListNotice{{{.nickname = "Mali",
                                             .state = 257,
                                             .server = 2,
                                             .channel = 3,
                                             .room = 200,
                                             .rank = 12,
                                             .emblem_effect = -1,
                                             .facebook_uid = "u",
                                             .nCode = 4,
                                             .clan = "Crew"}}},
               "01000000 'Mali'00 0101 02 03 C8 0C000000 00000000 FFFFFFFF 00000000 00000000 'u'00 04000000 'Crew'00");
  ExpectSample(MessengerExAddFriendNotice{.nickname = "Mali", .state = 1, .server = 2, .channel = 3, .room = 513},
               "'Mali'00 01 02 03 0102 00000000 00000000 00000000 00000000 00000000 00 00");
  ExpectSample(MessengerExLoginNotice{"Mali"}, "00 'Mali'00 00");
  ExpectSample(MessengerExCodeNameChangeNotice{MessengerExCodeNameChangeNotice::Changed, "Mali", "Tala"},
               "00 'Mali'00 'Tala'00");
  ExpectSample(MessengerExAcceptFriendAck{true, "Mali"}, "01 'Mali'00");
}
