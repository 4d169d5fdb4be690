/*
 * Turns text into speech by running espeak-ng as a child process and waiting for it, so a call
 * takes as long as the synthesis. The text goes in through a socket and the WAV comes back through
 * a pipe. The samples after its header then become floats at twice the rate. A failure at any
 * stage shows up as empty or short output, which yields no samples.
 */
#include <fcntl.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "engine/core/log.h"
#include "engine/platform/platform.h"

extern char** environ;

namespace engine {
namespace {
// Returns the output of espeak-ng: a WAV file, mono, 16 bits, 22050 Hz, without lengths in its header.
std::string RunEspeak(const std::string& text, const std::string& voice, int speed) {
  // Index 0 of each pair is the reading end: the child gets in[0] and out[1]. Close-on-exec drops
  // its other copies; if it kept in[1], it would never see the end of its input.
  int in[2], out[2];
  // A socket, because writing to a pipe that nobody reads would end the game.
  if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, in)) return {};
  if (pipe2(out, O_CLOEXEC)) {
    close(in[0]);
    close(in[1]);
    return std::string();
  }
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_adddup2(&files, in[0], 0);
  posix_spawn_file_actions_adddup2(&files, out[1], 1);
  std::string arguments[] = {"espeak-ng", "--stdin", "--stdout", "-v", voice, "-s", std::to_string(speed)};
  std::vector<char*> pointers;
  for (auto& a : arguments) pointers.push_back(a.data());
  pointers.push_back(nullptr);
  pid_t child = 0;
  const int failed = posix_spawnp(&child, "espeak-ng", &files, nullptr, pointers.data(), environ);
  posix_spawn_file_actions_destroy(&files);
  // The child has its own copies by now. While out[1] stayed open here, the read loop would never
  // reach the end of the output.
  close(in[0]);
  close(out[1]);
  std::string output;
  if (!failed) {
    // Doesn't block, because the text fits into the socket's buffer.
    const ssize_t written = send(in[1], text.data(), text.size(), MSG_NOSIGNAL);
    close(in[1]);
    char buffer[4096];
    for (ssize_t n; written >= 0 && (n = read(out[0], buffer, sizeof buffer)) > 0;) output.append(buffer, size_t(n));
    waitpid(child, nullptr, 0);
  } else {
    close(in[1]);
    Log::Once("no speech: espeak-ng is not installed");
  }
  close(out[0]);
  return output;
}
}  // namespace

std::vector<float> Platform::Speak(const std::string& text, const std::string& voice, float speed) {
  constexpr size_t header = 44, longestText = 4000;
  const std::string wave = RunEspeak(text.substr(0, longestText), voice, int(speed));
  if (wave.size() <= header) return {};
  std::vector<int16_t> samples((wave.size() - header) / 2);
  std::memcpy(samples.data(), wave.data() + header, samples.size() * 2);
  std::vector<float> out(samples.size() * 2);
  for (size_t i = 0; i < samples.size(); ++i) {
    // The value in between is the mean of two neighbours, and the last sample fades towards 0:
    // 16384, 0 becomes .5, .25, 0, 0.
    const float now = float(samples[i]) / 32768, next = i + 1 < samples.size() ? float(samples[i + 1]) / 32768 : 0;
    out[i * 2] = now;
    out[i * 2 + 1] = (now + next) / 2;
  }
  return out;
}
}  // namespace engine
