#pragma once
#include "clip.h"

namespace engine {

// A state machine, docs/animations.md says how it is written. Its parameters are the wires by which the game pulls it.
struct Machine {
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Machine> Read(const File& file);

  struct Parameter {
    std::string name;
    float value = 0;  // at first
    bool trigger = false;
  };
  // What a state shows: a clip, or a mixture of others by a parameter.
  struct Motion {
    Asset<Clip> clip;
    std::vector<int> bones;  // of the clip's bones, their numbers in the machine
    float length = 1;
    float speed = 1;    // below 0: backwards
    int by = -1;        // the parameter that mixes the parts
    bool pick = false;  // takes the part with exactly its value, else the first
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
    float after = 0;  // not before so much of the state has passed, in lengths
    float blend = 0;  // seconds
  };
  struct State {
    std::string name;
    Motion motion;
    int speedBy = -1;  // a parameter that multiplies the speed
    std::vector<Transition> transitions;
  };
  struct Layer {
    std::vector<State> states;
    std::vector<Transition> always;  // from any state
  };
  // An arm or a leg whose end is led: clips place its tip as seen from another bone, and the two bones above follow.
  struct Limb {
    int tip;                 // a bone; or a point in the hand, then `end` is the hand
    std::string end;         // the last of its three bones
    std::string in, facing;  // the bone from which the tip is placed, and the one whose directions count for it
    glm::vec3 bend{0};       // where the elbow or knee points; a knee points forward
  };

  std::string name;  // of its file, without folder and ending
  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  std::vector<std::string> bones;  // all that its clips move
  std::vector<Limb> limbs;

  int Find(std::string_view parameter) const;  // -1: none
};
struct Machine::Motion::Part {
  float at;
  Motion motion;
};

}  // namespace engine
