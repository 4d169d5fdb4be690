/*
 * Ends the player's membership after a confirmation, either by leaving the clan or, for its
 * master, by closing it.
 */
#include "game/lobby/clans/leaving.h"

#include "game/common/data/texts.h"
#include "game/common/network/ask.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/texts.h"
#include "messages/clans.h"

Routine DisbandClan() {
  if (co_await Confirm(Texts::disbandClan, Texts::wantToDisbandClan, Texts::yes, Texts::no))
    co_await Ask<ClanCloseAck>(ClanCloseReq{});
}
Routine LeaveClan() {
  if (!co_await Confirm(Texts::leaveClan, Texts::wantToLeaveClan, Texts::yes, Texts::no)) co_return;
  if (IsClanMaster()) {  // the clan ends with its master, unless somebody has joined in the meantime
    // The stored count may be outdated, so a new one decides: 1 closes the clan, 3 brings a
    // refusal, and without a reply nothing is closed.
    const auto now = co_await Ask<OwnClanNotice>(ClanInfoReq{});
    if (now && now->clan_member_count > 1) OpenTextUI(Texts::clan, Texts::masterCannotLeave);
    if (now && now->clan_member_count <= 1) co_await Ask<ClanCloseAck>(ClanCloseReq{});
    co_return;
  }
  const auto reply = co_await Ask<ClanQuitAck>(ClanQuitReq{});
  if (reply && reply->result != ClanQuitAck::Left) OpenTextUI(Texts::clan, Texts::clanNotLeft);
}
