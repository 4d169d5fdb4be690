#include "sound_device.h"

#include <SDL2/SDL.h>

#include "mixer.h"

namespace engine {

std::unique_ptr<SoundDevice> SoundDevice::Open(Mixer& mixer) {
  // SDL keeps something for each thread, and doesn't see one end that it hasn't begun itself.
  const struct ThreadsEnd {
    ~ThreadsEnd() { SDL_TLSCleanup(); }
  } threadsEnd;
  if (SDL_AudioInit(nullptr)) return nullptr;
  SDL_AudioSpec wanted{}, opened{};
  wanted.freq = 48000;  // as nearly all phones have it
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 1024;  // a fiftieth of a second: one hears at once what one does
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
