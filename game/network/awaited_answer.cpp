#include "game/network/awaited_answer.h"

#include "game/network/session_error_checker.h"

bool AwaitedAnswer::IsMissing() {
  const NetContent& connection = GameNet::Instance()->TCP;
  if (!due || SessionErrorChecker::IsUp()) return false;
  if (connection.IsConnecting()) Await();
  if (connection.IsClosedByServer()) SessionErrorChecker::InputErrorMsg();
  else if (Time::now < *due) return false;
  due.reset();
  return !connection.IsClosedByServer();
}
