#include "game/lobby/clans/record.h"

#include "engine/text/formatting.h"
#include "game/common/network/ask.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/texts.h"
#include "game/match/characters/faces.h"

COMPONENT(ClanRecordPage, Component, recordRanking, recordTotalGames, recordWinCnt, recordLoseCnt, recordKD, recordAR,
          bestNames, bestCounts, bestFaces, Clan_FightRecord_Req)

void ClanRecordPage::Clan_FightRecord_Req() { Run(Ask<ClanFightRecordAck>(ClanFightRecordReq{})); }
void ClanRecordPage::ShowRecord(const ClanFightRecord& record) {
  recordRanking->SetText(PlaceText(record.rank));
  recordTotalGames->SetText(std::to_string(record.games) + GetText(Texts::gamesPlayed));
  recordWinCnt->SetText(std::to_string(record.wins) + GetText(Texts::gamesWon));
  recordLoseCnt->SetText(std::to_string(record.losses) + GetText(Texts::gamesLost));
  recordKD->SetText(FormatNumber(record.kills, "0.##"));
  recordAR->SetText(FormatNumber(record.assists, "0.##"));
}
void ClanRecordPage::ShowBest(const std::array<ClanTopRecordUserNotice::Best, 4>& best) {
  for (size_t i = 0; i < best.size(); ++i) {
    const bool none = best[i].nickname.empty();
    const char* what = i == ClanTopRecordUserNotice::Assist ? " ASSIST" : " KILL";
    bestNames[i]->SetText(none ? "-" : best[i].nickname);
    bestCounts[i]->SetText((none ? "-" : std::to_string(best[i].count)) + what);
    bestFaces[i]->SetSprite(none ? AssetCache::Load<Picture>("Images/UI/friend") : FaceOf(best[i].nickname));
    bestFaces[i]->SetColour(none ? Colour(1, 1, 1, .08f) : Colour(1, 1, 1));
  }
}
