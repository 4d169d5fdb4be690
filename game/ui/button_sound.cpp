#include "game/ui/button_sound.h"

#include "engine/audio/audio.h"
#include "game/engine.h"

void PlayButtonSound() {
  Ref<Object> sound = World::Find("ButtonSound");
  if (!sound)
    if (auto source = Template::Load("Effect/ButtonSound")) sound = source->Make();
  if (sound) sound->Get<AudioSource>()->Play();
}
