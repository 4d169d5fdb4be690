#pragma once
#include "bone.h"
#include "state_machine.h"

namespace engine {

// Runs an animation state machine on the bones below its object, between the Frame and the LateFrame hooks, so that
// late hooks can adjust the pose. The current state changes as soon as a transition starts, not when its blend ends.
class Animator : public Component {
 public:
  Asset<StateMachine> machine;  // may be replaced at any time
  std::string settings;         // initial parameters: "FireSpeed=2 WeaponType=1"
  float speed = 1;

  // Parameters that the machine doesn't have are ignored, because machines differ in what they use.
  void Set(std::string_view parameter, float value);
  void Fire(std::string_view trigger) { Set(trigger, 1); }
  void SetAll(std::string_view settings);
  float Get(std::string_view parameter);

  bool Has(std::string_view state, size_t layer = 0) const;
  const std::string& Current(size_t layer = 0);
  float Progress(size_t layer = 0);      // of the current state, as a multiple of its length; exceeds 1 after the end
  float NextProgress(size_t layer = 0);  // the same at the end of this frame, for hooks that run before the animation

  // Keeps a limb's tip, such as a hand, at a grip, for example on a weapon, unless a clip moves it elsewhere.
  void Hold(std::string_view tip, Ref<Object> grip);
  Ref<Object> Held(std::string_view tip) const;

  void Enabled() override;
  void Disabled() override;

 private:
  struct Layer {
    size_t state = 0;
    float progress = 0, blend = 0, blended = 0;  // progress in lengths, the others in seconds
    std::vector<BonePose> pose, previousPose;    // by bone; previousPose: at the start of the transition
  };
  struct Bone : PosedBone {
    using PosedBone::PosedBone;
    bool isTip = false;
  };
  struct Limb {
    Ref<Object> upper, lower, end, tip, in, facing;
  };
  static void StepAll();
  void Bind();
  void Step();
  void Advance(Layer& l, const StateMachine::Layer& definition);
  const StateMachine::Transition* FindTransition(const Layer& l, const StateMachine::Layer& definition) const;
  bool CanStart(const StateMachine::Transition& t, float progress) const;
  const StateMachine::Motion& PickPart(const StateMachine::Motion& m) const;
  template <class F>
  void EachPart(const StateMachine::Motion& m, F f) const;
  float LengthOf(const StateMachine::Motion& m) const;
  float ProgressInFrame(const StateMachine::State& state) const;
  void Sample(const StateMachine::Motion& m, float progress, float part, std::vector<BonePose>& to) const;
  void ApplyPose();
  void SolveLimb(const StateMachine::Limb& definition, const Limb& limb);

  Asset<StateMachine> bound;
  uint32_t timesHidden = 0;
  std::vector<float> parameters;
  std::vector<Layer> layers;
  std::vector<Bone> bones;  // those of the machine, then those of the limbs
  std::vector<Limb> limbs;
  std::vector<BonePose> pose;
  std::vector<std::pair<std::string, Ref<Object>>> grips;
};

// A grip on an object that a hand holds as long as the object is shown: <Object at="0 2 30"><with.Grip hand="L Grip"/>.
struct Grip : Component {
  std::string hand;
  void Enabled() override;
  void Disabled() override;

 private:
  Ref<Animator> holder;
};

}  // namespace engine
