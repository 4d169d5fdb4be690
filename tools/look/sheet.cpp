#include "sheet.h"

#include <cstdio>

#include "engine/core/world.h"
#include "engine/render/models/renderer.h"

using namespace engine;

namespace {
struct Shown {
  Object* object;
  std::string name;
  glm::vec3 least{1e9f}, most{-1e9f};

  void Scale(float by) {
    object->SetLocalScale(glm::vec3(by));
    least *= by;
    most *= by;
  }
};

Shown Show(const std::string& path, glm::quat turn) {
  Shown out{World::Make(path), path.substr(path.rfind('/') + 1)};
  const auto model = AssetCache::Load<Model>(path);
  out.object->Add<ModelRenderer>()->SetModel(model);
  out.object->SetRotation(turn);
  for (const ModelVertex& v : model->levels[Model::Near].vertices) {
    const glm::vec4 position(model->PositionOf(v), 1);
    const glm::vec3 seen = turn * glm::vec3(model->bones[size_t(model->usedBones[v.bone])].rest * position);
    out.least = glm::min(out.least, seen);
    out.most = glm::max(out.most, seen);
  }
  return out;
}
}  // namespace

glm::vec2 CreateModelSheet(const std::string& folder, size_t columns, float yaw, float pitch, bool filled) {
  const glm::quat turn = glm::angleAxis(pitch, glm::vec3(1, 0, 0)) * glm::angleAxis(-yaw, glm::vec3(0, 1, 0));
  std::vector<Shown> all;
  glm::vec2 cell(0);
  const glm::vec2 whole(.6f, .3f);  // cell size when the models are scaled to fill it
  for (const std::string& path : Content::List("models/" + folder, Model::endings)) {
    if (path.find('/', folder.size() + 8) != path.npos || !AssetCache::Load<Model>(path)) continue;
    all.push_back(Show(path, turn));
    const glm::vec2 size = glm::vec2(all.back().most - all.back().least) * 1.08f;
    if (filled) all.back().Scale(std::min(whole.x / size.x, whole.y / size.y));
    cell = filled ? whole : glm::max(cell, size);
  }
  const size_t rows = (all.size() + columns - 1) / columns;
  for (size_t i = 0; i < all.size(); ++i) {
    // x points left, as seen by the camera.
    const glm::vec2 place(float(columns - 1) / 2 - float(i % columns), float(rows - 1) / 2 - float(i / columns));
    all[i].object->SetPosition(glm::vec3(place * cell, 0) - (all[i].least + all[i].most) * .5f);
    std::printf("%s%s", all[i].name.c_str(), i % columns + 1 == columns || i + 1 == all.size() ? "\n" : " | ");
  }
  return cell * glm::vec2(columns, rows);
}
