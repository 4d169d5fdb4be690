#pragma once
#include "engine/core/live.h"
#include "engine/core/mesh_source.h"
#include "engine/core/read_only.h"
#include "model.h"

namespace engine {

// How a thing is drawn in place of its usual looks.
struct Material {
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Material> Read(const File& file);

  ENUM_IN(Look, uint8_t,
          Solid,         // as ever, in this colour
          Transparent,   // as if made of light of this colour
          ShadowOnly,    // unseen, but its shadow falls
          ThroughWalls)  // where something hides it, it shows in this colour
  Look look = Look::Solid;
  Colour colour;
};

// Whatever is seen of an object. Switched off, it is not drawn.
struct Renderer : Component {
  Asset<Material> material;  // none: as authored
  Colour colour;             // is multiplied in
  int renderQueue = 0;       // pictures and particles with more are drawn later, however far they are
};

// A model where its object stands. Its bones are the objects of their names below `skeleton`, or below its own object;
// one that isn't there keeps its place in the model.
struct ModelRenderer : Live<ModelRenderer, Renderer>, MeshSource {
  ReadOnly<ModelRenderer, Asset<Model>> model;
  ReadOnly<ModelRenderer, Maybe<Object>> skeleton;
  Colour team{.18f, .50f, .84f};  // of the parts that have the colour of their side
  Colour edge{0, 0, 0, 0};        // of the line around it; by default there is none
  bool still = false;             // it never moves: its shadow is drawn once
  bool shadow = true;             // it throws one
  bool plain = false;             // without gloss, which costs less

  void SetModel(Asset<Model> to);
  void SetSkeleton(Ref<Object> to);

  void Enabled() override;
  void Disabled() override;

  std::vector<glm::vec3> Triangles() const override;
  std::shared_ptr<const void> Form() const override { return model; }

  // For whoever draws it.
  bool ThrowsShadow() const;
  glm::mat4 BoneMatrix(size_t bone) const;  // of those that have solids; without the model's unit
  Bounds Around() const;                    // in the world, as it is now
  static inline uint32_t stillChanges = 0;  // counts what changes among the still ones

 private:
  void FindBones();
  struct Bone {
    Ref<Object> object;  // its own, or that of the nearest bone above it that has one
    glm::mat4 offset{1};
    bool isOwn = true;
  };
  std::vector<Bone> bones;
};

}  // namespace engine
