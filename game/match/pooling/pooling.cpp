#include "game/match/pooling/pooling.h"

#include <algorithm>

#include "engine/core/text.h"
#include "game/common/scenes/util.h"
#include "game/match/pooling/pooling_manager.h"

COMPONENT(Pooling, Component, limit, preload)

void Pooling::Created() {
  m_awake = Util::IsIngame();
  if (m_awake) OnAwake();
}
bool Pooling::IsPlaying() const { return m_awake && Util::IsIngame(); }
void Pooling::Enabled() {
  if (PoolingManager::IsLoad || !IsPlaying()) return;
  m_onPlay = true;
  OnInit();
}
void Pooling::Started() {
  if (IsPlaying()) OnStart();
}
void Pooling::Frame() {
  if (!IsPlaying()) return;
  if (std::exchange(m_onPlay, false)) OnActive();
  OnUpdate();
}
void Pooling::Remove() {
  if (PoolingManager::IsLoad) return;
  if (IsPlaying()) OnRemove();
  if (!hidesItself) object().SetActive(false);
  usage.End();
}
void Pooling::TakeOut() {
  static uint64_t count = 0;
  usage.End();
  usage = Life::Begin();
  useNumber = ++count;
  object().SetActive(true);
}

// ---- the pool

Ref<Object> Pool::Owner() {
  if (!m_owner) m_owner = World::Make(folder, &PoolingManager::Instance()->object());
  return m_owner;
}
static bool Matches(const Pooling& one, Object* parent, std::string_view name) {
  return one.object().Parent() == parent && SameIgnoringCase(one.object().name, name);
}
Pooling* Pool::Find(const Request& request) const {
  for (const Ref<Pooling>& one : m_list)
    if (one && !one->object().IsActive() && Matches(*one, request.parent, request.name)) return one;
  return nullptr;
}
Pooling* Pool::Oldest(const Request& request) const {
  Pooling* oldest = nullptr;
  int count = 0;
  for (const Ref<Pooling>& one : m_list)
    if (one && one->limit > 0 && Matches(*one, request.parent, request.name)) {
      ++count;
      if (!oldest || one->useNumber < oldest->useNumber) oldest = one;
    }
  if (!oldest || count < oldest->limit) return nullptr;
  oldest->object().SetActive(false);
  return oldest;
}
Pooling* Pool::Make(const Request& request) {
  const std::string path = std::string(folder) + "/" + std::string(request.name);
  auto source = Template::Load(path);
  Object* instance = source ? source->MakeDetached() : nullptr;
  Ref<Pooling> one = instance ? instance->Get<Pooling>() : nullptr;
  if (!one) {
    Log::Once(path + ": no template with a Pooling component");
    World::Destroy(instance);
    return nullptr;
  }
  instance->SetActive(false);
  instance->SetParent(request.parent);
  m_list.push_back(one);
  return one;
}
// Sets the position before any hook of the object runs.
Pooling* Pool::Take(Request request) {
  if (!request.parent) request.parent = Owner();
  Pooling* one = request.search ? Find(request) : nullptr;
  if (!one && request.search) one = Oldest(request);
  if (!one) one = Make(request);
  if (!one) return nullptr;
  if (request.position) {
    one->object().SetPosition(*request.position);
    one->object().SetRotation({1, 0, 0, 0});
  }
  one->TakeOut();
  return one;
}
void Pool::Prepare(std::string_view name) {
  for (int count = 0, limit = 1; count < limit; ++count) {
    Pooling* one = Take({.name = name, .search = false});
    if (!one) return;
    one->object().SetActive(false);
    limit = one->preload > 0 ? one->preload : one->limit;
  }
}
void Pool::Clear() {
  for (const Ref<Pooling>& one : m_list)
    if (one) World::Destroy(&one->object());
  m_list.clear();
}
