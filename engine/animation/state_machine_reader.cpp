#include <algorithm>

#include "engine/assets/markup.h"
#include "state_machine.h"

namespace engine {
namespace {

struct MachineReader {
  StateMachine& machine;

  void Read(const Element& root) {
    if (root.name != "Machine") root.Fail("the root element of a state machine must be Machine");
    for (const Element& e : root.children)
      if (e.name == "Number") machine.parameters.push_back({std::string(e.Text("name")), e.Number("is")});
      else if (e.name == "Trigger") machine.parameters.push_back({std::string(e.Text("name")), 0, true});
      else if (e.name == "Layer") ReadLayer(e);
      else if (e.name == "Limb") ReadLimb(e);
      else if (e.name == "Limbs")
        std::for_each(e.children.begin(), e.children.end(), [&](auto& limb) { ReadLimb(limb); });
      else e.Fail("a machine may only contain Number, Trigger, Limb, Limbs and Layer");
    if (machine.layers.empty()) root.Fail("a machine needs a Layer");
  }

  int Parameter(const Element& e, std::string_view name) const {
    const int found = machine.Find(name);
    if (found < 0) e.Fail("the machine has no parameter \"" + std::string(name) + "\"");
    return found;
  }
  int BoneNumber(const std::string& name) {
    const auto i = std::find(machine.bones.begin(), machine.bones.end(), name);
    if (i != machine.bones.end()) return int(i - machine.bones.begin());
    machine.bones.push_back(name);
    return int(machine.bones.size()) - 1;
  }

  void ReadLimb(const Element& e) {
    const std::string end(e.Text("end")), in(e.Text("in"));
    machine.limbs.push_back({BoneNumber(std::string(e.Text("tip", end))), end, in, std::string(e.Text("facing", in)),
                             e.Triple("bend", {0, -1, 0})});
  }

  // Reads all states first, because transitions may lead to later ones.
  void ReadLayer(const Element& e) {
    StateMachine::Layer& layer = machine.layers.emplace_back();
    for (const Element& c : e.children)
      if (c.name == "State") {
        StateMachine::State& s = layer.states.emplace_back();
        s.name = c.Text("name");
        s.motion = ReadMotion(c);
        if (c.Has("speedBy")) s.speedBy = Parameter(c, c.Text("speedBy"));
      }
    if (layer.states.empty()) e.Fail("a layer needs a State");
    size_t state = 0;
    for (const Element& c : e.children)
      if (c.name == "State") {
        for (const Element& t : c.children)
          if (t.name == "To") layer.states[state].transitions.push_back(ReadTransition(t, layer));
        ++state;
      } else if (c.name == "Always") {
        layer.always.push_back(ReadTransition(c, layer));
      } else {
        c.Fail("a layer may only contain State and Always");
      }
  }

  // Either clip="..." or child elements: Mix blends them by a parameter, Pick selects one.
  StateMachine::Motion ReadMotion(const Element& e) {
    StateMachine::Motion m;
    m.speed = e.Number("speed", 1);
    m.length = std::max(.01f, e.Number("length", 1));
    if (e.Has("clip")) {
      m.clip = AssetCache::Load<Clip>(e.Text("clip"));
      if (!m.clip && ContentErrors::IsFirstReport(e.Text("clip")))
        e.Complain("there is no clip \"" + std::string(e.Text("clip")) + "\"");
    }
    if (m.clip) {
      if (!e.Has("length")) m.length = m.clip->Length();
      for (const std::string& bone : m.clip->Bones()) m.bones.push_back(BoneNumber(bone));
    }
    for (const Element& c : e.children)
      if (c.name == "Mix" || c.name == "Pick") {
        m.by = Parameter(c, c.Text("by"));
        m.pick = c.name == "Pick";
        for (const Element& part : c.children) {
          const StateMachine::Motion motion = ReadMotion(part);
          for (float at : part.Numbers("at")) m.parts.push_back({at, motion});
        }
        if (m.parts.empty()) c.Fail("it has no parts");
        if (!m.pick) std::stable_sort(m.parts.begin(), m.parts.end(), [](auto& a, auto& b) { return a.at < b.at; });
      }
    return m;
  }

  StateMachine::Transition ReadTransition(const Element& e, const StateMachine::Layer& layer) const {
    StateMachine::Transition t;
    const std::string_view to = e.Text("state");
    t.to = int(std::find_if(layer.states.begin(), layer.states.end(), [&](auto& s) { return s.name == to; }) -
               layer.states.begin());
    if (t.to == int(layer.states.size())) e.Fail("the layer has no state \"" + std::string(to) + "\"");
    t.after = e.Number("after");
    t.blend = std::max(0.f, e.Number("blend"));
    for (std::string_view when = e.Text("when"); !when.empty();)
      if (const std::string_view one = NextPart(when, " "); !one.empty()) t.when.push_back(ReadCondition(e, one));
    return t;
  }
  // "Move=9", "Move!=9", "Speed>0.1", "Speed<0.1", or a trigger's name.
  StateMachine::Condition ReadCondition(const Element& e, std::string_view text) const {
    const size_t mark = text.find_first_of("!=<>");
    StateMachine::Condition c{Parameter(e, text.substr(0, mark)), StateMachine::Condition::IsNot, 0};
    if (mark == text.npos) return c;
    c.test = text[mark] == '='   ? StateMachine::Condition::Is
             : text[mark] == '>' ? StateMachine::Condition::Above
             : text[mark] == '<' ? StateMachine::Condition::Below
                                 : c.test;
    const size_t value = std::min(text.find_first_not_of("!=<>", mark), text.size());
    if (!ReadNumbers(text.substr(value), &c.value, 1)) e.Complain(std::string(text) + " doesn't compare with a number");
    return c;
  }
};
}  // namespace

std::shared_ptr<StateMachine> StateMachine::Read(const File& file) {
  auto machine = std::make_shared<StateMachine>();
  machine->name = file.Stem();
  MachineReader{*machine}.Read(Markup::Read(file));
  return machine;
}
int StateMachine::Find(std::string_view parameter) const {
  for (size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].name == parameter) return int(i);
  return -1;
}
}  // namespace engine
