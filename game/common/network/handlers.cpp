#include "game/common/network/handlers.h"

#include "game/common/network/ask.h"
#include "game/common/scenes/load_scene_manager.h"
#include "messages/identifiers.h"

static std::vector<std::pair<Handler, int>>& All() {
  static std::vector<std::pair<Handler, int>> all;
  return all;
}
Handlers::Handlers(int places, std::initializer_list<Handler> list) {
  for (const Handler& one : list) All().emplace_back(one, places);
}

static std::vector<Packet> deferred;  // received during a match
static void Defer(const Packet& packet) { deferred.push_back(packet); }

HandlerTable Handlers::Of(Place place) {
  HandlerTable table;
  for (auto& [one, places] : All()) {
    const bool isDeferred = place == Match && places & AfterMatch;
    if ((places & place || isDeferred) && !table.emplace(one.message, isDeferred ? Defer : one.take).second)
      throw std::logic_error(NameOf(one.message) + " has two handlers");
  }
  return table;
}

// Servers may send these, but they change nothing on this client.
static constexpr uint16_t ignored[] = {XQ_PLAYTIME_NOTICE,
                                       XQ_DAILYMISSION_INFO_ACK,
                                       XQ_CLAN_BOARDLIST_COUNT,
                                       XQ_CLAN_BOARD_NOTICE,
                                       XQ_CLAN_DAILYCONNECTION_NOTICE,
                                       XQ_CLAN_RANKLIST_COUNT,
                                       XQ_CLAN_PLAYMAP_INFO_NOTICE,
                                       XQ_CLAN_APPLY_MEMBERLIST_COUNT,
                                       XQ_MESSENGER_EX_CLANMEMBERLIST_NOTICE,
                                       XQ_EMBLEM_STATELIST_NOTICE,
                                       XQ_TITLE_STATELIST_NOTICE,
                                       XQ_EMBLEM_EXPIRATIONOFTERM_NOTICE,
                                       XQ_TITLE_EXPIRATIONOFTERM_NOTICE,
                                       XQ_PLATFORM_BACKGROUND_CHECK_ACK,
                                       XQ_PLATFORM_BUNDLECHECK_ACK,
                                       XQ_PLATFORM_PAGEURL_INFO_ACK};

// In any scene. Messages for a different scene are dropped silently; that scene requests the data when it opens.
static bool IsKnown(uint16_t message) {
  if (std::find(std::begin(ignored), std::end(ignored), message) != std::end(ignored)) return true;
  return std::any_of(All().begin(), All().end(), [&](const auto& one) { return one.first.message == message; });
}

static bool IsSceneChanging() { return LoadSceneManager::instance && LoadSceneManager::instance->isChanging; }

// During a scene change, all messages wait for the next scene. One of them may begin it.
void ReciveTCPMessage(Component& receiver, const HandlerTable& handlers) {
  if (IsSceneChanging()) return;
  const auto dispatch = [&](const Packet& packet) {
    const auto handler = handlers.find(packet.id);
    if (handler != handlers.end()) Faults::Guard(receiver, NameOf(packet.id).c_str(), [&] { handler->second(packet); });
  };
  for (const Packet& packet : std::exchange(deferred, {})) dispatch(packet);  // dropped at the title
  auto net = GameNet::Instance();
  const size_t waiting = net ? net->TCP.Waiting() : 0;  // later ones belong to the next frame
  for (size_t i = 0; i < waiting && !IsSceneChanging(); ++i) {
    const auto packet = net->TCP.RecvPacket();
    if (!packet) return;
    dispatch(*packet);
    if (!Expected::Deliver(*packet) && !IsKnown(packet->id)) Log::Once(NameOf(packet->id) + ": no handler");
  }
}
