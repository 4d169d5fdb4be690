#pragma once
#include "engine/render/scene/effects.h"
#include "engine/render/scene/light.h"
#include "engine/ui/world_label.h"
#include "game/engine.h"

// Turns about an axis of the world: radars, signs.
struct RotateObject : Component {
  float rotateAngle = 10;  // degrees a second
  glm::vec3 axis{0, 1, 0};
  void Frame() override;
};

// Turns about its own upright axis, however that stands: fans, wheels.
struct Rotateobject : Component {
  float speed = 10;  // degrees a second
  void Frame() override;
};

// What is too small to be seen from afar is drawn only when somebody is near: dust, sparks.
struct MapEffectManager : Component {
  float fCheckDistance = 30;  // metres
  float fCheckTime = 1;       // seconds from one look to the next
  void Enabled() override { fDecreaseTime = 0; }
  void Frame() override;

 private:
  float fDecreaseTime = 0;
};

// Turns to the viewer, and blinks or fades: warning lights, glows, signs. A picture shows its face, all else its front.
struct SimpleBillboard : Component {
  ENUM_IN(EBillboardType, int, X_AXIS, Y_AXIS, BOTH, NONE, LOOKAT)  // LOOKAT: however it was turned at first
  ENUM_IN(EFlickerType, int, STANTARD_TIME, RANDOM_TIME, NONE)
  EBillboardType eBillBoardType = EBillboardType::NONE;
  EFlickerType eFlickerType = EFlickerType::NONE;
  float fCycleTime = 1;  // seconds that it is shown, and then not
  float fRandomCycleOffset = .5f;
  bool bUseAlpha = false;  // fades down to fTargetAlpha and back; otherwise it is there or not
  float fTargetAlpha = 0;
  Maybe<Renderer> objRenderer;  // none: its own

  void Started() override;
  void LateFrame() override;

 private:
  void Turn();
  void Flicker();
  glm::quat qOriginRot{1, 0, 0, 0};
  float fOriginAlpha = 1, fFlickerAddTime = 0, fRealCycleTime = 0;
  bool bFadeIn = false;
};

// Tells how many metres away it is.
struct TargetPosition : Component {
  Ref<WorldLabel> TargetDistanceText;
  void Frame() override;

 private:
  int shown = -1;
};

// What lies in it appears later than itself, each time.
struct DelayTimer : Component {
  float delayTime = 0;  // seconds
  void Enabled() override;
  void Frame() override;
  void Disabled() override { ShowAll(); }  // or they would not be there to wait the next time

 private:
  void ShowAll();
  std::vector<Ref<Object>> hidden;
  float waited = 0;
};

// Leaves that fall, except for those who have chosen 1. Options kept from before there was a choice all have 0.
struct Vegetation : Component {
  void Started() override;
};

// A flash: the light in it goes out, and is as bright as ever when it is shown again.
struct LightManage : Component {
  float fades = 5;  // of its intensity, in a second
  void Created() override;
  void Enabled() override;
  void Frame() override;

 private:
  Ref<Light> m_light;
  float m_intensity = 0;
  double shownAt = 0;
};

// Shows one picture after the other.
struct TextureAni2 : Component {
  std::vector<Asset<Picture>> Texturelist;
  float AniSpeed = 1;  // seconds of each
  void Frame() override;

 private:
  size_t iIndex = 0;
  float _followTime = 0;
};

// Draws something in another way from the start.
struct ChangeMateriel : Component {
  Asset<Material> Get;
  Maybe<Renderer> Target;  // none: all that is in it
  void Started() override;
};

// Draws something see-through before or after all other such things, however far it is: lightning over its rain.
struct RenderQueue_Changer : Component {
  int _renderQueue = 0;         // the others have 0
  Maybe<Renderer> _meshRender;  // none: its own
  void Started() override;
};
