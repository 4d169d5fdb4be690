#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/ordered_map.h"
#include "engine/core/text.h"
#include "engine/core/type.h"

using namespace engine;

struct Probe : Component {
  std::string log;
  bool counted = false;
  void Created() override { log += "c"; }
  void Enabled() override { log += "e"; }
  void Started() override { log += "s"; }
  void PhysicsStep() override { log += "p"; }
  void Frame() override { log += "f"; }
  void LateFrame() override { log += "l"; }
  void Disabled() override { log += "d"; }
  void Destroyed() override { log += "x"; }
};
COMPONENT(Probe, Component)
struct Broken : Component {
  Ref<Probe> none;
  void Frame() override { none->log = "x"; }
};
COMPONENT(Broken, Component)
struct Maker : Component {
  Ref<Probe> made;
  void Frame() override {
    if (!made) made = World::Make("made")->Add<Probe>();
  }
};
COMPONENT(Maker, Component)

static void Pass(double seconds) {
  for (double t = 0; t < seconds - 1e-9; t += 1. / 60) World::Frame(1. / 60);
}

TEST(Objects, HooksRunInOrder) {
  Object* o = World::Make("a");
  auto* p = o->Add<Probe>();
  o->SetActive(false);
  EXPECT_EQ(p->log, "ced");
  Pass(1. / 60);
  EXPECT_EQ(p->log, "ced") << "hidden objects get no hooks";
  o->SetActive(true);
  Pass(1. / 60);
  EXPECT_EQ(p->log, "cedespfl");
}

TEST(Objects, ObjectsMadeInAFrameAreStartedBeforeItIsDrawn) {
  auto* maker = World::Make("maker")->Add<Maker>();
  Pass(1. / 60);
  EXPECT_EQ(maker->made->log, "cesl");
}

TEST(Objects, AHiddenChildIsCreatedWhenFirstShown) {
  Object* o = World::Make("a");
  o->SetActive(false);
  Object* part = World::Make("part", o);
  auto* p = part->Add<Probe>();
  part->SetActive(false);
  o->SetActive(true);
  EXPECT_EQ(p->log, "");
  part->SetActive(true);
  EXPECT_EQ(p->log, "ce");
}

TEST(Objects, ReferencesExpireAtTheEndOfTheFrame) {
  Object* o = World::Make("a");
  Ref<Probe> r = o->Add<Probe>();
  Ref<Component> up = r;
  World::Destroy(o);
  EXPECT_TRUE(r) << "still there until the frame ends";
  Pass(1. / 60);
  EXPECT_FALSE(r);
  EXPECT_FALSE(up);
  EXPECT_THROW(r->log = "", NullReference);
}

TEST(Objects, AFaultOnlyEndsItsCallbackAndIsReportedOnce) {
  World::Make("b")->Add<Broken>();
  auto* p = World::Make("c")->Add<Probe>();
  Pass(0.1);
  EXPECT_EQ(Faults::All().size(), 1u);
  EXPECT_NE(Faults::All()[0].find("b.Broken Frame"), std::string::npos);
  EXPECT_GT(std::count(p->log.begin(), p->log.end(), 'f'), 3);
}

TEST(Objects, ScenesEndBeforeTheNextBeginsAndPersistentObjectsStay) {
  static std::string log;
  struct Said : Component {
    void Created() override { log += object().name + "+ "; }
    void Destroyed() override { log += object().name + "- "; }
  };
  Register<Said, Component>("Said");
  auto scene = [](std::string name) {
    return [name] {
      auto* o = new Object(name);
      o->Add<Said>();
      return o;
    };
  };
  World::ChangeScene(scene("a"));
  Pass(1. / 60);
  Object* kept = World::Make("kept");
  World::Persist(kept);
  Ref<Object> keptRef = kept, lost = World::Make("lost");
  World::ChangeScene(scene("b"));
  Pass(1. / 60);
  EXPECT_EQ(log, "a+ a- b+ ");
  EXPECT_TRUE(keptRef);
  EXPECT_FALSE(lost);
}

TEST(Objects, TransformsFollowTheParent) {
  Object* a = World::Make("a");
  Object* b = World::Make("b", a);
  a->SetLocalPosition({1, 2, 3});
  a->SetLocalAngles({0, 90, 0});
  b->SetLocalPosition({0, 0, 2});
  EXPECT_LT(glm::distance(b->Position(), glm::vec3(3, 2, 3)), 1e-5f)
      << "left-handed: turned right about y, forward is x";
  EXPECT_LT(glm::distance(b->Forward(), glm::vec3(1, 0, 0)), 1e-5f);
  for (glm::vec3 angles : {glm::vec3(10, 20, 30), glm::vec3(350, 300, 0), glm::vec3(0, 180, 45)}) {
    b->SetLocalAngles(angles);
    EXPECT_LT(glm::distance(b->LocalAngles(), angles), 1e-2f) << angles.x;
  }
  const glm::vec3 before = b->Position();
  b->SetParent(&World::Root(), Object::Keep::World);
  EXPECT_LT(glm::distance(b->Position(), before), 1e-5f);
}

TEST(Objects, RectanglesFollowTheirAnchors) {
  Object* screen = World::Make("screen");
  screen->SetRect({.size = {1920, 1080}});
  Object* corner = World::Make("corner", screen);
  corner->SetRect({.anchorMin = {1, 1}, .anchorMax = {1, 1}, .pivot = {1, 1}, .at = {-10, -20}, .size = {100, 50}});
  Object* filled = World::Make("filled", screen);
  filled->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {-20, 0}});
  EXPECT_EQ(corner->LocalPosition(), glm::vec3(950, 520, 0));
  EXPECT_EQ(filled->Size(), glm::vec2(1900, 1080));
  screen->SetSize({1000, 500});
  EXPECT_EQ(corner->LocalPosition(), glm::vec3(490, 230, 0));
  EXPECT_EQ(filled->Size(), glm::vec2(980, 500));
}

TEST(Objects, AnOrderedMapReusesTheLastFreedPlace) {
  OrderedMap<int, char> m;
  for (int i = 0; i < 4; ++i) m.Add(i, char('a' + i));
  m.Remove(1);
  m.Remove(2);
  m.Add(7, 'x');
  std::string order;
  for (auto& [key, value] : m) order += value;
  EXPECT_EQ(order, "axd");
  m[8] = 'y';
  order.clear();
  for (auto& [key, value] : m) order += value;
  EXPECT_EQ(order, "ayxd");
  EXPECT_EQ(std::count_if(m.begin(), m.end(), [](auto& one) { return one.second > 'd'; }), 2);
}

TEST(Objects, InvalidUtf8ReadsAsReplacementCharacters) {
  const std::pair<std::string, std::string> cases[] = {{"a\xC3\xA9", "a\xC3\xA9"},
                                                       {"a\xC3", "a\uFFFD"},
                                                       {"\xFFz", "\uFFFDz"},
                                                       {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},
                                                       {"\xF0\x9F\x98\x80", "\U0001F600"}};
  for (auto& [bytes, text] : cases) {
    std::string read;
    for (std::string_view rest = bytes; !rest.empty();) AppendCharacter(read, NextCharacter(rest));
    EXPECT_EQ(read, text);
  }
  EXPECT_EQ(Utf16Length("a\U0001F600\u0E01"), 4u);
  EXPECT_EQ(Utf16Prefix("a\U0001F600\u0E01", 2), "a");
}

TEST(Events, AThrowingListenerDoesNotStopTheOthers) {
  Object* o = World::Make("listener");
  Event<int> event;
  int heard = 0;
  for (int i = 0; i < 3; ++i)
    event.Add(o, [&, i](int n) {
      heard += n;
      if (i < 2) throw std::runtime_error(std::to_string(i));
    });
  EXPECT_THROW(event(5), std::runtime_error);
  EXPECT_EQ(heard, 15);
}

TEST(Events, ListenersMayChangeDuringACall) {
  Object *first = World::Make("first"), *second = World::Make("second");
  Event<> event;
  std::string heard;
  event.Add(first, [&] {
    heard += "a";
    event.Remove(second);
    event.Add(first, [&] { heard += "c"; });
  });
  event.Add(second, [&] { heard += "b"; });
  event();
  EXPECT_EQ(heard, "a") << "removed listeners aren't called, and new ones only from the next call on";
  event();
  EXPECT_EQ(heard, "aac");
}

// Activates its object and enables itself in Disabled(), as any component may do.
struct Clinging : Component {
  void Frame() override {}
  void Disabled() override {
    object().SetActive(true);
    Enable(true);
  }
};
COMPONENT(Clinging, Component)

TEST(Objects, DestroyedObjectsCannotBeReactivated) {
  World::Reset();
  Object* o = World::Make("a");
  World::Destroy(o->Add<Clinging>());
  World::Make("child", o)->Add<Clinging>();
  World::Make("b")->Add<Clinging>();
  World::Destroy(World::Find("b"));
  Pass(.1);
  World::Destroy(o);
  Pass(.1);  // would visit components that were destroyed
  EXPECT_FALSE(World::Find("child"));
  EXPECT_TRUE(Faults::All().empty());
}

TEST(Objects, AWatchedTreeStaysWatchedUnderANewParent) {
  World::Reset();
  Changes outer, inner;
  Object *a = World::Make("a"), *b = World::Make("b"), *canvas = World::Make("canvas", a),
         *child = World::Make("child", canvas);
  b->Watch(&outer);
  canvas->Watch(&inner);
  auto notices = [child](Changes& changes) {
    const uint32_t before = changes.count;
    child->SetLocalPosition(child->LocalPosition() + 1.f);
    return changes.count != before;
  };
  canvas->SetParent(b);
  EXPECT_TRUE(notices(inner));
  canvas->Watch(nullptr);  // from now on it is drawn with its parent
  EXPECT_FALSE(notices(inner));
  EXPECT_TRUE(notices(outer));
  World::Reset();
}
