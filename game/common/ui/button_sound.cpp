#include "game/common/ui/button_sound.h"

#include "engine/audio/audio.h"
#include "game/engine.h"

// Each sound has its own source, so that a click doesn't cut off the sound that it triggers.
void PlayLobbySound(const std::string& name) {
  const std::string path = "Sound/lobby/" + name;
  Ref<Object> player = World::Find(path);
  if (!player) {
    player = World::Make(path);
    player->Add<AudioSource>()->clip = AssetCache::Load<Sound>(path);
  }
  player->Get<AudioSource>()->Play();
}
void PlayButtonSound() {
  Ref<Object> sound = World::Find("ButtonSound");
  if (!sound)
    if (auto source = Template::Load("Effect/ButtonSound")) sound = source->Make();
  if (sound) sound->Get<AudioSource>()->Play();
}
