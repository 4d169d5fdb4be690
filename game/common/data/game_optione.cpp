#include "game/common/data/game_optione.h"

#include "engine/app/data_folder.h"
#include "engine/audio/audio.h"
#include "engine/core/text.h"
#include "engine/input/devices.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/render/scene/light.h"
#include "game/common/data/csv_manager.h"

namespace {
constexpr const char* file = "Option/GameOption.csv";
bool loaded = false;

std::vector<Option*>& All() {  // function-local static: must exist before the first static Option
  static std::vector<Option*> all;
  return all;
}
bool IsValid(const CsvTable& saved) {  // a blank cell means that the file is damaged
  return saved.Rows() && std::none_of(saved.Columns().begin(), saved.Columns().end(), [&](std::string_view column) {
           return Trim(saved.At(0).Find(column).value_or("0")).empty();
         });
}
float ReadValue(const CsvTable& saved, const char* column, float fallback) {
  const float value = IsValid(saved) ? saved.At(0).Float(column, fallback) : fallback;
  return std::abs(value) < 1000 ? value : fallback;  // no valid setting is larger
}
}  // namespace

Option::Option(const char* name) : column(name) { All().push_back(this); }
Option& Option::Of(std::string_view name) {
  for (Option* option : All())
    if (option->column == name) return *option;
  throw std::invalid_argument(fmt::format("there is no setting {}", name));
}
double Option::Get() const {
  if (!loaded) Game_Optione::Load();
  return value;
}
void Option::Set(double to) {
  if (Get() == to) return;
  value = to;
  Save(this);
}

// Without a GPU, the most expensive effects default to off. A headless game doesn't know whether there is one, and
// doesn't save these defaults.
bool Option::NeedsGpu() const {
  return this == &Game_Optione::TexturefillterValue || this == &Game_Optione::BloomEffectValue;
}
double Option::Default() const {
  if (NeedsGpu() && Graphics::Get().isSoftwareRenderer) return 0;
  return CSVManager::Instance().At(CSVList::GameOption, Devices::Kind() == DeviceKind::Desktop ? 0 : 1).Float(column);
}

// A setting that is missing or not a number gets its default. If the file is damaged, all settings are reset.
void Game_Optione::Load() {
  loaded = true;
  const auto text = DataFolder::Read(file);
  const CsvTable saved(text.value_or(""));
  bool complete = IsValid(saved);
  if (text && !complete) DataFolder::KeepDamaged(file, *text);
  for (Option* option : All()) {
    option->value = ReadValue(saved, option->column, float(option->Default()));
    complete = complete && (saved.Has(option->column) || (option->NeedsGpu() && !Window::IsVisible()));
  }
  if (!complete && CSVManager::Instance().Rows(CSVList::GameOption)) Option::Save(nullptr);
}
void Option::Save(const Option* changed) {
  const CsvTable saved(DataFolder::Read(file).value_or(""));
  std::string names, values;
  for (Option* option : All()) {
    const bool isSaved = IsValid(saved) && saved.Has(option->column);
    if (option->NeedsGpu() && option != changed && !isSaved) {
      if (!Window::IsVisible()) continue;
      option->value = option->Default();  // the window may have opened later than the settings were loaded
    }
    const auto own = float(option->value);
    const float kept = option == changed ? own : ReadValue(saved, option->column, own);
    names += (names.empty() ? "" : ",") + std::string(option->column);
    values += fmt::format("{}{}", values.empty() ? "" : ",", kept);
  }
  DataFolder::WriteInBackground(file, names + "\n" + values);  // a dragged slider saves in every frame
}

// ---- sound

void Game_Optione::DoGameSound(float volume) { Audio::SetVolume(Loudness(volume)); }
void Game_Optione::DoLobbysound() {
  Ref<Object> music = World::Find("BGMLobby");
  if (Ref<AudioSource> source = music ? music->Get<AudioSource>() : nullptr) source->volume = Loudness(lobbySoundValue);
}

// ---- graphics

void Game_Optione::DoTextureQullity(int quality) {
  if (quality >= 0 && quality <= 3) Drawing::textureLimit = 3 - quality;
}
void Game_Optione::DoTexturefillter(int filter) {
  if (filter == 0 || filter == 1) Drawing::samples = 2 * filter;
}
void Game_Optione::DoShadow() {
  const int on = ShdowEffectValue;
  if (on != 0 && on != 1) return;
  Drawing::shadows = on;
  Ref<Object> sun = World::Find("Directional Light");
  if (Ref<Light> light = sun ? sun->GetInDescendants<Light>() : nullptr)
    light->shadows = on ? Light::Shadows::Soft : Light::Shadows::None;
}
void Game_Optione::DoBloom() {
  const int on = BloomEffectValue;
  Ref<Object> camera = World::Find("Camera");
  if (Ref<Bloom> bloom = camera && (on == 0 || on == 1) ? camera->Get<Bloom>() : nullptr) bloom->Enable(on);
}
void Game_Optione::DoFogEffect() {
  const int on = fogEffectValue;
  if (auto air = World::FindComponent<Air>(); air && (on == 0 || on == 1)) air->hasFog = on;
}
void Game_Optione::DoTexture_Filter_Quilty() {
  DoTextureQullity(TextureQullityValue);
  DoTexturefillter(TexturefillterValue);
  DoShadow();
  DoBloom();
}

// Applies the settings for shadows and bloom to a match's map and removes the fog.
struct DoGameOption : Component {
  void Created() override {
    Game_Optione::DoShadow();
    if (auto glow = World::FindComponent<Bloom>())
      glow->Enable(Game_Optione::BloomEffectValue == 1 && !Game_Optione::GetIsOptimizeMode());
    if (auto air = World::FindComponent<Air>()) air->hasFog = false;
  }
};
COMPONENT(DoGameOption, Component)
