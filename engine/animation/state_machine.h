#pragma once
#include "clip.h"

namespace engine {

// An animation state machine, which the game controls by its parameters. File format: docs/animations.md.
struct StateMachine {
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<StateMachine> Read(const File& file);

  struct Parameter {
    std::string name;
    float value = 0;  // initial value
    bool trigger = false;
  };
  // What a state plays: a clip, or a blend of several motions by a parameter.
  struct Motion {
    Asset<Clip> clip;
    std::vector<int> bones;  // of the clip, as indices into the `bones` of the state machine
    float length = 1;
    float speed = 1;    // negative = backwards
    int by = -1;        // index of the parameter that blends or picks the parts
    bool pick = false;  // plays the part with exactly that value, or the first one, instead of blending
    struct Part;
    std::vector<Part> parts;
  };
  struct Condition {
    int parameter;
    enum Test { Is, IsNot, Above, Below } test;
    float value;
  };
  struct Transition {
    int to = 0;
    std::vector<Condition> when;
    float after = 0;  // min progress of the state, in lengths
    float blend = 0;  // seconds
  };
  struct State {
    std::string name;
    Motion motion;
    int speedBy = -1;  // index of a parameter that multiplies the speed, or -1
    std::vector<Transition> transitions;
  };
  struct Layer {
    std::vector<State> states;
    std::vector<Transition> always;  // from any state
  };
  // An arm or a leg with inverse kinematics: clips place its tip relative to another bone, and its bones follow.
  struct Limb {
    int tip;                 // index of a bone, or of a point in the hand; then `end` is the hand
    std::string end;         // the last of the limb's three bones
    std::string in, facing;  // the bone that the tip is placed relative to, and the one whose axes apply
    glm::vec3 bend{0};       // where the elbow or knee points; z > 0 means a knee
  };

  std::string name;  // file name without folder and extension
  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  std::vector<std::string> bones;  // every bone that its clips move
  std::vector<Limb> limbs;

  int Find(std::string_view parameter) const;  // -1 if there is none
};
struct StateMachine::Motion::Part {
  float at;
  Motion motion;
};

}  // namespace engine
