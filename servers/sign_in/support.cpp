// Messages to the support team.
#include "messages/account.h"
#include "servers/server/game_server.h"

namespace servers {

template <>
inline const std::vector<PlatformInquiryReq> layouts<PlatformInquiryReq> = {{.type = PlatformInquiryReq::BugReport},
                                                                            {.type = PlatformInquiryReq::Refund}};

static void AnswerLetter(Player& player, const PlatformInquiryReq&) {
  player.Send(PlatformInquiryAck{player.ShallBeRefused() ? PlatformInquiryAck::Refused : PlatformInquiryAck::Received});
}

const Handlers supportHandlers = {On<AnswerLetter>()};

}  // namespace servers
