#pragma once
#include "engine/core/mesh_source.h"
#include "engine/core/read_only.h"
#include "engine/core/tracked.h"
#include "model.h"

namespace engine {

// Changes how an object is drawn.
struct Material {
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Material> Read(const File& file);

  ENUM_IN(Look, uint8_t,
          Solid,         // as usual, multiplied by the colour
          Transparent,   // as if made of light in this colour
          ShadowOnly,    // invisible, but casts a shadow
          ThroughWalls)  // shows in this colour where something hides it
  Look look = Look::Solid;
  Colour colour;
};

// Base of everything that draws an object. Disabled ones aren't drawn.
struct Renderer : Component {
  Asset<Material> material;  // null = as authored
  Colour colour;             // multiplied with the original colours
  int renderQueue = 0;       // pictures and particles with a higher value are drawn later, whatever their distance
};

// Draws a model at the position of its object. Its bones follow the objects with the same names below `skeleton`, or
// below its own object. Bones without an object keep their place in the model.
struct ModelRenderer : Tracked<ModelRenderer, Renderer>, MeshSource {
  ReadOnly<ModelRenderer, Asset<Model>> model;
  ReadOnly<ModelRenderer, OptionalRef<Object>> skeleton;
  Colour team{.18f, .50f, .84f};  // of parts in the team's colour
  Colour edge{0, 0, 0, 0};        // colour of the outline; transparent = no outline
  bool still = false;             // never moves, so its shadow is drawn only once
  bool shadow = true;             // casts a shadow
  bool plain = false;             // without gloss, which is cheaper

  void SetModel(Asset<Model> to);
  void SetSkeleton(Ref<Object> to);

  void Enabled() override;
  void Disabled() override;

  std::vector<glm::vec3> Triangles() const override;
  std::shared_ptr<const void> MeshKey() const override { return model; }

  // For drawing.
  bool CastsShadow() const;
  glm::mat4 BoneMatrix(size_t bone) const;  // index among the bones with solids; doesn't include the model's unit
  Bounds WorldBounds() const;
  static inline uint32_t stillChanges = 0;  // counts changes of all renderers that are `still`

 private:
  void FindBones();
  struct Bone {
    Ref<Object> object;  // of this bone, or of its nearest ancestor that has one
    glm::mat4 offset{1};
    bool isOwn = true;
  };
  std::vector<Bone> bones;
};

}  // namespace engine
