// Computes the navigation graphs and lines of sight of the maps, for the bots of the local servers:
//
//   saltyard_navigation [MAP...]           writes content/navigation/MAP.txt; default: all maps
//   saltyard_navigation --check [MAP...]   reports errors in the maps, or else violations of the design rules
//
// Run it again after changing a map's colliders or spawn points.
#include <fstream>

#include "advice.h"
#include "check.h"
#include "engine/animation/clip_player.h"
#include "engine/core/world.h"
#include "engine/physics/collider.h"
#include "tools/map_arguments.h"

using namespace engine;

// Disables moving colliders such as trains, because players can walk where they pass.
static void DisableTrains(const Object& map) {
  map.Each<ClipPlayer>([](const ClipPlayer& player) {
    for (const auto& clip : player.clips)
      for (const std::string& bone : clip->Bones())
        if (const Ref<Object> part = player.object().Find(bone))
          if (const Ref<Collider> solid = part->Get<Collider>()) solid->Enable(false);
  });
}

int main(int argc, char** argv) {
  const auto asked = MapArguments::Read(argc, argv);
  if (!asked) return 2;
  bool isValid = true;
  for (const std::string& map : asked->maps) {
    World::ChangeScene([&] { return Template::Load("maps/" + map)->MakeDetached(); });
    for (int i = 0; i < 3; ++i) World::Frame(1. / 60);
    DisableTrains(*World::Scene());
    const Survey survey(*World::Scene());
    if (asked->checks) {
      if (Check(map, *World::Scene(), survey)) PrintAdvice(map, *World::Scene(), survey);
      else isValid = false;
      continue;
    }
    std::ofstream out("content/navigation/" + map + ".txt");
    survey.Write(out);
    std::cout << map << ": " << survey.Waypoints().size() << " waypoints\n";
  }
  return isValid ? 0 : 1;
}
