/*
 * Sends finger events to small screens and checks which buttons and lists respond. Handlers in the
 * markup call a PointerLog, which appends a letter and a number for each event, so one string
 * shows both what happened and in which order. Reading the log empties it, so each check covers
 * only the events since the previous one. Positions are pixels from the top left, with the centre
 * of the screen at 960, 540, while the markup counts from the centre upwards.
 */
#include "ui_test.h"

using namespace engine;
using PointerPhase = PointerEvent::Phase;

struct PointerLog : Component {
  std::string log;
  void Down(int i) { log += "d" + std::to_string(i); }
  void Up(int i) { log += "u" + std::to_string(i); }
  void Click(int i) { log += "c" + std::to_string(i); }
  void Drag(glm::vec2 at) { log += "D" + std::to_string(int(at.x)); }
};
// The methods listed here are the ones that markup such as click="Click(1)" can call by name.
COMPONENT(PointerLog, Component, Down, Up, Click, Drag)

struct Pointing : UiTest {
  std::string Log() { return std::exchange(canvas->object().GetInDescendants<PointerLog>()->log, ""); }
};

TEST_F(Pointing, EachFingerHasItsOwnButton) {
  Make(R"xml(<PointerLog size="1920 1080">
    <Button at="-300 0" size="100 100" down="Down(1)" up="Up(1)" click="Click(1)"/>
    <Button at="300 0" size="100 100" down="Down(2)" up="Up(2)" click="Click(2)"/></PointerLog>)xml");
  Finger(1, PointerPhase::Down, {660, 540});
  Finger(2, PointerPhase::Down, {1260, 540});
  EXPECT_EQ(Log(), "d1d2");
  // Finger 1 moves onto the other finger's button, which must not confuse the two presses.
  Finger(1, PointerPhase::Move, {1260, 540});
  Finger(2, PointerPhase::Up, {1260, 540});
  EXPECT_EQ(Log(), "u2c2");
  Finger(1, PointerPhase::Up, {1260, 540});
  EXPECT_EQ(Log(), "u1") << "the pressed button gets the release, but no click";
}

TEST_F(Pointing, TheTopmostElementTakesThePress) {
  Make(R"xml(<PointerLog size="1920 1080"><Button size="200 200" click="Click(1)"/>
    <Image name="shade" size="9000 9000" colour="#00000000" shown="false"/><Label size="500 500" text="x"/></PointerLog>)xml");
  // The label is above the button and the shade is still hidden, so the press goes through to the
  // button.
  Press({960, 540});
  EXPECT_EQ(Log(), "c1") << "texts don't block presses";
  FindShown("Button").element->Get<Button>()->SetInteractable(false);
  Press({960, 540});
  EXPECT_EQ(Log(), "");
  FindShown("Button").element->Get<Button>()->SetInteractable(true);
  // Both taps arrive in one frame; the first one shows an image that blocks the second.
  FindShown("Button").element->Get<Button>()->click = [&](const EventArguments&) {
    canvas->object().Find("shade")->SetActive(true);
    canvas->object().GetInDescendants<PointerLog>()->Click(3);
  };
  // Devices::Finger is called directly, with no frame in between, so that both events wait for the
  // same Frames call.
  for (int finger : {1, 2}) Devices::Finger(finger, PointerPhase::Down, {960, 540});
  Frames();
  for (int finger : {1, 2}) Devices::Finger(finger, PointerPhase::Up, {960, 540});
  Frames(2);
  EXPECT_EQ(Log(), "c3");
}

TEST_F(Pointing, AScreenIgnoresPressesUntilItHasAppeared) {
  Make(R"xml(<PointerLog size="1920 1080"><with.FadeIn/><Button size="200 200" click="Click(1)"/>
    <InputField at="0 -300" size="200 100"/></PointerLog>)xml");
  FindShown("InputField").element->Get<InputField>()->Focus(true);
  Finger(1, PointerPhase::Down, {960, 540});
  // The press began while the screen was fading in, so its release must not click either, however
  // late it comes.
  Frames(15);
  Finger(1, PointerPhase::Up, {960, 540});
  EXPECT_EQ(Log(), "") << "the player meant what was there before";
  EXPECT_TRUE(InputField::Focused()) << "a phone's keyboard would close again";
  Press({960, 540});
  EXPECT_EQ(Log(), "c1");
}

TEST_F(Pointing, TouchesNextToAButtonPressIt) {
  Make(R"xml(<PointerLog size="1920 1080"><Image size="1920 1080"/><Button size="200 100" click="Click(1)"/>
    <Button at="0 130" size="200 100" click="Click(2)"/></PointerLog>)xml");
  // The first button covers 860 to 1060 across and 490 to 590 down, the second one 360 to 460
  // down. A touch 20 pixels outside still counts. Between the two, the nearer wins: 484 is 6 from
  // the first and 24 from the second, and 466 is the reverse. At 640 the distance is 50, which is
  // too far.
  const struct {
    glm::vec2 at;
    const char* log;
  } cases[] = {{{960, 610}, "c1"}, {{1080, 570}, "c1"}, {{960, 484}, "c1"}, {{960, 466}, "c2"}, {{960, 640}, ""}};
  for (auto& [at, log] : cases) {
    Press(at);
    EXPECT_EQ(Log(), log) << at.x << " " << at.y;
  }
}

TEST_F(Pointing, DraggingAListDoesNotClickItsRows) {
  Make(R"xml(<PointerLog size="1920 1080"><ScrollView size="400 400"><Column id="content" style="rows">
    <Button times="20" size="400 100" up="Up({i})" click="Click({i})"/></Column></ScrollView></PointerLog>)xml");
  Finger(1, PointerPhase::Down, {960, 540});
  Finger(1, PointerPhase::Move, {960, 500});
  Finger(1, PointerPhase::Move, {960, 340});
  // Once the list takes over the drag, the row is released without a click, so it doesn't stay
  // pressed.
  EXPECT_EQ(Log(), "u1");
  Finger(1, PointerPhase::Up, {960, 340});
  EXPECT_EQ(Log(), "");
  Ref<ScrollView> list = canvas->object().GetInDescendants<ScrollView>();
  EXPECT_LT(list->NormalizedPosition().y, .95f);
  // Gives the list time to come to rest; a press on a moving list would only stop it.
  Frames(300);
  list->SetNormalizedPosition({0, 0});
  // The view covers 340 to 740 down, so at the end of the list this point is in the last row,
  // number 19.
  Press({960, 700});
  EXPECT_EQ(Log(), "u19c19");
  Finger(1, PointerPhase::Down, {960, 700});
  // Moving 16 pixels is still a tap, while the longer drag above scrolled the list.
  Finger(1, PointerPhase::Move, {960, 716});
  Finger(1, PointerPhase::Up, {960, 716});
  EXPECT_EQ(Log(), "u19c19") << "a thumb rolls a little during a tap";
}

TEST_F(Pointing, ATapStopsAMovingListAndPressesNothing) {
  Make(R"xml(<PointerLog size="1920 1080"><ScrollView size="400 800"><Column id="content" style="rows">
    <Button times="99" size="400 100" click="Click({i})"/></Column></ScrollView></PointerLog>)xml");
  const Ref<ScrollView> list = canvas->object().GetInDescendants<ScrollView>();
  const auto position = [&] { return list->content->LocalPosition().y; };
  Finger(1, PointerPhase::Down, {960, 800});
  // Three quick steps of 100 pixels give the list enough speed to go on after the release.
  for (float y : {700.f, 600.f, 500.f}) Finger(1, PointerPhase::Move, {960, y});
  Finger(1, PointerPhase::Up, {960, 500});
  const float released = position();
  Frames(10);
  EXPECT_GT(position(), released + 100);
  Finger(1, PointerPhase::Down, {960, 500});
  // Taken right after the touch, so the later comparison shows that neither holding nor releasing
  // moves the list again.
  const float caught = position();
  Frames(10);
  Finger(1, PointerPhase::Up, {960, 500});
  Frames(10);
  EXPECT_EQ(position(), caught);
  EXPECT_EQ(Log(), "");
  Press({960, 500});
  EXPECT_NE(Log(), "") << "now that it stands still";
}

TEST_F(Pointing, AListFollowsOneFingerAtATime) {
  Make(R"xml(<ScrollView size="400 800" inertia="false"><Column id="content" style="rows">
    <Button times="40" size="400 100"/></Column></ScrollView>)xml");
  const Ref<ScrollView> list = canvas->object().GetInDescendants<ScrollView>();
  float last = 0;
  const auto moved = [&] {
    const float now = list->content->LocalPosition().y;
    // Gives the distance since the previous call and remembers the new position. Calls that ignore
    // the result just set the starting point for the next check.
    return std::round(now - std::exchange(last, now));
  };
  const auto drag = [&](int finger, float from, float to) {
    // Several steps on the way, the last one exactly at the target, resemble a real drag more than
    // one jump.
    for (float part : {.5f, .9f, 1.f}) Finger(finger, PointerPhase::Move, {960, glm::mix(from, to, part)});
  };
  Finger(1, PointerPhase::Down, {960, 800});
  drag(1, 800, 700);
  moved();
  Finger(2, PointerPhase::Down, {960, 400});
  drag(2, 400, 300);
  // Finger 1 still holds the list, so the second finger has no effect.
  EXPECT_EQ(moved(), 0);
  drag(1, 700, 650);
  EXPECT_EQ(moved(), 50);
  Finger(1, PointerPhase::Up, {960, 650});
  // This small step lets finger 2 take hold, and its own movement is left out of the next check.
  Finger(2, PointerPhase::Move, {960, 290});
  moved();
  drag(2, 290, 250);
  EXPECT_EQ(moved(), 40) << "the other finger takes over";

  // Closed while it is being scrolled, and opened again with fewer rows.
  drag(2, 250, -2000);
  list->object().SetActive(false);
  Finger(2, PointerPhase::Up, {960, 0});
  // Ten rows of 100 in a view of 800 leave only about 200 to scroll, far less than the drag above
  // covered. The old position is now beyond the end, and the list has to return by itself.
  for (size_t i = 10; i < 40; ++i) list->content->Child(i)->SetActive(false);
  list->object().SetActive(true);
  Frames(60);
  EXPECT_NEAR(list->NormalizedPosition().y, 0, .01f) << "the last rows are visible";
}

TEST_F(Pointing, TouchableMakesAnyElementClickable) {
  Make(
      R"xml(<PointerLog size="1920 1080"><Image size="200 200"><with.Touchable drag="Drag" click="Click(1)"/></Image></PointerLog>)xml");
  Finger(1, PointerPhase::Down, {960, 540});
  Finger(1, PointerPhase::Move, {1000, 540});
  Finger(1, PointerPhase::Up, {1000, 540});
  // Here a drag of 40 pixels doesn't prevent the click, since no list takes it over and the finger
  // is still on the image when it lifts.
  EXPECT_EQ(Log(), "D1000c1");
}

TEST_F(Pointing, AButtonHeldDownRepeats) {
  Make(R"xml(<PointerLog size="1920 1080"><Button size="200 200" hold="Down(1)" click="Click(1)"/></PointerLog>)xml");
  Finger(1, PointerPhase::Down, {960, 540});
  Frames(60);
  EXPECT_EQ(Log(), "d1") << "repeats only start after a delay";
  Frames(60);
  Finger(1, PointerPhase::Up, {960, 540});
  const std::string log = Log();
  // The first "d1" has been read already, so 12 letters mean at least six repeats in the second 60
  // frames.
  EXPECT_GE(log.size(), 12u);
  // A press that has repeated must not click as well when it ends.
  EXPECT_EQ(log.find('c'), log.npos);
}
