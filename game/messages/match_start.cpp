#include "game/messages/match_start.h"

#include "game/messages/catalogue.h"

std::vector<MessageType> MatchStartMessages() {
  return TypesOf<GameStartReq, GameStartAck, IntrusionModeReq, IntrusionModeAck, GameRoomStatusNotice, UserReadyNotice,
                 ClientLoadingNotice, PlayTimeNotice, DataLoadingStart, EndClientLoadingReq, GameEndAck, UserRankNotice,
                 IncreaseClassNotice, SaveGamePointInDbReq, UserDbInfoNotice, WebItemListNotice, BuffItemListNotice>();
}
