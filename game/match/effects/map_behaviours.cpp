#include "game/match/effects/map_behaviours.h"

#include "engine/render/scene/camera.h"
#include "game/common/data/game_optione.h"

COMPONENT(RotateObject, Component, rotateAngle, axis)
COMPONENT(Rotateobject, Component, speed)
COMPONENT(MapEffectManager, Component, fCheckDistance, fCheckTime)
COMPONENT(SimpleBillboard, Component, eBillBoardType, eFlickerType, fCycleTime, fRandomCycleOffset, bUseAlpha,
          fTargetAlpha, objRenderer)
COMPONENT(TargetPosition, Component, TargetDistanceText)
COMPONENT(DelayTimer, Component, delayTime)
COMPONENT(Vegetation, Component)
COMPONENT(LightManage, Component, fades)
COMPONENT(TextureAni2, Component, Texturelist, AniSpeed)
COMPONENT(ChangeMateriel, Component, Get, Target)
COMPONENT(RenderQueue_Changer, Component, _renderQueue, _meshRender)
COMPONENT(EffectOnOff, Component)
COMPONENT(ISO4217_Currency, Component)
COMPONENT(SkyBoxSetting, Component, skyBox)

void RotateObject::Frame() {
  if (axis == glm::vec3(0)) return;
  const float angle = glm::radians(rotateAngle * float(Time::frame));
  object().SetRotation(glm::angleAxis(angle, glm::normalize(axis)) * object().Rotation());
}
void Rotateobject::Frame() {
  object().SetLocalRotation(object().LocalRotation() * RotationFromAngles({0, speed * float(Time::frame), 0}));
}

void MapEffectManager::Frame() {
  fDecreaseTime -= float(Time::frame);
  const Ref<Camera> camera = Camera::Main();
  if (fDecreaseTime > 0 || !camera) return;
  fDecreaseTime = fCheckTime;
  const bool isNear = glm::distance(object().Position(), camera->object().Position()) <= fCheckDistance;
  object().Each<Renderer>([isNear](Renderer& r) { r.Enable(isNear); });
}

void SimpleBillboard::Started() {
  qOriginRot = object().Rotation();
  if (!objRenderer) objRenderer = object().Get<Renderer>().get();
  if (objRenderer) fOriginAlpha = objRenderer->colour.a;
}
void SimpleBillboard::LateFrame() {
  if (eBillBoardType != EBillboardType::NONE) Turn();
  if (eFlickerType != EFlickerType::NONE && objRenderer) Flicker();
}
void SimpleBillboard::Turn() {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  glm::vec3 direction = camera->object().Position() - object().Position();
  if (eBillBoardType == EBillboardType::X_AXIS) direction.x = 0;
  if (eBillBoardType == EBillboardType::Y_AXIS) direction.y = 0;
  if (direction == glm::vec3(0)) return;
  if (dynamic_cast<PictureRenderer*>(objRenderer.get())) direction = -direction;  // they are visible from their back
  object().SetForward(direction);
  if (eBillBoardType != EBillboardType::LOOKAT) object().SetRotation(object().Rotation() * qOriginRot);
}
void SimpleBillboard::Flicker() {
  if (fCycleTime <= 0) return;
  const bool isRandom = eFlickerType == EFlickerType::RANDOM_TIME;
  const float cycle = isRandom ? fRealCycleTime : fCycleTime;
  fFlickerAddTime += float(Time::frame);
  if (fFlickerAddTime >= cycle) {
    fFlickerAddTime = 0;
    if (isRandom) fRealCycleTime = Random::Between(fCycleTime - fRandomCycleOffset, fCycleTime + fRandomCycleOffset);
    if (bUseAlpha) bFadeIn = !bFadeIn;
    else objRenderer->Enable(!objRenderer->IsEnabled());
  }
  if (!bUseAlpha) return;
  const float progress = cycle > 0 ? fFlickerAddTime / cycle : 0;
  objRenderer->colour.a = glm::mix(fOriginAlpha, fTargetAlpha, bFadeIn ? 1 - progress : progress);
}

void TargetPosition::Frame() {
  constexpr int arrivalDistance = 2;  // metres; closer than this counts as arrived
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const int metres =
      std::max(0, int(glm::distance(object().Position(), camera->object().Position())) - arrivalDistance);
  if (std::exchange(shown, metres) != metres) TargetDistanceText->text = fmt::format("{}M", metres);
}

void DelayTimer::Enabled() {
  elapsed = 0;
  for (Object* child : object().Children())
    if (child->IsActive()) hidden.push_back(child);
  for (const Ref<Object>& child : hidden) Hide(child.get());
}
void DelayTimer::Frame() {
  elapsed += float(Time::frame);
  if (elapsed >= delayTime) ShowAll();
}
void DelayTimer::ShowAll() {
  for (const Ref<Object>& child : std::exchange(hidden, {})) Show(child.get());
}

void Vegetation::Started() { object().SetActive(Game_Optione::VegetationValue == 0); }

void LightManage::Created() {
  m_light = object().GetInDescendants<Light>();
  if (m_light) m_intensity = m_light->intensity;
}
void LightManage::Enabled() {
  shownAt = Time::now;
  if (m_light) m_light->intensity = m_intensity;
}
void LightManage::Frame() {
  if (m_light) m_light->intensity = std::max(0.f, m_intensity - fades * float(Time::now - shownAt));
}

void TextureAni2::Frame() {
  const Ref<PictureRenderer> renderer = object().Get<PictureRenderer>();
  if (!renderer || !renderer->IsEnabled() || Texturelist.empty()) return;
  _followTime += float(Time::frame);
  if (_followTime < AniSpeed) return;
  _followTime = std::fmod(_followTime, AniSpeed);  // keeps several of them in sync
  iIndex = (iIndex + 1) % Texturelist.size();
  renderer->picture = Texturelist[iIndex];
}

void ChangeMateriel::Started() {
  if (Target) Target->material = Get;
  else object().Each<Renderer>([this](Renderer& r) { r.material = Get; });
}

void RenderQueue_Changer::Started() {
  const Ref<Renderer> renderer = _meshRender ? Ref<Renderer>(_meshRender.get()) : object().Get<Renderer>();
  renderer->renderQueue = _renderQueue;
}
