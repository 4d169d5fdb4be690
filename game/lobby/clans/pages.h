#pragma once
#include <algorithm>

#include "game/common/network/ask.h"
#include "messages/find.h"

// Requests a list page by page and returns each entry once, identified by its field `name`; nullopt if the server
// doesn't reply. The server may go on sending pages, so the list ends with a page that has nothing new or fewer than
// `minPageSize` entries, or once there are `maxEntries` entries.
//
//   const auto clans = co_await AllPages<ClanRankReq>(&ClanRankAck::clans, &ClanRankingItem::clanName);
template <class Request, class Reply, class Entry, class Name>
RoutineOf<std::optional<std::vector<Entry>>> AllPages(std::vector<Entry> Reply::*entries, Name Entry::*name,
                                                      size_t minPageSize = 2, uint16_t maxPages = 100,
                                                      size_t maxEntries = 10000) {
  std::vector<Entry> all;
  for (uint16_t page = 1; page <= maxPages; ++page) {
    Request request;
    request.page = page;
    Expected answer(Reply::id);
    Send(request);
    Timeout timeout;
    co_await Until([&] { return bool(answer) || timeout.IsOver(); });
    if (!answer && page == 1) co_return std::nullopt;
    if (!answer) break;
    const size_t before = all.size();
    const Reply reply = *answer.As<Reply>();
    for (const Entry& entry : reply.*entries) {
      if (FindBy(all, name, entry.*name)) continue;
      all.push_back(entry);
      if constexpr (requires { all.back().index; }) all.back().index = page;
    }
    if (all.size() == before || all.size() >= maxEntries || (reply.*entries).size() < minPageSize) break;
  }
  co_return all;
}
