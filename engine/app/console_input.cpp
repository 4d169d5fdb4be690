/*
 * Gathers the bytes that standard input has ready in a buffer and runs at most one line of them
 * per call, printing the answer.
 */
#include "console_input.h"

#include <poll.h>
#include <unistd.h>

#include <iostream>

#include "console.h"
#include "engine/core/world.h"

namespace engine {

void ConsoleInput::Receive() {
  pollfd input{STDIN_FILENO, POLLIN, 0};
  // Timeout 0 makes poll return at once; read would block without input.
  if (!open || poll(&input, 1, 0) <= 0) return;
  char bytes[4096];
  const ssize_t count = read(STDIN_FILENO, bytes, sizeof bytes);
  if (count > 0) received.append(bytes, size_t(count));
  else open = false;
}
bool ConsoleInput::RunLine() {
  if (received.find('\n') == received.npos) Receive();
  size_t end = received.find('\n');
  if (end == received.npos) {
    if (on && !open && received.empty()) Application::Quit();
    if (open || received.empty()) return false;
    end = received.size();  // the last line may lack a line break
  }
  const std::string line = received.substr(0, end);
  // Without a line break, end + 1 exceeds the size, which erase tolerates.
  received.erase(0, end + 1);
  std::cout << Console::Run(line) << std::endl;
  return true;
}
}  // namespace engine
