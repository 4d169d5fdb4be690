#pragma once
#include "engine/render/scene/light.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "game/common/ui/ui_base.h"

// Hides parts of a running match, to find out what each of them costs.
class MatchParts {
 public:
  enum Part { Map, Characters, Effects, PartCount };

  void Switch(Part part);  // hides the part, or restores it
  void Frame();            // also hides what has been created since

 private:
  static void Disable(Part part, std::vector<Ref<Component>>& disabled);
  std::array<bool, PartCount> isHidden{};
  std::array<std::vector<Ref<Component>>, PartCount> disabled;
};

// Three buttons in a scene that contains them: ./play --scene dev_match.
struct Test_FPS_UI : Component {
  void HideMap() { parts.Switch(MatchParts::Map); }
  void HideCharacters() { parts.Switch(MatchParts::Characters); }
  void HideEffects() { parts.Switch(MatchParts::Effects); }
  void Frame() override { parts.Frame(); }

 private:
  MatchParts parts;
};

// The same for any match, opened with the console's "open inGameTestUI". It can also hide the HUD.
struct inGameTestUI : UIBase {
  Ref<Object> RemoveUI;

  void OpenRemoveIUI() { Show(RemoveUI, !RemoveUI->IsActive()); }
  void Remove_Map() { parts.Switch(MatchParts::Map); }
  void Remove_Characte() { parts.Switch(MatchParts::Characters); }
  void Remove_Effect() { parts.Switch(MatchParts::Effects); }
  void Remove_UI();
  void Close() { OnClose(); }
  void Started() override { Hide(RemoveUI); }
  void Frame() override { parts.Frame(); }

 private:
  MatchParts parts;
};

// Changes how bright areas glow, until the scene ends. Does nothing while bloom is off in the settings.
struct BloomTuning : Component {
  Ref<Label> Gamma_value, Intensity_value, Radius_value;

  void OnClick_GammaUp() { Change(&Bloom::threshold, .1f, *Gamma_value); }
  void OnClick_GammaDown() { Change(&Bloom::threshold, -.1f, *Gamma_value); }
  void OnClick_Intensity_Up() { Change(&Bloom::strength, .05f, *Intensity_value); }
  void OnClick_Intensity_Down() { Change(&Bloom::strength, -.05f, *Intensity_value); }
  void OnClick_Radius_Up() { Change(&Bloom::radius, .05f, *Radius_value); }
  void OnClick_Raidus_Down() { Change(&Bloom::radius, -.05f, *Radius_value); }

 private:
  static void Change(float Bloom::*value, float by, Label& shown);
};

// For trying out how chat lines look. It sends nothing.
struct ChattingUI : UIBase {
  Ref<InputField> input;
  Ref<Object> lines;
  Prototype<Label> line;
  void Write();
};
