#include "engine/input/typing.h"
#include "ui_test.h"

using namespace engine;
using PointerPhase = PointerEvent::Phase;

struct Choices : Component {
  std::string log;
  void Number(float n) { log += std::to_string(int(std::lround(n * 10))) + " "; }
  void Turned(bool on) { log += on ? "on " : "off "; }
  void Typed(std::string text) { log += text + "|"; }
  void Sent(std::string text) { log += text + "!"; }
};
COMPONENT(Choices, Component, Number, Turned, Typed, Sent)

struct Widgets : UiTest {
  std::string Log() { return std::exchange(canvas->object().GetInDescendants<Choices>()->log, ""); }
  template <class T>
  T& Find() {
    return *canvas->object().GetInDescendants<T>();
  }
};

TEST_F(Widgets, OneToggleOfAGroupIsOn) {
  Make(R"xml(<Choices size="1920 1080"><ToggleGroup size="900 100" flat="true">
    <Toggle name="a" at="-300 0" isOn="true" change="Turned"/><Toggle name="b" at="300 0" change="Turned"/></ToggleGroup></Choices>)xml");
  Press("b");
  EXPECT_EQ(Log(), "off on ");
  Press("b");
  EXPECT_EQ(Log(), "") << "one stays on";
  EXPECT_EQ(Find<ToggleGroup>().On()->object().name, "b");
  EXPECT_FALSE(FindShown("a").element->Get<Toggle>()->check->IsActive());
}

TEST_F(Widgets, ASliderFollowsTheFinger) {
  Make(R"xml(<Choices size="1920 1080"><Slider size="1000 64" change="Number"/></Choices>)xml");
  Finger(1, PointerPhase::Down, {960, 540});
  Finger(1, PointerPhase::Move, {1210, 900});
  Finger(1, PointerPhase::Move, {1900, 540});
  Finger(1, PointerPhase::Up, {1900, 540});
  EXPECT_EQ(Log(), "5 8 10 ");
  Find<Slider>().Set(NAN);
  EXPECT_EQ(Find<Slider>().value, 0);
  for (float value : {0.f, .1f, 1.f}) {
    Find<Slider>().Set(value);
    Press(PressPoint(*Find<Slider>().handle));
    EXPECT_NEAR(Find<Slider>().value, value, .002f) << "taking the handle doesn't move it";
  }
}

TEST_F(Widgets, ADropDownOpensInFrontAndClosesWithTheNextPress) {
  Make(
      R"xml(<Choices size="1920 1080"><Mask size="400 80" flat="true"><DropDown size="400 80" options="one; two; three" change="Number"/></Mask>
    <Button name="over" at="0 -250" size="400 400"/></Choices>)xml");
  Press("DropDown");
  ASSERT_TRUE(Find<DropDown>().IsOpen());
  Press("DropDownRow[\"three\"]");
  EXPECT_EQ(Log(), "20 ");
  EXPECT_EQ(Find<DropDown>().caption->text, "three");
  Press("DropDown");
  Press({100, 100});
  EXPECT_FALSE(Find<DropDown>().IsOpen());
  Find<DropDown>().SetQuietly(1);
  Find<DropDown>().SetOptions({"only"});
  EXPECT_EQ(Find<DropDown>().value, 0);
  EXPECT_EQ(Log(), "");
}

TEST_F(Widgets, AnInputFieldTakesTypedText) {
  Make(
      R"xml(<Choices size="1920 1080"><InputField size="400 72" limit="5" change="Typed" submit="Sent"/><Button name="other" at="0 300"/></Choices>)xml");
  auto key = [&](Key k) {
    Devices::Press(k, true);
    Devices::Press(k, false);
    Frames(2);
  };
  auto type = [&](const char* text) {
    Devices::Type(text);
    Frames(2);
  };
  type("lost");
  Press("InputField");
  type("ab😀");
  type("cd");  // there is room for one more UTF-16 unit
  EXPECT_EQ(Log(), "ab😀|ab😀c|");
  key(Key::Left);
  key(Key::Backspace);
  key(Key::Home);
  key(Key::Delete);
  EXPECT_EQ(Log(), "abc|bc|");
  key(Key::Enter);
  EXPECT_EQ(Log(), "bc!");
  EXPECT_FALSE(InputField::Focused());
  Press("InputField");
  type("x");
  EXPECT_EQ(Log(), "x|") << "the first letter replaces the old text";
  Press("other");
  EXPECT_FALSE(InputField::Focused());
}

TEST_F(Widgets, TextIsCutAndPasted) {
  Make(R"xml(<Choices size="1920 1080"><InputField size="400 72" change="Typed"/></Choices>)xml");
  Press("InputField");
  Devices::Type("ab");
  Frames(2);
  const auto press = [&](Key k) {
    for (bool down : {true, false}) Devices::Press(k, down);
    Frames(2);
  };
  Devices::Press(Key::Control, true);
  for (Key k : {Key::A, Key::X, Key::V, Key::V}) press(k);
  EXPECT_EQ(Log(), "ab||ab|abab|");
  Clipboard::SetText("");
  for (Key k : {Key::A, Key::V}) press(k);
  Devices::Press(Key::Control, false);
  EXPECT_EQ(InputField::Focused()->text, "abab") << "there is nothing to paste";
}

TEST_F(Widgets, TabGoesToTheNextField) {
  Make(
      R"xml(<Choices size="1920 1080"><InputField name="a"/><InputField name="b" at="0 200" change="Typed"/></Choices>)xml");
  Press("a");
  Devices::Press(Key::Tab, true);
  Devices::Type("x");  // within the same frame
  Frames(2);
  EXPECT_EQ(Log(), "x|");
}

TEST_F(Widgets, LayoutsArrangeAndMeasureTheirRows) {
  Make(
      R"xml(<Panel size="1920 1080"><Column name="column" size="400 0" fit="true" spacing="10" padding="5 5 5 5" stretch="true">
      <Panel name="a" size="9 50"/><Panel size="9 99" shown="false"/><Panel name="b" size="9 30"/></Column>
    <Grid name="grid" size="320 0" fit="true" cell="100 40" spacing="10 5"><Panel times="4"/></Grid>
    <Label name="text" text="one two three four five six" size="200 10" fontSize="30"><with.FitToContent/></Label></Panel>)xml");
  auto size = [&](const char* name) { return canvas->object().Find(name)->Size(); };
  EXPECT_EQ(size("column"), glm::vec2(400, 100));
  EXPECT_EQ(size("b"), glm::vec2(390, 30));
  EXPECT_EQ(canvas->object().Find("b")->LocalPosition().y, -30);
  EXPECT_EQ(size("grid"), glm::vec2(320, 85));
  EXPECT_EQ(size("text"), glm::vec2(200, 72));
}

TEST_F(Widgets, TextIsMeasuredAsItIsDrawnOnAStretchedScreen) {
  Make(R"xml(<Panel size="1920 1080">
    <Label name="paragraph" text="one two three four five six" size="200 10" fontSize="30"><with.FitToContent/></Label>
    <Label name="word" text="one two" size="9 40" fontSize="30"><with.FitToContent wide="true" high="false"/></Label></Panel>)xml");
  auto size = [&](const char* name) { return canvas->object().Find(name)->Size(); };
  const float width = size("word").x;
  canvas->object().Find("word")->Parent()->SetLocalScale({2, 1, 1});
  Frames();
  EXPECT_EQ(size("paragraph").y, 36) << "fits on one line now";
  EXPECT_NEAR(size("word").x, width / 2, 1);
}

// Also without drawing, as in tests and scripts.
TEST_F(Widgets, EveryWidgetOfTheThemeLoads) {
  ASSERT_TRUE(Template::Load("UI/Dev/WidgetsUI"));
  Template::Load("UI/Dev/WidgetsUI")->Make(&canvas->object());
  Frames();
  Ui::Draw();
  for (auto& error : ContentErrors::All()) ADD_FAILURE() << error;
}
