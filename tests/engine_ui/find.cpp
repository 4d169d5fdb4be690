/*
 * Checks how elements are looked up by path and how a failed lookup or a blocked press is
 * explained in words. An empty explanation means success, so the expected text covers both
 * outcomes.
 */
#include "ui_test.h"

using namespace engine;

struct Finding : UiTest {};

TEST_F(Finding, PathsLeadToVisibleElements) {
  Make(R"xml(<Panel size="1920 1080"><Panel name="RoomUI" size="1920 1080">
    <Panel name="row" times="3" at="0 300" step="0 -100" size="600 90"><Label name="name" text="bob{i}" at="-200 0"/><Button name="join" at="200 0" size="100 80"/></Panel>
    <Button name="start" at="0 -300" size="200 100" text="START"/><Button name="start" shown="false"/></Panel></Panel>)xml");
  // Hidden elements don't count: "start" is unique although a second, hidden button has that name.
  // Indices begin at 0, so three rows end at row[2], and the quoted form picks a row by its
  // label's text.
  const std::pair<const char*, const char*> cases[] = {
      {"start", ""},
      {"RoomUI/start", ""},
      {"Canvas/start", "there is no Canvas now"},
      {"join", "3 elements match join; choose one, as in join[0]"},
      {"row[1]/join", ""},
      {"row[\"bob2\"]/join", ""},
      {"row[3]/join", "there is no row[3] now"},
      {"row[x]", "\"row[x]\" is not a path"},
      {"", "no path"},
  };
  for (auto& [path, problem] : cases) EXPECT_EQ(FindShown(path).problem, problem) << path;
  EXPECT_EQ(FindShown("row[\"bob2\"]/join").element.get(), FindShown("row[2]/join").element.get());

  Object& join = *FindShown("row[1]/join").element;
  // Layout positions count upwards from the centre, pixels downwards from the top. Row 1 is 200
  // up, at pixel 340, and the button's centre is at 1160; minus half of 100 by 80, that gives
  // 1110, 300.
  EXPECT_EQ(PixelsOf(join).from, glm::ivec2(1110, 300));
  EXPECT_EQ(PathOf(join), "row[1]/join");
}

TEST_F(Finding, ExplainsWhyAnElementCannotBePressed) {
  Make(R"xml(<Panel size="1920 1080"><Button name="low" size="200 100"/><Label name="note" text="hi" at="0 300"/>
    <Button name="off" at="400 0" size="100 100" interactable="false"/><Button name="away" at="5000 0"/>
    <Image name="box" size="300 300" shown="false"/></Panel>)xml");
  EXPECT_EQ(WhyNotPressed(*FindShown("low").element), "");
  EXPECT_EQ(WhyNotPressed(*FindShown("note").element), "");
  EXPECT_EQ(WhyNotPressed(*FindShown("off").element), "is disabled");
  EXPECT_EQ(WhyNotPressed(*FindShown("away").element), "is outside");
  // The box comes later in the panel and is larger, so it covers the button once it is shown.
  canvas->object().Find("box")->SetActive(true);
  EXPECT_EQ(WhyNotPressed(*FindShown("low").element), "is covered by box");
}
