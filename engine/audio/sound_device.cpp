#include "sound_device.h"

#include <SDL2/SDL.h>

#include "mixer.h"

namespace engine {

std::unique_ptr<SoundDevice> SoundDevice::Open(Mixer& mixer) {
  // SDL keeps data for each thread, and only frees it by itself for threads that it has started.
  const struct ThreadsEnd {
    ~ThreadsEnd() { SDL_TLSCleanup(); }
  } threadsEnd;
  if (SDL_AudioInit(nullptr)) return nullptr;
  SDL_AudioSpec wanted{}, opened{};
  wanted.freq = 48000;  // what nearly all phones use
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;  // a delay of only a fiftieth of a second
  wanted.userdata = &mixer;
  wanted.callback = [](void* mixer, Uint8* to, int bytes) {
    static_cast<Mixer*>(mixer)->Mix({reinterpret_cast<float*>(to), size_t(bytes) / sizeof(float)});
  };
  const uint32_t id = SDL_OpenAudioDevice(nullptr, false, &wanted, &opened, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE);
  if (id) return std::unique_ptr<SoundDevice>(new SoundDevice(id, opened.freq));
  SDL_AudioQuit();
  return nullptr;
}
SoundDevice::~SoundDevice() {
  SDL_CloseAudioDevice(id);
  SDL_AudioQuit();
}
void SoundDevice::Pause(bool on) { SDL_PauseAudioDevice(id, on); }
bool SoundDevice::IsLost() const { return SDL_GetAudioDeviceStatus(id) == SDL_AUDIO_STOPPED; }

}  // namespace engine
