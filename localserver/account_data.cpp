#include "localserver/game_server.h"

namespace localserver {

void SendAccountData(Player&) {}

}  // namespace localserver
