/*
 * Reads small models from XML text and checks their bones, parts, levels of detail and error
 * messages. The helper wraps each text in a model with one grey material. Sizes in the text are
 * centimetres and positions in the finished model are metres, so the expected values are a
 * hundredth of those written. Joined models are compared with the same text read in one piece.
 */
#include <gtest/gtest.h>

#include "engine/render/models/model.h"

using namespace engine;

namespace {
std::shared_ptr<Model> Read(const std::string& inside, const std::string& part = "") {
  return Model::Read({"test.xml", "<Model><Material name=\"m\" colour=\"#808080\"/>\n" + inside + "</Model>", part});
}
glm::vec3 PositionOf(const Model& model, const char* bone) {
  for (auto& b : model.bones)
    if (b.name == bone) return b.rest[3];
  // Far from any expected position, so an unknown bone fails the comparison.
  return glm::vec3(-99);
}
}  // namespace

TEST(Models, MirroredBonesAreOnBothSidesAndNotInsideOut) {
  const auto model = Read(R"(<Bone name="Arm *" at="20 100 0" mirror="x"><Box mat="m" at="0 -10 0" size="4 20 4"/>
    <Bone name="Hand *" at="5 -30 0"><Box mat="m" at="3 0 0" size="6 6 6"/></Bone></Bone>)");
  ASSERT_EQ(model->bones.size(), 5u);
  // The hand is placed relative to its arm: 20 + 5 = 25 and 100 - 30 = 70 centimetres.
  EXPECT_NEAR(glm::distance(PositionOf(*model, "Hand R"), glm::vec3(.25f, .7f, 0)), 0, 1e-5f);
  EXPECT_NEAR(glm::distance(PositionOf(*model, "Hand L"), glm::vec3(-.25f, .7f, 0)), 0, 1e-5f);
  // A mirrored matrix would have a determinant of -1 and turn the triangles inside out.
  for (auto& bone : model->bones) EXPECT_NEAR(glm::determinant(glm::mat3(bone.rest)), 1, 1e-4f) << bone.name;
}

// The x coordinate of the model's first vertex.
float FirstVertexX(const Model& model) {
  const ModelVertex& v = model.levels[Model::Near].vertices[0];
  // A vertex holds an index into the list of used bones, which in turn holds the index of the
  // bone.
  return (model.bones[size_t(model.usedBones[v.bone])].rest * glm::vec4(model.PositionOf(v), 1)).x;
}

TEST(Models, CanBeSplitAndJoined) {
  const std::string body = R"(<Bone name="Spine" at="0 100 0"><Box part="shirt" mat="m" size="400 20 20"/></Bone>
    <Group part="arm" mirror="x"><Bone name="Arm *" at="30 120 0"><Box mat="m" size="4 4 4"/></Bone></Group>)";
  const auto whole = Read(body), shirt = Read(body, "shirt"), left = Read(body, "leftarm"),
             right = Read(body, "rightarm");
  // The arm's box is 4 centimetres wide, so its corners are 2 centimetres from the bone, plus a
  // little for rounding.
  EXPECT_NEAR(FirstVertexX(*left), -.3f, .021f);
  EXPECT_NEAR(FirstVertexX(*right), .3f, .021f);
  // One box has 12 triangles, so nothing of the arms may be included.
  EXPECT_EQ(shirt->levels[Model::Near].indices.size(), 36u);
  EXPECT_THROW(Read(body, "hat"), BadContent);

  const auto joined = Model::Joined({left, shirt, right});
  EXPECT_EQ(joined->levels[Model::Near].indices.size(), whole->levels[Model::Near].indices.size());
  // The shirt is four metres wide. Storing the small arm at a precision that suits the shirt must
  // not shift it visibly.
  EXPECT_NEAR(FirstVertexX(*joined), FirstVertexX(*left), 1e-3f) << "even next to a much larger part";
  EXPECT_EQ(joined->usedBones.size(), 3u);
  EXPECT_EQ(Model::Joined({left, left})->usedBones.size(), 1u) << "bones of the same name are merged";
}

TEST(Models, HaveTheSameColoursAtAllLevelsOfDetail) {
  const auto model = Read(R"(<Box mat="m" size="100 100 100"/>
    <Group><Material name="m" colour="#ffffff"/><Box mat="m" at="0 100 0" size="90 90 90"/></Group>)");
  // The group gives the same name to a white material, which must not reach the box outside it at
  // any level.
  for (const ModelMesh& level : model->levels) EXPECT_EQ(level.vertices[0].colour[0], 0x80);
}

TEST(Models, LoseSmallPartsAtLowerLevelsOfDetail) {
  const auto model = Read(R"(<Box mat="m" size="100 100 100" bevel="1"/><Box mat="m" at="0 52 0" size="4 4 4"/>)");
  // Larger than any count here, so the first comparison always holds.
  size_t last = ~0u;
  for (auto level : {Model::Near, Model::Middle}) {
    const size_t count = model->levels[level].indices.size() / 3;
    EXPECT_LT(count, last);
    last = count;
  }
  EXPECT_EQ(last, 12u) << "the large box, without its bevel";
}

TEST(Models, ReportErrorsWithTheirLine) {
  const std::pair<const char*, int> cases[] = {
      {"<Bx size=\"1 1 1\"/>", 2},
      {"<Group>\n<Plate mat=\"m\" outline=\"0 0 1\"/></Group>", 3},
      {"<Limb mat=\"m\" from=\"0 1 0\" to=\"0 1 0\"/>", 2},
      {"<Box mat=\"m\" mirror=\"xy\"/>", 2},
      {"<Box mat=\"m\" size=\"1e12 1 1e12\"/>", 2},
      {"<Box mat=\"m\" at=\"1e12 0 0\"/>", 2},
  };
  for (auto [text, line] : cases) {
    try {
      Read(text);
      // Only reached if nothing was thrown.
      ADD_FAILURE() << text;
    } catch (const BadContent& e) {
      EXPECT_EQ(e.line, line) << text;
    }
  }
  EXPECT_THROW(Read(""), BadContent) << "an empty model";
}
