/*
 * Quits the game after the sign-out has finished, optionally after asking the player. The waiting
 * runs on the identity object, which therefore has to exist.
 */
#include "game/common/platform/quit.h"

#include "game/common/network/lost_connection.h"
#include "game/common/platform/varn_id_script.h"
#include "game/common/ui/message_boxes.h"

static Routine Quit() {
  // In real time: after two seconds the game quits even if the sign-out hangs.
  const double deadline = Time::realNow + 2;
  co_await Until([&] { return !VarnIDScript::Instance()->IsLeaving() || Time::realNow > deadline; });
  Application::Quit();
}
void SignOutAndQuit() {
  const auto identity = VarnIDScript::Instance();
  if (!identity) return;  // the game is already quitting
  SessionErrorChecker::Stop();
  identity->VarIDLogOut();
  identity->Run(Quit());
}
static Routine QuitIfConfirmed() {
  if (co_await Confirm(Texts::quitGame, Texts::wantToQuit, Texts::yes, Texts::no)) SignOutAndQuit();
}
void AskToQuit() { VarnIDScript::Instance()->Run(QuitIfConfirmed()); }
