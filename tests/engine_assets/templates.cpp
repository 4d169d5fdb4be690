/*
 * Builds objects from small markup files and checks the results, from links between fields and
 * elements to error messages, styles, parts, packs and the dropping of unused assets. A test
 * writes its files with Write, which also reopens the content folder, then loads a template and
 * makes objects from it. Problems collect in the shared ContentErrors list, so tests that provoke
 * some clear it. The components declared first have just the fields and functions that the markup
 * of the tests refers to.
 */
#include <gtest/gtest.h>
#include <zip.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/template.h"

using namespace engine;
namespace fs = std::filesystem;

struct Label : Component {
  std::string text;
  float fontSize = 30;
};
// Attributes can set only what is listed here or comes from a companion; a Label with a "colour"
// is therefore an error.
COMPONENT(Label, Component, text, fontSize)
struct TextLanguage : Component {
  int value = 0;
};
COMPONENT(TextLanguage, Component, value)
struct Button : Component, Events {
  bool interactable = true;
  Action click;
  Action* EventNamed(std::string_view n) override { return n == "click" ? &click : nullptr; }
};
COMPONENT(Button, Component, interactable)
struct Picture : Component {
  Colour colour;
};
COMPONENT(Picture, Component, colour)

struct SeatRow : Component {
  Ref<Label> nickname;
  // This may stay empty without an error, whereas a SeatRow without a nickname is reported.
  OptionalRef<Object> mark;
  int profiles = 0;
  void OnClick_Profile() { ++profiles; }
};
COMPONENT(SeatRow, Component, nickname, mark, OnClick_Profile)
struct Slot {
  std::vector<Ref<Picture>> images;
  std::vector<Ref<Label>> names;
};
RECORD(Slot, images, names)
struct RoomScreen : Component {
  // Elements that repeat an id fill a list or an array in their order in the markup. The slots
  // below nest this: each of the two records collects its own images and names.
  std::vector<Ref<Object>> slotList;
  std::array<Ref<Button>, 2> startButtons;
  Prototype<SeatRow> row;
  Slot slots[2];
  std::vector<int> order;
  std::string log;
  void ChangeSlot(int i) { log += "c" + std::to_string(i); }
  void Ready(bool on) { log += on ? "r" : "n"; }
};
COMPONENT(RoomScreen, Component, slotList, startButtons, row, slots, order, ChangeSlot, Ready)

struct Templates : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("templates-" + std::to_string(getpid()));
  void SetUp() override {
    Template::Shorthand("say", "TextLanguage", "value");
    // A Button thus brings a Picture along on its object, which is why the markup can give a
    // Button a colour although it has no such field.
    Template::AddCompanion("Button", "Picture");
  }
  void TearDown() override {
    fs::remove_all(folder);
    // The objects go first because they hold assets; only then can the cache let go of them. The
    // next test may use the same names, such as "A", for other text.
    World::Reset();
    AssetCache::DropUnused();
  }
  void Write(const std::string& name, const std::string& text) {
    fs::create_directories((folder / name).parent_path());
    std::ofstream(folder / name) << text;
    Content::Open(folder);
  }
  static std::string Errors() {
    std::string all;
    for (auto& e : ContentErrors::All()) all += e + "\n";
    return all;
  }
};

TEST_F(Templates, BuildScreensWithLinksRowsAndFunctions) {
  // The expression in braces is worked out for each repeat with i counting from 0, so the three
  // seats call ChangeSlot with 8, 9 and 10. The {title} comes from the element that uses the part.
  Write("parts/seat.xml",
        R"xml(<Button id="slotList" size="460 72" click="ChangeSlot({i+8})"><Label text="{title}"/></Button>)xml");
  Write("parts/window.xml",
        R"xml(<Panel size="100 100"><Label text="head"/><Panel name="Inside"><Content/></Panel></Panel>)xml");
  Write("UI/Room.xml", R"xml(<RoomScreen size="1920 1080" order="3 ; 1">
  <Use template="parts/seat" times="3" at="-700 290" step="0 -78" title="seat {i}"/>
  <Template id="row"><SeatRow size="460 72"><Label id="nickname"/><Button text="i" text.fontSize="12" click="OnClick_Profile"/></SeatRow></Template>
  <Use template="parts/window" at="5 5">
    <Button id="startButtons" say="15" click="Ready(true); ChangeSlot(1)" colour="#ff8000"/>
    <Button id="startButtons" click="Ready(false)"/>
  </Use>
  <Panel id="slots" times="2"><Picture id="images" times="3"/><Label id="names"/></Panel>
</RoomScreen>)xml");
  // The file is UI/Room.xml, so names are found whatever their case, while the object made is
  // still called "Room".
  auto screen = Template::Load("ui/room");
  ASSERT_TRUE(screen);
  Ref<RoomScreen> room = screen->Make<RoomScreen>();
  EXPECT_EQ(Errors(), "");
  EXPECT_EQ(room->object().name, "Room");
  EXPECT_EQ(room->order, (std::vector<int>{3, 1}));
  ASSERT_EQ(room->slotList.size(), 3u);
  // The step is added once per repeat: 290 + 2 * -78 = 134 for the third seat.
  EXPECT_EQ(room->slotList[2]->LocalPosition(), glm::vec3(-700, 134, 0));
  EXPECT_EQ(room->slotList[1]->GetInDescendants<Label>()->text, "seat 1");
  EXPECT_EQ(room->slots[1].images.size(), 3u);
  EXPECT_TRUE(room->slots[1].names[0]);
  // What is written inside a Use goes to the place of Content in the part, here the inner panel.
  EXPECT_EQ(room->startButtons[0]->object().Parent()->name, "Inside");
  EXPECT_EQ(room->startButtons[0]->object().GetInDescendants<TextLanguage>()->value, 15);
  EXPECT_EQ(room->startButtons[0]->object().Get<Picture>()->colour.g, 128 / 255.f);

  room->slotList[2]->Get<Button>()->click({});
  room->startButtons[0]->click({});
  // The third seat adds "c10"; the button then runs both of its calls in their order, adding "r"
  // and "c1".
  EXPECT_EQ(room->log, "c10rc1");

  screen.reset();
  AssetCache::DropUnused();  // as a new scene does; the screen must still be able to make rows
  Ref<SeatRow> row = room->row.Make(room->slotList[0]);
  row->object().GetInDescendants<Button>()->click({});
  EXPECT_EQ(row->profiles, 1);
  // The button's text became a Label of its own, and text.fontSize set a field of that label.
  EXPECT_EQ(row->object().GetInDescendants<Button>()->object().GetInDescendants<Label>()->fontSize, 12);
}

TEST_F(Templates, ReportErrorsWithFileAndLine) {
  Write("parts/self.xml", "<Panel><Use template=\"parts/self\"/></Panel>");
  // Each pair is a markup and a piece of the message it must cause. Line breaks in the markup
  // check the counting of lines, and the \n at the end of the last message checks that nothing
  // follows it.
  const std::pair<const char*, const char*> cases[] = {
      {"<Panel>\n<Buton/></Panel>", "content/A.xml:2: there is no component \"Buton\""},
      {"<SeatRow/>", "content/A.xml:1: SeatRow has no nickname"},
      {"<SeatRow>\n\n<Button id=\"nickname\"/></SeatRow>", "content/A.xml:3: nickname takes another kind"},
      {"<Label colour=\"#fff\"/>", "Label has no \"colour\""},
      {"<Picture colour=\"reddish\"/>", "colour=\"reddish\" cannot be read"},
      {"<Button click=\"Nothing\"/>", "a function \"Nothing\""},
      {"<SeatRow><Label id=\"nickname[0]\"/></SeatRow>", "nickname is not a list"},
      {"<SeatRow><Label id=\"nickname\"/><Button click=\"OnClick_Profile(1)\"/></SeatRow>",
       "OnClick_Profile takes 0 values"},
      {"<Label id=\"lost\"/>", "field \"lost\""},
      {"<Label text=\"a\" text=\"b\"/>", "text is set twice"},
      {"<Panel step=\"1\"/>", "Panel has no \"step\""},
      {"<Label/><Label/>", "a second root"},
      {"<Label>", "content/A.xml:1:"},
      {"<Use template=\"../../etc/hosts\"/>", "there is no part"},
      {"<Panel>\n<Use template=\"parts/self\"/></Panel>", "does a part use itself?"},
      {"<Panel at=\"1 x\"/>", "content/A.xml:1: at=\"1 x\" is not one to three numbers\n"},
  };
  for (auto& [text, error] : cases) {
    ContentErrors::Clear();
    Write("A.xml", text);
    try {
      // Some mistakes are thrown as BadContent and others are added to ContentErrors directly. The
      // catch puts both kinds into one list, so a single check below covers them.
      Template::Read(*Content::Read("A", {".xml"}))->Make();
    } catch (const BadContent& e) {
      ContentErrors::Add("content/A.xml", e.line, e.what());
    }
    EXPECT_NE(Errors().find(error), std::string::npos) << text << "\n" << Errors();
  }
}

TEST_F(Templates, ABrokenPartIsSkippedAndReportedOnce) {
  Write("parts/bad.xml", "<Panel>\n<Label");
  Write("A.xml", "<Panel><Use template=\"parts/bad\" times=\"3\"/><Label text=\"stays\"/></Panel>");
  ContentErrors::Clear();
  Object* o = Template::Load("A")->Make();
  // All three uses of the broken part are left out, and only the label beside them remains.
  EXPECT_EQ(o->Children().size(), 1u);
  ASSERT_EQ(ContentErrors::All().size(), 1u) << Errors();
  // The message names the part and the line where its text breaks off, not the file that uses it.
  EXPECT_TRUE(Errors().starts_with("content/parts/bad.xml:2: ")) << Errors();
  ContentErrors::Clear();
}

TEST_F(Templates, StylesProvideDefaults) {
  // A style named after a component applies without being asked for. "title" is based on "big",
  // which comes after it, so the order of styles does not matter. The label made from a button's
  // text takes "caption", hence 33 and not 24.
  Write("theme.xml", R"xml(<Theme>
  <Colour name="amber" is="#ffb020"/>
  <Style name="Label" fontSize="24"/>
  <Style name="title" base="big" text="T"/><Style name="big" fontSize="60"/><Style name="caption" fontSize="33"/>
</Theme>)xml");
  Write("A.xml", R"xml(<Panel size="1 1"><Label/><Label style="title"/><Button text="x" colour="amber"/></Panel>)xml");
  Markup::LoadTheme("theme");
  Object* o = Template::Load("A")->Make();
  EXPECT_EQ(o->Child(0)->Get<Label>()->fontSize, 24);
  EXPECT_EQ(o->Child(1)->Get<Label>()->fontSize, 60);
  EXPECT_EQ(o->Child(1)->Get<Label>()->text, "T");
  EXPECT_EQ(o->Child(2)->GetInDescendants<Label>()->fontSize, 33);
  EXPECT_EQ(Errors(), "");
}

TEST_F(Templates, RepeatedContentCountsTowardsTheElementLimit) {
  Write("parts/many.xml", R"xml(<Panel><Content times="1000"/></Panel>)xml");
  // Nesting the part in itself asks for 1000 * 1000 labels with two lines of markup, so the limit
  // has to count the elements after repeating, not those written down.
  Write("A.xml", R"xml(<Use template="parts/many"><Use template="parts/many"><Label/></Use></Use>)xml");
  EXPECT_FALSE(Template::Load("A"));
  EXPECT_NE(Errors().find("too many elements"), std::string::npos) << Errors();
  ContentErrors::Clear();
}

TEST_F(Templates, PartsHaveParametersWithDefaults) {
  // A value after "=" is used when the part's user gives none: the first use shows "Room" once,
  // the second shows "Duel" twice.
  Write("parts/row.xml", R"xml(<Panel><Label text="{title=Room}" times="{titles=1}"/></Panel>)xml");
  Write("A.xml",
        R"xml(<Panel><Use template="parts/row"/><Use template="parts/row" title="Duel" titles="2"/></Panel>)xml");
  Object* o = Template::Load("A")->Make();
  ASSERT_EQ(o->Child(0)->Children().size(), 1u);
  EXPECT_EQ(o->Child(0)->GetInDescendants<Label>()->text, "Room");
  ASSERT_EQ(o->Child(1)->Children().size(), 2u);
  EXPECT_EQ(o->Child(1)->GetInDescendants<Label>()->text, "Duel");
  EXPECT_EQ(Errors(), "");
}

TEST_F(Templates, APackReplacesItsFolder) {
  Write("UI/A.xml", "<Label text=\"built in\"/>");
  Write("UI/B.xml", "<Label text=\"built in\"/>");
  const std::string text = "<Label text=\"packed\"/>";
  const auto pack = [&](const char* name, const char* path) {
    const std::string file = folder / name;
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE, nullptr);
    // The zip source keeps a pointer to the text instead of a copy, and the final 0 leaves freeing
    // to us. The text must therefore live until zip_close, which writes the file.
    zip_file_add(zip, path, zip_source_buffer(zip, text.data(), text.size(), 0), 0);
    zip_close(zip);
    return AssetPack::Open(file);
  };
  // A file that is not an archive gives no pack.
  EXPECT_FALSE(AssetPack::Open(folder / "UI/A.xml"));
  Content::Add(pack("ui.pack", "assets/loads/ui/a.xml"));
  EXPECT_EQ(Template::Load("UI/A")->Make<Label>()->text, "packed");
  EXPECT_EQ(Template::Load("UI/A")->Name(), "A") << "code finds the copies by this name";
  // B.xml still lies in the folder on disk, but is no longer looked for there.
  EXPECT_FALSE(Template::Load("UI/B")) << "the pack replaces the whole folder";
  EXPECT_EQ(Content::List("UI", {".xml"}), std::vector<std::string>{"ui/a"});
  Content::Add(pack("scenes.pack", "assets/loads/scenes/maps/Yard.xml"));
  EXPECT_TRUE(Template::Load("scenes/Yard")) << "scenes may be in any folder of their pack";
}

struct Link {
  static constexpr Content::Endings endings = {".txt"};
  static std::shared_ptr<Link> Read(const File& file) {
    // A file holds the name of the next one, so loading the first loads the whole chain; the empty
    // file ends it.
    return std::make_shared<Link>(Link{file.bytes.empty() ? nullptr : AssetCache::Load<Link>(file.bytes)});
  }
  Asset<Link> next;
};
TEST_F(Templates, UnusedAssetsAreDroppedWithTheirDependencies) {
  Write("6.txt", "");
  // This makes the chain 0, 1, 2 and so on up to 6, each file naming its successor.
  for (int i = 5; i >= 0; --i) Write(std::to_string(i) + ".txt", std::to_string(i + 1));
  AssetCache::Load<Link>("0");
  // Weak pointers watch the assets without keeping them, so the checks below see what the cache
  // does.
  const std::weak_ptr<Link> last = AssetCache::Load<Link>("6"), used = AssetCache::Load<Link>("3");
  const Asset<Link> user = AssetCache::Load<Link>("2");
  AssetCache::DropUnused();
  // The test holds only asset 2, but 2 holds 3 and so on up to 6, so none of these may be dropped.
  EXPECT_FALSE(used.expired());
  EXPECT_FALSE(last.expired());
  // With this link cut nothing outside the cache needs 3, and without 3 nothing needs 4. A single
  // DropUnused has to follow this down to 6.
  user->next = nullptr;
  AssetCache::DropUnused();
  EXPECT_TRUE(last.expired());
}
