#include <benchmark/benchmark.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/assets/asset.h"
#include "game/common/data/language.h"
#include "messages/csv_table.h"
#include "servers/app/servers.h"

// What the player has to wait for before the sign-in.

static void LoadTables(benchmark::State& state) {  // all of content/CSV, from disk
  Content::Open("content");
  for (auto _ : state)
    for (const std::string& path : Content::List("CSV", {".csv"})) {
      auto text = TextAsset::Read(*Content::Read(path, {".csv"}));
      if (path == "CSV/Language") TLanguageManager::Use(text);
      else benchmark::DoNotOptimize(CsvTable(std::move(text->text)).Rows());
    }
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);

// As on a machine that has never run the game.
static const std::string game =
    "SDL_VIDEODRIVER=offscreen MESA_SHADER_CACHE_DISABLE=true " SALTYARD " --console --data ";

// The first frame has no scene yet, the second has no screen yet.
static void LaunchToFirstFrame(benchmark::State& state) {
  const std::string folder = std::filesystem::temp_directory_path() / "saltyard-first";
  const std::string command = "echo wait 3 | " + game + folder + " >/dev/null 2>&1";
  for (auto _ : state) {
    std::filesystem::remove_all(folder);
    if (std::system(command.c_str())) state.SkipWithError("the game doesn't start");
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(LaunchToFirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

static void LaunchToSignIn(benchmark::State& state) {  // and quits
  servers::Options options;
  options.sessionPort = options.gamePort = options.webPort = options.matchPort = 0;
  options.bots = false;
  servers::Servers servers(options);
  const std::string folder = std::filesystem::temp_directory_path() / "saltyard-bench",
                    certificate = folder + "/servers.pem";
  std::filesystem::create_directories(folder);
  std::ofstream(certificate) << servers.TrustedCertificate();
  std::string command = game + folder + " --set trusted_certificate=" + certificate;
  for (auto& [name, value] : servers.ClientSettings()) command += " --set " + name + "=" + value;
  command += " >/dev/null 2>&1";
  for (auto _ : state) {
    FILE* running = popen(command.c_str(), "w");
    std::fputs("expect TeamsOfServiceUI 20\nquit\n", running);
    if (pclose(running)) state.SkipWithError("the game doesn't start");
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(LaunchToSignIn)->Unit(benchmark::kMillisecond)->UseRealTime();
