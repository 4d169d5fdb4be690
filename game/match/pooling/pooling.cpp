#include "game/match/pooling/pooling.h"

#include <algorithm>

#include "engine/core/text.h"
#include "game/ground/scenes/util.h"
#include "game/match/pooling/pooling_manager.h"

COMPONENT(Pooling, Component, most, ready)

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
  use.End();
}
void Pooling::TakeOut() {
  static uint64_t count = 0;
  use.End();
  use = Life::Begin();
  taken = ++count;
  object().SetActive(true);
}

// ---- the pool

Ref<Object> Pool::Owner() {
  if (!m_owner) m_owner = World::Make(folder, &PoolingManager::Instance()->object());
  return m_owner;
}
static bool Fits(const Pooling& one, Object* parent, std::string_view name) {
  return one.object().Parent() == parent && SameIgnoringCase(one.object().name, name);
}
Pooling* Pool::Find(const Wish& wish) const {
  for (const Ref<Pooling>& one : m_list)
    if (one && !one->object().IsActive() && Fits(*one, wish.parent, wish.name)) return one;
  return nullptr;
}
Pooling* Pool::Oldest(const Wish& wish) const {
  Pooling* oldest = nullptr;
  int count = 0;
  for (const Ref<Pooling>& one : m_list)
    if (one && one->most > 0 && Fits(*one, wish.parent, wish.name)) {
      ++count;
      if (!oldest || one->taken < oldest->taken) oldest = one;
    }
  if (!oldest || count < oldest->most) return nullptr;
  oldest->object().SetActive(false);
  return oldest;
}
Pooling* Pool::Make(const Wish& wish) {
  const std::string path = std::string(folder) + "/" + std::string(wish.name);
  auto source = Template::Load(path);
  Object* made = source ? source->MakeDetached() : nullptr;
  Ref<Pooling> one = made ? made->Get<Pooling>() : nullptr;
  if (!one) {
    Log::Once(path + ": there is nothing of this name that could be handed out");
    World::Destroy(made);
    return nullptr;
  }
  made->SetActive(false);
  made->SetParent(wish.parent);
  m_list.push_back(one);
  return one;
}
// Sets the position before any hook of the object runs.
Pooling* Pool::Take(const Wish& wanted) {
  Wish wish = wanted;
  if (!wish.parent) wish.parent = Owner();
  Pooling* one = wish.search ? Find(wish) : nullptr;
  if (!one && wish.search) one = Oldest(wish);
  if (!one) one = Make(wish);
  if (!one) return nullptr;
  if (wish.position) {
    one->object().SetPosition(*wish.position);
    one->object().SetRotation({1, 0, 0, 0});
  }
  one->TakeOut();
  return one;
}
void Pool::Prepare(std::string_view name) {
  for (int made = 0, most = 1; made < most; ++made) {
    Pooling* one = Take({.name = name, .search = false});
    if (!one) return;
    one->object().SetActive(false);
    most = one->ready > 0 ? one->ready : one->most;
  }
}
void Pool::Clear() {
  for (const Ref<Pooling>& one : m_list)
    if (one) World::Destroy(&one->object());
  m_list.clear();
}
