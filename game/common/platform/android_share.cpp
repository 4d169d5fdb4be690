/*
 * Shows the text in a window and copies it to the clipboard if the player answers yes.
 */
#include "game/common/platform/android_share.h"

#include "engine/input/typing.h"

COMPONENT(ShareWindow, PhoneWindow, subject, body)

static Routine CopyIfWanted(Ref<ShareWindow> window) {
  // The window can be gone when the wait ends, hence the second test.
  if (co_await PhoneWindow::Answered(window) != PhoneWindow::Yes || !window) co_return;
  Clipboard::SetText(window->subject->text + "\n" + window->body->text);
}
void AndroidShare::Share(const std::string& subject, const std::string& body) {
  const Ref<ShareWindow> window = PhoneWindow::Open<ShareWindow>("Core/ShareWindow");
  window->subject->SetText(subject);
  window->body->SetText(body);
  window->Run(CopyIfWanted(window));
}
