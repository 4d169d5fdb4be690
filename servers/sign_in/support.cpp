// Letters to the support team. They are appended to a text file for the person who runs the servers.
#include <fstream>

#include "messages/account.h"
#include "servers/base/store_copy.h"
#include "servers/server/game_server.h"

namespace servers {

template <>
inline const std::vector<PlatformInquiryReq> layouts<PlatformInquiryReq> = {{.type = PlatformInquiryReq::BugReport},
                                                                            {.type = PlatformInquiryReq::Refund}};

namespace {

constexpr size_t maxLetterSize = 10000;
constexpr std::streamoff maxFileSize = 20 << 20;

// Makes a player's text safe for terminals. Its lines are indented, so that it can't imitate the next letter.
std::string Indented(const std::string& text) {
  std::string safe = "  ";
  for (const char letter : text) {
    if (letter == '\n') safe += "\n  ";
    else safe += letter >= ' ' && letter <= '~' ? letter : '?';
  }
  return safe + "\n";
}

std::string ToText(const Player& player, const PlatformInquiryReq& letter) {
  const Account& from = *player.account;
  const bool isRefund = letter.type == PlatformInquiryReq::Refund;
  std::string text = Clock::TextOf(player.shared.clock.Now()) + (isRefund ? " refund\n" : " bug report\n") +
                     Indented("from " + from.name + " (" + from.user.nick + "), device " + letter.device);
  if (isRefund) text += Indented("order " + letter.order + " of " + letter.date + ", amount " + letter.amount);
  return text + Indented(letter.reason) + "\n";
}

bool Keep(Player& player, const PlatformInquiryReq& letter) {
  const std::string &file = player.shared.options.letters, text = ToText(player, letter);
  if (file.empty()) return true;  // these servers store nothing
  if (text.size() > maxLetterSize ||
      !player.shared.letterAllowance.Spend(player.Address(), player.shared.network.Now()))
    return false;
  CreatePrivateFile(file);
  std::ofstream stream(file, std::ios::app);
  stream.seekp(0, std::ios::end);
  return stream.tellp() < maxFileSize && stream << text << std::flush;
}

void Take(Player& player, const PlatformInquiryReq& letter) {
  const bool isKept = !player.SimulatesRefusal() && Keep(player, letter);
  player.Send(PlatformInquiryAck{isKept ? PlatformInquiryAck::Received : PlatformInquiryAck::Refused});
}

}  // namespace

const Handlers supportHandlers = {On<Take>()};

}  // namespace servers
