// The mailbox: listing letters and taking out their gifts.
#include <algorithm>

#include "messages/mail.h"
#include "servers/shop/packages.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// Counts and lists an account's letters and takes out their gifts. Each request first goes through
// LettersOf, which brings the mailbox up to date, so the three agree on which letters exist.
constexpr size_t maxListed = 300;  // the newest ones; older ones are listed once these are gone

std::vector<Letter>& LettersOf(Player& player) {
  PostPackages(player.shared, *player.account);
  std::vector<Letter>& letters = player.account->mail.letters;
  // A letter is already gone at the very second it ends.
  std::erase_if(letters, [now = player.server.shared.clock.Now()](const Letter& letter) { return letter.ends <= now; });
  return letters;
}

void CountMail(Player& player, const PlatformMailCheckReq&) {
  // Counts all letters, so the number can exceed what ListMail shows.
  player.Send(PlatformMailCheckAck{int32_t(LettersOf(player).size())});
}

void ListMail(Player& player, const PlatformMailInfoReq&) {
  PlatformMailInfoAck reply;
  const std::vector<Letter>& letters = LettersOf(player);
  // New letters are at the back, so the list is read in reverse; with 301 letters the oldest is
  // left out.
  for (auto letter = letters.rbegin(); letter != letters.rend() && reply.mails.size() < maxListed; ++letter)
    reply.mails.push_back({.seq = letter->number,
                           .other_nick = letter->sender,
                           .title = std::to_string(letter->title),
                           .item_id = letter->item,
                           .reg_date = Clock::TextOf(letter->sent),
                           .end_date = Clock::TextOf(letter->ends),
                           .item_count = 1,
                           .message = letter->message});
  player.Send(reply);
}

// Deletes the letter first, so that its gifts can't be given twice.
void TakeOut(Player& player, const PlatformMailReciveReq& request) {
  std::vector<Letter>& letters = LettersOf(player);
  const auto found =
      std::find_if(letters.begin(), letters.end(), [&](const Letter& letter) { return letter.number == request.seq; });
  // Refusing before the deletion keeps the letter for another try. A letter that has just expired
  // also fails here.
  if (found == letters.end() || player.SimulatesRefusal())
    return player.Send(PlatformMailReciveAck{PlatformMailReciveAck::Failed});
  // The copy is needed because erasing destroys the letter, while its gifts are read afterwards.
  const Letter letter = *found;
  letters.erase(found);
  for (const Gift& gift : letter.gifts) TellGift(player, GivePrize(player, gift));
  // Sent once, after all gifts have been added.
  TellMoney(player);
  player.Send(PlatformMailReciveAck{PlatformMailReciveAck::Received});
}

}  // namespace

const Handlers mailHandlers = {On<CountMail>(), On<ListMail>(), On<TakeOut>()};

}  // namespace servers
