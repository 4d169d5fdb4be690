/*
 * Keeps the current Graphics and gives the base class defaults that draw nothing: textures that
 * ignore updates, and empty meshes. Until Use installs another, or after Use with null,
 * Texture::Make and other callers of Get reach these defaults, so they need no null checks.
 */
#include "graphics.h"

#include "window.h"

namespace engine {
namespace {
struct NoTexture : Texture {
  explicit NoTexture(glm::ivec2 s) : Texture(s) {}
  void Update(glm::ivec2, glm::ivec2, const void*) override {}
};
std::unique_ptr<Graphics>& Current() {
  static auto current = std::make_unique<Graphics>();
  return current;
}
}  // namespace

Graphics& Graphics::Get() { return *Current(); }
void Graphics::Use(std::unique_ptr<Graphics> graphics) {
  // The assignment destroys the previous Graphics while its edition is still current, so that
  // objects it owns can free their GL names. Only then does the edition move on.
  Current() = graphics ? std::move(graphics) : std::make_unique<Graphics>();
  GraphicsEdition::Next();
}

void Graphics::WarmUpPaint(Paint paint, Shadows shadows, bool plain) {
  Window::PresentWaiting();  // or it would be replaced by this
  const ModelVertex vertex{};
  const uint32_t indices[] = {0, 0, 0};
  const auto mesh = MakeModelMesh({&vertex, 1}, indices);
  const PassLight light;
  // One row for the tint, one for the team's colour and three for a bone's matrix. The triangle
  // uses one vertex three times, so it covers no pixels.
  const std::vector<glm::vec4> rows(5);
  Begin({.target = paint == Paint::Shadow ? RenderTarget::MovingShadows : RenderTarget::Picture,
         .light = &light,
         .instances = rows});
  Draw({.paint = paint, .mesh = mesh.get(), .count = 3, .rowsPerInstance = 5, .plain = plain, .shadows = shadows});
}

std::shared_ptr<Texture> Graphics::MakeTexture(glm::ivec2 size, Texture::Format, const void*) {
  return std::make_shared<NoTexture>(size);
}
std::shared_ptr<GraphicsMesh> Graphics::MakeFlatMesh(std::span<const FlatVertex>, std::span<const uint32_t>,
                                                     std::shared_ptr<GraphicsMesh> reused) {
  return reused ? std::move(reused) : std::make_shared<GraphicsMesh>();
}

std::shared_ptr<GraphicsMesh> Graphics::MakeModelMesh(std::span<const ModelVertex>, std::span<const uint32_t>) {
  return std::make_shared<GraphicsMesh>();
}

std::shared_ptr<Texture> Texture::Make(glm::ivec2 size, Format format, const void* pixels) {
  return Graphics::Get().MakeTexture(size, format, pixels);
}
}  // namespace engine
