#pragma once
#include "bone.h"
#include "machine.h"

namespace engine {

// Runs a state machine on the bones below its object, after the per-frame hooks and before the late ones: those may
// bend the pose further. A state counts as entered at once, also while its pose still blends in.
class Animator : public Component {
 public:
  Asset<Machine> machine;  // may be exchanged at any time
  std::string settings;    // parameters to begin with: "FireSpeed=2 WeaponType=1"
  float speed = 1;

  // A parameter that the machine lacks is no fault: machines differ in what they care for.
  void Set(std::string_view parameter, float value);
  void Fire(std::string_view trigger) { Set(trigger, 1); }
  void SetAll(std::string_view settings);
  float Get(std::string_view parameter);

  bool Has(std::string_view state, size_t layer = 0) const;
  const std::string& Current(size_t layer = 0);
  float Progress(size_t layer = 0);  // of the current state, in lengths: 1 at its first end, and on

  // A hand keeps to a place, say on a weapon, as long as no clip leads it elsewhere.
  void Hold(std::string_view tip, Ref<Object> grip);
  Ref<Object> Held(std::string_view tip) const;

  void Enabled() override;
  void Disabled() override;

 private:
  struct Layer {
    size_t state = 0;
    float progress = 0, blend = 0, blended = 0;  // seconds
    std::vector<BonePose> pose, before;          // by bone; before: when the state began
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
  void Advance(Layer& l, const Machine::Layer& of);
  const Machine::Transition* Due(const Layer& l, const Machine::Layer& of) const;
  bool Holds(const Machine::Transition& t, float progress) const;
  const Machine::Motion& Picked(const Machine::Motion& m) const;
  template <class F>
  void EachPart(const Machine::Motion& m, F f) const;
  float LengthOf(const Machine::Motion& m) const;
  void Sample(const Machine::Motion& m, float progress, float part, std::vector<BonePose>& to) const;
  void Show();
  void Lead(const Machine::Limb& of, const Limb& limb);

  Asset<Machine> bound;
  uint32_t timesHidden = 0;
  std::vector<float> parameters;
  std::vector<Layer> layers;
  std::vector<Bone> bones;  // those of the machine, then those of the limbs
  std::vector<Limb> limbs;
  std::vector<BonePose> pose;
  std::vector<std::pair<std::string, Ref<Object>>> held;
};

// A place on a thing that a hand holds, as long as the thing is there: <Object at="0 2 30"><with.Grip hand="L Grip"/>.
struct Grip : Component {
  std::string hand;
  void Enabled() override;
  void Disabled() override;

 private:
  Ref<Animator> holder;
};

}  // namespace engine
