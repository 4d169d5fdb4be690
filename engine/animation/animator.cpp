#include "animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/world.h"
#include "limb.h"

namespace engine {
namespace {
std::vector<Animator*> all;
const std::string noName;
constexpr float usedTrigger = 2;  // value of a trigger until the end of the frame: other layers may still react to it

// Blends `top` over `base` by the weight of `top`.
BonePose Overlay(BonePose base, BonePose top) {
  const float weight = std::exchange(top.weight, 1.f);
  if (weight <= 0) return base;
  if (base.weight <= 0) {
    top.weight = weight;
    return top;
  }
  const float totalWeight = std::max(std::exchange(base.weight, 1.f), weight);
  BonePose out = Mix(base, top, weight);
  out.weight = totalWeight;
  return out;
}
}  // namespace

void Animator::StepAll() {
  for (Animator* a : all) Faults::Guard(*a, "animation", [a] { a->Step(); });
}
void Animator::Enabled() {
  [[maybe_unused]] static const bool first = (World::OnPhase(Phase::Animate, StepAll), true);
  all.push_back(this);
  for (const Bone& b : bones) b.Reset();  // something else may have moved them in the meantime
  if (const uint32_t hidden = object().TimesHidden(); std::exchange(timesHidden, hidden) != hidden)
    for (Layer& l : layers) l = {};  // restarts after it was hidden, but keeps its parameters
}
void Animator::Disabled() { std::erase(all, this); }

// ---- parameters and states

void Animator::Set(std::string_view parameter, float value) {
  Bind();
  if (const int i = bound ? bound->Find(parameter) : -1; i >= 0) parameters[size_t(i)] = value;
}
void Animator::SetAll(std::string_view all) {
  while (!all.empty()) {
    std::string_view value = NextPart(all, " ");
    const std::string_view parameter = NextPart(value, "=");
    float number = 1;
    if (!value.empty()) ReadNumbers(value, &number, 1);
    Set(parameter, number);
  }
}
float Animator::Get(std::string_view parameter) {
  Bind();
  const int i = bound ? bound->Find(parameter) : -1;
  return i >= 0 ? parameters[size_t(i)] : 0;
}
bool Animator::Has(std::string_view state, size_t layer) const {
  if (!machine || layer >= machine->layers.size()) return false;
  const auto& states = machine->layers[layer].states;
  return std::any_of(states.begin(), states.end(), [&](auto& s) { return s.name == state; });
}
const std::string& Animator::Current(size_t layer) {
  Bind();
  return layer < layers.size() ? bound->layers[layer].states[layers[layer].state].name : noName;
}
float Animator::Progress(size_t layer) {
  Bind();
  return layer < layers.size() ? layers[layer].progress : 0;
}
float Animator::NextProgress(size_t layer) {
  const float progress = Progress(layer);
  return layer < layers.size() ? progress + ProgressInFrame(bound->layers[layer].states[layers[layer].state]) : 0;
}

void Animator::Hold(std::string_view tip, Ref<Object> grip) {
  auto i = std::find_if(grips.begin(), grips.end(), [&](auto& h) { return h.first == tip; });
  if (i == grips.end()) i = grips.insert(i, {std::string(tip), nullptr});
  i->second = grip;
}

Ref<Object> Animator::Held(std::string_view tip) const {
  for (auto& [name, grip] : grips)
    if (name == tip) return grip;
  return nullptr;
}

void Animator::Bind() {
  if (bound == machine) return;
  std::vector<float> values;
  if (machine)
    for (auto& p : machine->parameters) {
      const int known = bound && !p.trigger ? bound->Find(p.name) : -1;
      values.push_back(known < 0 ? p.value : parameters[size_t(known)]);
    }
  parameters = std::move(values);
  const bool first = !std::exchange(bound, machine);
  if (first) SetAll(settings);
  for (const Bone& b : bones) b.Reset();
  bones.clear();
  limbs.clear();
  layers.assign(bound ? bound->layers.size() : 0, {});
  if (!bound) return;
  for (const std::string& name : bound->bones) bones.emplace_back(FindBone(object(), name));
  for (const StateMachine::Limb& definition : bound->limbs) {
    Limb& l = limbs.emplace_back();
    bones[size_t(definition.tip)].isTip = true;
    l.tip = bones[size_t(definition.tip)].object;
    l.in = FindBone(object(), definition.in);
    l.facing = FindBone(object(), definition.facing);
    l.end = FindBone(object(), definition.end);
    l.lower = l.end ? l.end->Parent() : nullptr;
    l.upper = l.lower ? l.lower->Parent() : nullptr;
    for (Object* o : {l.upper.get(), l.lower.get(), l.end.get()}) bones.emplace_back(o);
  }
}

// ---- update

void Animator::Step() {
  Bind();
  if (!bound) return;
  for (size_t i = 0; i < layers.size(); ++i) Advance(layers[i], bound->layers[i]);
  for (size_t i = 0; i < parameters.size(); ++i)
    if (bound->parameters[i].trigger && parameters[i] > 1) parameters[i] = 0;
  ApplyPose();
}

float Animator::ProgressInFrame(const StateMachine::State& state) const {
  const float rate =
      std::abs(state.motion.speed) * (state.speedBy < 0 ? 1 : std::max(0.f, parameters[size_t(state.speedBy)]));
  return float(Time::frame) * speed * rate / LengthOf(state.motion);
}
void Animator::Advance(Layer& l, const StateMachine::Layer& definition) {
  l.progress += ProgressInFrame(definition.states[l.state]);
  constexpr float limit = 100;  // larger numbers are too coarse to add a frame to, so loops would freeze after days
  if (l.progress > limit) l.progress = limit / 2 + std::fmod(l.progress, 1.f);
  l.blended += float(Time::frame) * speed;
  if (const StateMachine::Transition* t = FindTransition(l, definition)) {
    for (auto& c : t->when)
      if (bound->parameters[size_t(c.parameter)].trigger) parameters[size_t(c.parameter)] = usedTrigger;
    l.previousPose = l.pose;
    l.blend = t->blend;
    l.blended = 0;
    l.progress = 0;
    l.state = size_t(t->to);
  }
  l.pose.assign(bound->bones.size(), {});
  Sample(definition.states[l.state].motion, l.progress, 1, l.pose);
  for (BonePose& j : l.pose) j.Normalise();
  if (l.blended >= l.blend || l.previousPose.size() != l.pose.size()) return;
  const float linear = l.blended / l.blend, smooth = linear * linear * (3 - 2 * linear);
  for (size_t i = 0; i < l.pose.size(); ++i) l.pose[i] = Mix(l.previousPose[i], l.pose[i], smooth);
}

const StateMachine::Transition* Animator::FindTransition(const Layer& l, const StateMachine::Layer& definition) const {
  for (auto* list : {&definition.always, &definition.states[l.state].transitions})
    for (auto& t : *list)
      if (CanStart(t, l.progress)) return &t;
  return nullptr;
}
bool Animator::CanStart(const StateMachine::Transition& t, float progress) const {
  if (progress < t.after) return false;
  return std::all_of(t.when.begin(), t.when.end(), [&](const StateMachine::Condition& c) {
    const float value = parameters[size_t(c.parameter)];
    switch (c.test) {
      case StateMachine::Condition::Is:
        return value == c.value;
      case StateMachine::Condition::IsNot:
        return value != c.value;
      case StateMachine::Condition::Above:
        return value > c.value;
      default:
        return value < c.value;
    }
  });
}

// ---- poses

const StateMachine::Motion& Animator::PickPart(const StateMachine::Motion& m) const {
  for (auto& p : m.parts)
    if (p.at == parameters[size_t(m.by)]) return p.motion;
  return m.parts[0].motion;
}
// Calls f with the one or two parts that make up the motion at the parameter's value, and their weights.
template <class F>
void Animator::EachPart(const StateMachine::Motion& m, F f) const {
  if (m.pick) return f(PickPart(m), 1.f);
  const float value = parameters[size_t(m.by)];
  size_t i = 0;
  while (i + 1 < m.parts.size() && m.parts[i + 1].at <= value) ++i;
  if (value <= m.parts[i].at || i + 1 == m.parts.size()) return f(m.parts[i].motion, 1.f);
  const float part = (value - m.parts[i].at) / (m.parts[i + 1].at - m.parts[i].at);
  f(m.parts[i].motion, 1 - part);
  f(m.parts[i + 1].motion, part);
}
float Animator::LengthOf(const StateMachine::Motion& m) const {
  if (m.parts.empty()) return m.length;
  float length = 0;
  EachPart(m, [&](const StateMachine::Motion& p, float share) { length += LengthOf(p) * share; });
  return length;
}
void Animator::Sample(const StateMachine::Motion& m, float progress, float part, std::vector<BonePose>& to) const {
  if (!m.parts.empty())
    EachPart(m, [&](const StateMachine::Motion& p, float share) { Sample(p, progress, part * share, to); });
  if (!m.clip) return;
  if (m.speed < 0) progress = m.clip->Loops() ? -progress : 1 - progress;
  for (size_t i = 0; i < m.bones.size(); ++i) to[size_t(m.bones[i])].Add(m.clip->Sample(i, progress), part);
}

void Animator::ApplyPose() {
  pose = layers[0].pose;
  for (size_t l = 1; l < layers.size(); ++l)
    for (size_t i = 0; i < pose.size(); ++i) pose[i] = Overlay(pose[i], layers[l].pose[i]);
  for (size_t i = 0; i < pose.size(); ++i)
    if (!bones[i].isTip) bones[i].Apply(pose[i]);
  for (size_t i = 0; i < limbs.size(); ++i)
    if (limbs[i].upper && limbs[i].tip && limbs[i].in && limbs[i].facing) SolveLimb(bound->limbs[i], limbs[i]);
}

void Animator::SolveLimb(const StateMachine::Limb& definition, const Limb& l) {
  const BonePose& tipPose = pose[size_t(definition.tip)];
  const Ref<Object> grip = Held(bound->bones[size_t(definition.tip)]);
  if (tipPose.weight <= 0 && !grip) return;
  const Object& from = grip ? *grip : *l.tip;
  glm::vec3 position = from.Position();
  glm::quat rotation = from.Rotation();
  const glm::quat facing = l.facing->Rotation();
  if (tipPose.weight > 0) {
    const glm::vec3 clipPosition = l.in->Position() + facing * (tipPose.offset * l.in->WorldScale());
    const glm::quat clipRotation = facing * tipPose.rotation;
    const bool isFullWeight = tipPose.weight >= 1;  // exact, because blending would leave rounding errors
    position = isFullWeight ? clipPosition : glm::mix(position, clipPosition, tipPose.weight);
    rotation = isFullWeight ? clipRotation : glm::slerp(rotation, clipRotation, tipPose.weight);
  }
  if (l.tip.get() != l.end.get()) {  // from the point in the hand back to the hand's own position
    rotation = rotation * glm::inverse(l.tip->LocalRotation());
    position -= rotation * (l.tip->LocalPosition() * l.end->WorldScale());
  }
  const glm::mat4 toParent = glm::inverse(l.upper->Parent()->Matrix());
  const glm::vec3 bend = glm::mat3(toParent) * (facing * definition.bend);
  const LimbPose p = SolveTwoBones(l.upper->LocalPosition(), glm::length(l.lower->LocalPosition()),
                                   glm::length(l.end->LocalPosition()), glm::vec3(toParent * glm::vec4(position, 1)),
                                   bend, definition.bend.z > 0);
  l.upper->SetLocalRotation(p.upper);
  l.lower->SetLocalRotation(glm::inverse(p.upper) * p.lower);
  l.end->SetRotation(rotation);
}

// ---- grips

void Grip::Enabled() {
  holder = object().GetInAncestors<Animator>();
  if (holder) holder->Hold(hand, &object());
}
void Grip::Disabled() {
  if (holder && holder->Held(hand) == &object()) holder->Hold(hand, nullptr);
}

COMPONENT(Animator, Component, machine, settings, speed)
COMPONENT(Grip, Component, hand)
}  // namespace engine
