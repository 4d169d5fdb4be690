#include <numeric>

#include "game/common/data/language.h"
#include "game/common/ui/animated_widgets.h"
#include "game/common/ui/list_views.h"
#include "game/common/ui/option_widgets.h"
#include "game/common/ui/rows.h"
#include "game/start/legacy/widgets.h"
#include "tests/engine_ui/ui_test.h"

using namespace engine;
using PointerPhase = PointerEvent::Phase;

struct GameWidgets : UiTest {
  template <class T>
  T& Find() {
    return *canvas->object().GetInDescendants<T>();
  }
};

TEST_F(GameWidgets, ALongListReusesAFewCells) {
  Make(
      R"xml(<recycleScrollView size="400 400" SellSize="180 80" Spzcing="20 20" StartPosition="-100 -50" FixedColumnCount="2">
      <ScrollView id="UseScrollerView" anchor="fill" change="UpdateToDo"><Panel id="content" anchor="top" pivot="top" size="400 5000"/></ScrollView>
      <Template id="Item"><recycleCcrollItem size="180 80"/></Template>
    </recycleScrollView>)xml");
  auto& list = Find<recycleScrollView>();
  auto& view = *list.UseScrollerView;
  list.FirstSet(99);
  const size_t cells = view.content->Children().size();
  EXPECT_LE(cells, 12u);
  list.MoveFirstNum(0);
  list.MoveFirstNum(3);
  list.MoveFirstNum(5);
  list.ChangeEachAther(4, 98);

  std::vector<int> order(99);
  std::iota(order.begin(), order.end(), 0);
  std::rotate(order.begin(), order.begin() + 3, order.begin() + 4);
  std::rotate(order.begin() + 1, order.begin() + 5, order.begin() + 6);
  std::swap(order[4], order[98]);
  for (float at : {1.f, .98f, .5f, .55f, 0.f, .9f, 1.f}) {
    view.SetNormalizedPosition({0, at});
    Frames(2);
    int seen = 0;
    const float top = (1 - at) * 4600;
    for (int place = int(top / 100) * 2; place < 99 && float(place / 2) * 100 < top + 400; ++place)
      for (Object* cell : view.content->Children())
        if (cell->IsActive() && cell->AnchoredPosition() == glm::vec2(place % 2 ? 100 : -100, 2450 - place / 2 * 100)) {
          EXPECT_EQ(cell->Get<recycleCcrollItem>()->MyInfoNum, order[size_t(place)]) << at;
          ++seen;
        }
    EXPECT_GE(seen, at == 0 ? 7 : 8) << at;
  }
  EXPECT_EQ(view.content->Children().size(), cells);
}

struct NameList : Component {
  Ref<Object> in;
  Prototype<Label> row;
  Rows<Label> rows;
};
COMPONENT(NameList, Component, in, row)

TEST_F(GameWidgets, RowsMatchTheirEntries) {
  Make(
      R"xml(<NameList size="400 400"><Column id="in"/><Template id="row"><Label size="400 50"/></Template></NameList>)xml");
  auto& list = Find<NameList>();
  for (const std::vector<std::string>& names :
       std::vector<std::vector<std::string>>{{"a", "b", "c"}, {"d"}, {}, {"e", "f"}}) {
    list.rows.Fill(list.in, list.row, names, [](Label& row, const std::string& name) { row.SetText(name); });
    std::vector<std::string> shown;
    for (Object* row : list.in->Children())
      if (row->IsActive()) shown.push_back(row->Get<Label>()->text);
    EXPECT_EQ(shown, names);
    EXPECT_EQ(size_t(list.rows.end() - list.rows.begin()), names.size());
  }
  EXPECT_EQ(list.in->Children().size(), 3u) << "rows are reused";
}

TEST_F(GameWidgets, ScrollersSnapToTheirStops) {
  Make(R"xml(<Panel size="1000 400">
      <ScrollerTackTick interval="-500" MaxPositionCount="2"><Panel id="contents" size="1500 400"/></ScrollerTackTick>
      <ScrollMove count="3"><Panel id="content" size="1500 400"/></ScrollMove>
    </Panel>)xml");
  auto& stops = Find<ScrollerTackTick>();
  stops.contents->SetLocalPosition({-1100, 0, 0});
  std::string ended;
  stops.DoEnd = [&] { ended += "end "; };
  stops.DoEndInt = [&](int number) { ended += std::to_string(number); };
  stops.TouchUpEvent();
  Frames(6);
  EXPECT_EQ(ended, "end 0");
  EXPECT_EQ(stops.contents->LocalPosition().x, -1000);
  stops.AddPosition();
  EXPECT_EQ(stops.currentPosotionCount, 2) << "the last one";

  auto& pages = Find<ScrollMove>();
  for (auto [move, x] : {std::pair(&ScrollMove::Left, 0),
                         {&ScrollMove::Right, -500},
                         {&ScrollMove::Right, -1000},
                         {&ScrollMove::Right, -1000},
                         {&ScrollMove::Left, -500}}) {
    (pages.*move)();
    Frames(200);
    EXPECT_NEAR(pages.content->LocalPosition().x, x, .2);
  }
}

TEST_F(GameWidgets, ASliderMovesInSteps) {
  Make(
      R"xml(<OptionSliderBar size="900 100"><Slider id="slider" change="OnValueChang"/><Label id="sliderText"/></OptionSliderBar>)xml");
  auto& bar = Find<OptionSliderBar>();
  float reported = -1;
  bar.valueChangDo = [&](float value) { reported = value; };
  const struct {
    float from;
    int press;  // 0 = only set the value
    bool steps;
    float value;
    const char* text;
  } cases[] = {{.5f, 1, false, .6f, "60"},     {.97f, 1, false, 1, "100"},  {.03f, -1, false, 0, "0"},
               {.333f, 0, false, .333f, "33"}, {.333f, 0, true, .3f, "30"}, {.3f, 1, true, .4f, "40"}};
  for (auto& c : cases) {
    bar.UseSliderInterval = c.steps;
    bar.Setslider(c.from);
    if (c.press) bar.sliderButtonClick(c.press > 0);
    EXPECT_NEAR(reported, c.value, 1e-5) << c.from;
    EXPECT_EQ(bar.sliderText->text, c.text) << c.from;
  }
}

TEST_F(GameWidgets, DropDownsTakeTheirOptionsFromTheTextTable) {
  Make(R"xml(<Panel size="900 900">
      <DropdownEx options='{"index":1866,"extraValue":0}; {"index":1867,"args":["8"]}; {"index":1868,"extraValue":9}'/>
      <DropDown><with.DropdownOptionSetting languageNum="1867; 1868" addText="A; B"/></DropDown>
      <OptionDropDown Items="one; two; three"><DropDown id="drop" change="ChangeValueToDo"/></OptionDropDown>
    </Panel>)xml");
  auto& ex = Find<DropdownEx>();
  EXPECT_EQ(ex.options, (std::vector{GetText(1866), "8 " + GetText(1867), GetText(1868)}));
  ex.Select_byExtraValue(9, false);
  EXPECT_EQ(ex.value, 2);
  ex.Select_byExtraValue(5, false);
  EXPECT_EQ(ex.GetSelectedExtraValue(), 9) << "no option has a 5";
  EXPECT_FALSE(ex.GetExtraValue(1));
  EXPECT_EQ(Find<DropdownOptionSetting>().targetDropdown->options,
            (std::vector{"A " + GetText(1867), "B " + GetText(1868)}));

  int chosen = -1;
  Find<OptionDropDown>().GetValueTodo = [&](int which) { chosen = which; };
  Press("drop");
  Press("DropDownRow[\"two\"]");
  EXPECT_EQ(chosen, 1);
}

TEST_F(GameWidgets, TogglesResetToTheirTemplate) {
  Make(R"xml(<ToggleGroupEx size="900 100">
      <ToggleEx name="a" style="tab" at="-200 0" isOn="true"><Panel id="go_On"/></ToggleEx>
      <ToggleEx name="b" style="tab" at="200 0"><Panel id="go_On"/><Panel id="go_Off"/></ToggleEx>
    </ToggleGroupEx>)xml");
  auto& group = Find<ToggleGroupEx>();
  Ref<ToggleEx> b = dynamic_cast<ToggleEx*>(group.GetToggle("b").get());
  Press("b");
  EXPECT_TRUE(b->go_On[0]->IsActive());
  EXPECT_FALSE(b->go_Off[0]->IsActive());
  int changes = 0;
  b->change = [&](const EventArguments&) { ++changes; };
  group.InitAllToggles();
  EXPECT_TRUE(group.GetToggle(0)->isOn);
  EXPECT_FALSE(b->isOn || b->go_On[0]->IsActive());
  EXPECT_EQ(changes, 0);
}

TEST_F(GameWidgets, APressedButtonGrowsForAMoment) {
  Make(R"xml(<Panel size="1920 1080"><Button name="a"/><Button name="b" at="0 200" interactable="false"/></Panel>)xml");
  auto largestScale = [&](const char* name) {
    Ref<Object> button = FindShown(name).element;
    button->Get<Button>()->click = [](const EventArguments&) {};
    Press(name);
    float size = 1;
    for (int i = 0; i < 30; ++i) size = std::max(size, button->LocalScale().x), Frames();
    EXPECT_EQ(button->LocalScale().x, 1);
    return size;
  };
  EXPECT_FLOAT_EQ(largestScale("a"), 1.2f);
  EXPECT_EQ(largestScale("b"), 1);
}

TEST_F(GameWidgets, PagesChangeBySwiping) {
  Make(R"xml(<MapOnDrag size="1920 1080"><with.Image/>
      <Panel id="MapContent"><Panel/><Panel shown="false"/></Panel>
      <ToggleGroup id="ToggleContent" flat="true" at="0 -400"><Toggle isOn="true" change="OnClickToggle"/><Toggle at="400 0" change="OnClickToggle"/></ToggleGroup>
    </MapOnDrag>)xml");
  auto& pages = Find<MapOnDrag>();
  for (auto [by, page] : {std::pair(-299, 0), {-300, 1}, {-900, 1}, {299, 1}, {300, 0}, {900, 0}}) {
    const float begin = 960 + (by > 0 ? 20 : -20), end = begin + float(by);  // dragging starts after 20 pixels
    Finger(1, PointerPhase::Down, {960, 300});
    for (float x : {begin, end}) Finger(1, PointerPhase::Move, {x, 300});
    Finger(1, PointerPhase::Up, {end, 300});
    EXPECT_EQ(pages.PlaceNumber, page) << by;
    EXPECT_TRUE(pages.MapContent->Child(size_t(page))->IsActive());
    EXPECT_TRUE(pages.ToggleContent->Child(size_t(page))->Get<Toggle>()->isOn);
  }
}

TEST_F(GameWidgets, OnlyTheAreaInsideTheOutlineCanBeTouched) {
  Make(R"xml(<Panel size="1920 1080"><Button name="below" size="800 800"/>
      <Button name="diamond" size="800 800"><with.RaycastMask outline="0 400; 400 0; 0 -400; -400 0"/></Button></Panel>)xml");
  std::string pressed;
  for (const char* name : {"below", "diamond"})
    FindShown(name).element->Get<Button>()->click = [&, name](const EventArguments&) { pressed = name; };
  Press({960, 540});
  EXPECT_EQ(pressed, "diamond");
  Press({960 + 300, 540 + 300});
  EXPECT_EQ(pressed, "below");
}

TEST_F(GameWidgets, AnimatedWidgetsMoveFadeAndResize) {
  Make(R"xml(<Panel size="1920 1080">
      <Panel name="bounce" size="100 100"><with.BounceAnim _size="0.4" _upSizeTime="0.5"/></Panel>
      <Image name="fade"><with.UIImage IsAlpha="true" AlphaSpeed="4" IsColor="true" ColorSpeed="4" Goal="#ff0000"/></Image>
      <Label name="run" text="run" at="900 0"><with.MoveText speed="10" limited_x="-900" rightStart_x="900"/></Label>
      <Panel name="box" size="200 50"><with.changeTextBox rivision="40" conservationY="true" MInSizeX="true" isAuto="true"/>
        <Label id="my_Text" text="short" fontSize="30"><with.upperText/></Label></Panel>
    </Panel>)xml");
  auto at = [&](const char* name) -> Object& { return *canvas->object().Find(name); };
  float largest = 0, furthest = 0, faintest = 1, reddest = 1;
  for (int i = 0; i < 240; ++i) {
    Frames();
    largest = std::max(largest, at("bounce").LocalScale().x);
    furthest = std::min(furthest, at("run").AnchoredPosition().x);
    faintest = std::min(faintest, at("fade").Get<Image>()->colour.a);
    reddest = std::min(reddest, at("fade").Get<Image>()->colour.g);
  }
  EXPECT_NEAR(largest, 1.2f, .01f);
  EXPECT_NEAR(furthest, -900, 10);
  EXPECT_EQ(faintest, 0);
  EXPECT_EQ(reddest, 0);
  EXPECT_EQ(at("box").Size(), glm::vec2(240, 50));
  Ref<Label> label = at("box").GetInDescendants<Label>();
  label->SetText("much longer than the box was");
  Frames(2);
  EXPECT_EQ(label->text, "MUCH LONGER THAN THE BOX WAS");
  EXPECT_EQ(at("box").Size().x, label->PreferredSize().x + 40);
}
