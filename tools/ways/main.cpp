// Works out where bodies can walk on the maps and what sees what, for the local servers' bots:
//
//   saltyard_ways [MAP...]           writes content/ways/MAP.txt, for all maps without an argument
//   saltyard_ways --check [MAP...]   names what is wrong with them, and how they play
//
// To be run again when a map's solids or beginnings have changed.
#include <fstream>

#include "advice.h"
#include "check.h"
#include "engine/animation/clip_player.h"
#include "engine/core/world.h"
#include "engine/physics/collider.h"
#include "tools/map_words.h"

using namespace engine;

// Where one has just passed, bodies walk.
static void LeaveOutTrains(const Object& map) {
  map.Each<ClipPlayer>([](const ClipPlayer& player) {
    for (const auto& clip : player.clips)
      for (const std::string& bone : clip->Bones())
        if (const Ref<Object> part = player.object().Find(bone))
          if (const Ref<Collider> solid = part->Get<Collider>()) solid->Enable(false);
  });
}

int main(int count, char** words) {
  const auto asked = MapWords::Read(count, words);
  if (!asked) return 2;
  bool areRight = true;
  for (const std::string& map : asked->maps) {
    World::ChangeScene([&] { return Template::Load("maps/" + map)->MakeDetached(); });
    for (int i = 0; i < 3; ++i) World::Frame(1. / 60);
    LeaveOutTrains(*World::Scene());
    const Survey survey(*World::Scene());
    if (asked->checks) {
      areRight &= Check(map, *World::Scene(), survey);
      TellHowItPlays(map, *World::Scene(), survey);
      continue;
    }
    std::ofstream out("content/ways/" + map + ".txt");
    survey.Write(out);
    std::cout << map << ": " << survey.Waypoints().size() << " places\n";
  }
  return areRight ? 0 : 1;
}
