#pragma once
#include "engine/render/scene/effects.h"
#include "engine/render/scene/light.h"
#include "engine/ui/world_label.h"
#include "game/engine.h"

// Rotates about a world axis: radars, signs.
struct RotateObject : Component {
  float rotateAngle = 10;  // degrees per second
  glm::vec3 axis{0, 1, 0};
  void Frame() override;
};

// Rotates about its own vertical axis: fans, wheels.
struct Rotateobject : Component {
  float speed = 10;  // degrees per second
  void Frame() override;
};

// Hides small details such as dust and sparks while the camera is far away.
struct MapEffectManager : Component {
  float fCheckDistance = 30;  // metres
  float fCheckTime = 1;       // seconds between checks
  void Enabled() override { fDecreaseTime = 0; }
  void Frame() override;

 private:
  float fDecreaseTime = 0;
};

// Turns towards the camera, and blinks or fades: warning lights, glows, signs.
struct SimpleBillboard : Component {
  ENUM_IN(EBillboardType, int, X_AXIS, Y_AXIS, BOTH, NONE, LOOKAT)  // LOOKAT ignores the initial rotation
  ENUM_IN(EFlickerType, int, STANTARD_TIME, RANDOM_TIME, NONE)
  EBillboardType eBillBoardType = EBillboardType::NONE;
  EFlickerType eFlickerType = EFlickerType::NONE;
  float fCycleTime = 1;  // seconds shown, then as many hidden
  float fRandomCycleOffset = .5f;
  bool bUseAlpha = false;  // fades to fTargetAlpha and back instead of switching on and off
  float fTargetAlpha = 0;
  OptionalRef<Renderer> objRenderer;  // null = its own

  void Started() override;
  void LateFrame() override;

 private:
  void Turn();
  void Flicker();
  glm::quat qOriginRot{1, 0, 0, 0};
  float fOriginAlpha = 1, fFlickerAddTime = 0, fRealCycleTime = 0;
  bool bFadeIn = false;
};

// Shows its distance from the camera in metres.
struct TargetPosition : Component {
  Ref<WorldLabel> TargetDistanceText;
  void Frame() override;

 private:
  int shown = -1;
};

// Shows its children with a delay each time it is shown itself.
struct DelayTimer : Component {
  float delayTime = 0;  // seconds
  void Enabled() override;
  void Frame() override;
  void Disabled() override { ShowAll(); }  // Enabled() only collects visible children

 private:
  void ShowAll();
  std::vector<Ref<Object>> hidden;
  float elapsed = 0;
};

// Falling leaves, shown unless the option is 1. Option files from before it existed contain 0.
struct Vegetation : Component {
  void Started() override;
};

// A flash of light: fades out, and starts at full intensity each time it is shown.
struct LightManage : Component {
  float fades = 5;  // intensity lost per second
  void Created() override;
  void Enabled() override;
  void Frame() override;

 private:
  Ref<Light> m_light;
  float m_intensity = 0;
  double shownAt = 0;
};

// Plays a list of pictures in a loop.
struct TextureAni2 : Component {
  std::vector<Asset<Picture>> Texturelist;
  float AniSpeed = 1;  // seconds per picture
  void Frame() override;

 private:
  size_t iIndex = 0;
  float _followTime = 0;
};

// Replaces a material when the object starts.
struct ChangeMateriel : Component {
  Asset<Material> Get;
  OptionalRef<Renderer> Target;  // null = all renderers in this object
  void Started() override;
};

// These do nothing; maps may still contain them.
struct EffectOnOff : Component {};
struct ISO4217_Currency : Component {};
struct SkyBoxSetting : Component {  // in earlier versions, repaired skies from asset packs
  Asset<Material> skyBox;
};

// Changes the draw order of a transparent object regardless of its distance, such as lightning over rain.
struct RenderQueue_Changer : Component {
  int _renderQueue = 0;               // higher is drawn later; the default is 0
  OptionalRef<Renderer> _meshRender;  // null = its own
  void Started() override;
};
