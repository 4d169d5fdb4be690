#include <algorithm>
#include <cstddef>
#include <glm/gtc/type_ptr.hpp>
#include <string>

#include "engine/core/screen.h"
#include "engine/platform/platform.h"
#include "gl_bloom.h"
#include "gl_program.h"
#include "gl_shaders.h"
#include "gl_smoke.h"
#include "gl_upscaler.h"

namespace engine {
namespace {
enum Unit { PictureUnit, StillUnit, MovingUnit };
enum Block { PassBlock, RowsBlock };

struct Program {
  GLuint id = 0;
  GLint transform = -1, rowsPerCopy = -1;

  Program(const std::string& vertex, const std::string& fragment) : id(MakeProgram(vertex, fragment)) {
    transform = glGetUniformLocation(id, "transform");
    rowsPerCopy = glGetUniformLocation(id, "rowsPerCopy");
    glUseProgram(id);
    for (auto [name, unit] :
         {std::pair{"image", PictureUnit}, {"stillShadowMap", StillUnit}, {"movingShadowMap", MovingUnit}})
      glUniform1i(glGetUniformLocation(id, name), unit);
    for (auto [name, block] : {std::pair{"Pass", PassBlock}, {"Rows", RowsBlock}})
      if (const GLuint i = glGetUniformBlockIndex(id, name); i != GL_INVALID_INDEX) glUniformBlockBinding(id, i, block);
  }
};

void Switch(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }

bool IsSoftwareRenderer() {
  const std::string by = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return by.find("llvmpipe") != by.npos || by.find("softpipe") != by.npos || by.find("SwiftShader") != by.npos;
}

class GlGraphics : public Graphics {
 public:
  GlGraphics() {
    isSoftwareRenderer = IsSoftwareRenderer();
    const uint32_t pixel = ~0u;
    white = std::make_unique<GlTexture>(glm::ivec2(1), Texture::Format::Colour, &pixel);
    glGenBuffers(2, blocks);
    glGenBuffers(1, &selection);
    glGenVertexArrays(1, &emptyArray);
    glGenSamplers(1, &nearestSampler);
    for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glSamplerParameteri(nearestSampler, filter, GL_NEAREST);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glPolygonOffset(1.5f, 3);
  }

  std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format format, const void* pixels) override {
    return std::make_shared<GlTexture>(size, format, pixels);
  }
  std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> vertices, std::span<const uint32_t> indices,
                                             std::shared_ptr<GraphicsMesh> instead) override {
    using V = FlatVertex;
    auto mesh = std::dynamic_pointer_cast<GlMesh>(instead);
    if (!mesh || mesh->edition.IsOutdated()) mesh = std::make_shared<GlMesh>();
    mesh->Fill(vertices.data(), vertices.size_bytes(), indices);
    GlMesh::Attribute(0, 3, GL_FLOAT, false, sizeof(V), offsetof(V, at));
    GlMesh::Attribute(1, 2, GL_FLOAT, false, sizeof(V), offsetof(V, uv));
    GlMesh::Attribute(2, 4, GL_UNSIGNED_BYTE, true, sizeof(V), offsetof(V, colour));
    GlMesh::Attribute(3, 1, GL_FLOAT, false, sizeof(V), offsetof(V, glow));
    return mesh;
  }
  std::shared_ptr<GraphicsMesh> MakeModelMesh(std::span<const ModelVertex> vertices,
                                              std::span<const uint32_t> indices) override {
    using V = ModelVertex;
    auto mesh = std::make_shared<GlMesh>();
    mesh->Fill(vertices.data(), vertices.size_bytes(), indices);
    GlMesh::Attribute(0, 3, GL_SHORT, false, sizeof(V), offsetof(V, at));
    GlMesh::Attribute(1, 2, GL_UNSIGNED_BYTE, false, sizeof(V), offsetof(V, bone));
    GlMesh::Attribute(2, 4, GL_BYTE, true, sizeof(V), offsetof(V, normal));
    GlMesh::Attribute(3, 4, GL_UNSIGNED_BYTE, true, sizeof(V), offsetof(V, colour));
    return mesh;
  }

  void SetWindow(glm::ivec2 size) override { window = size; }
  // Software renderers fill pixels in other threads, but only after a flush. Regular flushes let them work while this
  // thread continues. A GPU would have to store and reload the picture each time.
  void Flush() override {
    glFlush();
    unflushed = 0;
  }
  void Finish() override {
    if (!window.x) glFinish();
  }
  std::vector<glm::u8vec4> Read(Texture* texture) override {
    const glm::ivec2 size = texture ? texture->Size() : Screen::Pixels(), corner = texture ? glm::ivec2(0) : Bars();
    std::vector<glm::u8vec4> out(size_t(size.x) * size_t(size.y));
    if (texture) dynamic_cast<GlTexture&>(*texture).Bind();
    else BindScreen();
    glReadPixels(corner.x, corner.y, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, out.data());
    for (int y = 0; y < size.y / 2; ++y)
      std::swap_ranges(&out[size_t(y * size.x)], &out[size_t(y * size.x)] + size.x,
                       &out[size_t((size.y - 1 - y) * size.x)]);
    return out;
  }
  void SetPicture(int to, bool read) override {
    samples = to;
    isRead = read;
  }

  void Bloom(float strength, float darkest) override {
    const GlTexture& light = Glow(darkest);
    BindPicture();
    glDepthRangef(0, 1);                          // includes the view model
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);  // bright areas stay as they are
    DrawOverPicture(light, std::clamp(strength, 0.f, 1.f), 1, -1);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  }

  void BeginSmoke(float nearest) override {
    if (!smoke) smoke = std::make_unique<GlSmoke>();
    smoke->Begin(picture.Size(), picture.Depths(), emptyArray);
    nearestSmoke = nearest;
  }
  void EndSmoke() override {
    BindPicture();
    DrawOverPicture(smoke->Drawn(), 1, 0, nearestSmoke);
  }

  void WarmUpGlow() override {
    if (smoke) return;
    isDirect = true;
    Glow(0);
  }
  void WarmUpSmoke() override {
    if (smoke) return;
    // If everything is drawn directly to the screen, the frame may never be needed.
    picture.Bind(samples || isRead ? Screen::Size() : glm::ivec2(16), samples);
    BeginSmoke(-1);
  }

  bool WarmUp() override {
    constexpr Paint all[] = {Paint::Solid, Paint::Shadow, Paint::Sky};  // the others are tried out later
    if (nextPaint == std::size(all) && !bloom) {
      bloom = std::make_unique<GlBloom>(Copy());
      if (samples && !isSoftwareRenderer && !upscaler) upscaler = std::make_unique<GlUpscaler>();
      return false;
    }
    if (nextPaint == std::size(all)) {
      if (framesToCompilerRelease && !--framesToCompilerRelease) {
        glReleaseShaderCompiler();
        Platform::ReleaseMemory();
      }
      return true;
    }
    if (!programs[size_t(Paint::Flat)] && ++waitedFrames < 4) return false;  // the first screen comes first
    WarmUpPaint(all[nextPaint++]);
    return false;
  }

  void Begin(const Pass& pass) override {
    if (unflushed > passLimit) Flush();
    glDisable(GL_SCISSOR_TEST);
    const bool shadows = pass.target >= RenderTarget::StillShadows;
    if (pass.light) {
      Upload(PassBlock, pass.light, sizeof *pass.light, sizeof *pass.light);
      glBindBufferBase(GL_UNIFORM_BUFFER, PassBlock, blocks[PassBlock]);
      Upload(RowsBlock, pass.instances.data(), pass.instances.size_bytes(),
             pass.instances.size_bytes() + maxRowsPerCall * sizeof(glm::vec4));
      BindShadows(shadows);
    }
    if (!pass.selection.empty()) {
      glBindBuffer(GL_COPY_WRITE_BUFFER, selection);
      glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(pass.selection.size_bytes()), pass.selection.data(),
                   GL_STREAM_DRAW);
    }
    if (shadows) {
      ShadowMap(pass.target, pass.shadowSize).Bind(pass.target == RenderTarget::NearShadows);
    } else if (pass.target == RenderTarget::Texture) {
      dynamic_cast<GlTexture&>(*pass.texture).Bind();
    } else if (pass.target == RenderTarget::Picture) {
      BindPicture();
    } else if (isDirect || pass.clearColour) {
      BindScreen();
    } else {
      CopyPictureToScreen();
    }
    constexpr float viewModelDepths = .1f;  // fraction of the depth range
    const bool isPicture = pass.target == RenderTarget::Picture;
    glDepthRangef(isPicture && !pass.isViewModel ? viewModelDepths : 0, pass.isViewModel ? viewModelDepths : 1);
    glDepthMask(GL_TRUE);
    glClearColor(pass.background.r, pass.background.g, pass.background.b, pass.background.a);
    const GLbitfield what =
        (pass.clearColour && !shadows ? GL_COLOR_BUFFER_BIT : 0) | (pass.clearDepth ? GL_DEPTH_BUFFER_BIT : 0);
    if (what) glClear(what);
    if (!shadows) return;
    glEnable(GL_SCISSOR_TEST);  // the border stays clear, so that everything outside the map is lit
    const glm::ivec2 inner = ShadowMap(pass.target).size - 2;
    glScissor(1, 1, inner.x, inner.y);
  }

 protected:
  void OnDraw(const DrawCall& call) override {
    const Paint paint = call.paint;
    const Program& program = ProgramFor(paint, call.shadows, call.plain);
    glUseProgram(program.id);
    const bool flat = paint == Paint::Flat, blends = flat || paint == Paint::Transparent;
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(paint == Paint::Hidden ? GL_GREATER : GL_LEQUAL);
    glDepthMask(paint == Paint::Solid || paint == Paint::Shadow);
    Switch(GL_BLEND, blends);
    Switch(GL_CULL_FACE, !flat && paint != Paint::Sky);
    Switch(GL_POLYGON_OFFSET_FILL, paint == Paint::Shadow);
    glFrontFace(call.mirrored == (paint == Paint::Edge) ? GL_CW : GL_CCW);  // the world is left-handed

    if (paint == Paint::Sky) {
      glBindVertexArray(emptyArray);
      return glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    if (flat) {
      const auto* texture = dynamic_cast<const GlTexture*>(call.texture);
      glBindTexture(GL_TEXTURE_2D, texture ? texture->id : white->id);
      glUniformMatrix4fv(program.transform, 1, GL_FALSE, glm::value_ptr(call.transform));
    } else {
      glUniform1i(program.rowsPerCopy, GLint(call.rowsPerCopy));
      glBindBufferRange(GL_UNIFORM_BUFFER, RowsBlock, blocks[RowsBlock], GLintptr(call.firstRow * sizeof(glm::vec4)),
                        maxRowsPerCall * sizeof(glm::vec4));
    }
    const auto* mesh = dynamic_cast<const GlMesh*>(call.mesh);
    if (!mesh) return;
    glBindVertexArray(mesh->array);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, call.usesSelection ? selection : mesh->buffers[1]);
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(call.count), GL_UNSIGNED_INT,
                            reinterpret_cast<const void*>(size_t(call.first) * 4), GLsizei(call.copies));
    if (isSoftwareRenderer) unflushed += call.count / 3 * call.copies;
    if (unflushed > drawLimit) Flush();
  }

 private:
  // Creates each program on first use: the first picture only needs the flat one.
  const Program& ProgramFor(Paint paint, Shadows on, bool isPlain) {
    using namespace std::string_literals;
    using namespace shaders;
    auto& program = isPlain ? plain
                    : paint == Paint::Solid && on != Shadows::All
                        ? fewerShadows[size_t(on)]
                        : programs[size_t(paint == Paint::Hidden ? Paint::Solid : paint)];
    if (program) return *program;
    framesToCompilerRelease = 60;
    auto make = [&](const std::string& vertex, const std::string& fragment) {
      program = std::make_unique<Program>(vertex, fragment);
    };
    if (paint == Paint::Flat) make(flatVertex, flatFragment);
    else if (paint == Paint::Shadow) make(passUniforms + ""s + modelInput + shadowVertex, shadowFragment);
    else if (paint == Paint::Edge) make(passUniforms + ""s + modelInput + edgeVertex, edgeFragment);
    else if (paint == Paint::Sky) make(passUniforms + ""s + skyVertex, atmosphere + ""s + skyFragment);
    else {
      std::string what;
      if (paint == Paint::Transparent) what += "#define TRANSPARENT\n";
      if (on < Shadows::Shade) what += "#define BAKED_LIGHT\n";
      if (on != Shadows::None && on != Shadows::Shade) what += "#define SUNLIGHT\n";
      if (on == Shadows::Still || on == Shadows::All) what += "#define STILL_SHADOWS\n";
      if (on == Shadows::Moving || on == Shadows::All) what += "#define MOVING_SHADOWS\n";
      if (!isSoftwareRenderer) what += "#define SOFT_SHADOWS\n";
      make((isPlain ? "#define NO_GLOSS\n" : "") + what + passUniforms + modelInput + atmosphere + solidVertex,
           what + solidFragment);
    }
    return *program;
  }
  GlShadowMap& ShadowMap(RenderTarget target, glm::ivec2 size = {}) {  // without a size: as it is
    const bool isMoving = target == RenderTarget::MovingShadows;
    auto& map = shadows[isMoving];
    if (map && (size == glm::ivec2(0) || map->size == size)) return *map;
    const bool wasLarger = map && map->size.x > size.x;
    map = nullptr;  // frees it before allocating the new one
    map = std::make_unique<GlShadowMap>(glm::max(size, 3), isMoving ? 1 : 2);
    if (isSoftwareRenderer && wasLarger) ReleaseOldTextures();
    return *map;
  }
  // A software driver sometimes starts a second picture while the first is still being filled, and then keeps the
  // textures of the first until this happens again. In the lobby these were 15 MB of the last match. Two slow pictures
  // without visible content make it release them.
  void ReleaseOldTextures() {
    BindScreen();
    for (int picture = 0; picture < 2; ++picture) {
      for (int layer = 0; layer < 8; ++layer) DrawOverPicture(*white, 0, 1, -1);
      glFlush();
    }
  }
  void BindShadows(bool drawn) {  // a map must not be read while it is drawn into
    for (auto [unit, target] :
         {std::pair{StillUnit, RenderTarget::StillShadows}, {MovingUnit, RenderTarget::MovingShadows}}) {
      const GLuint map = drawn ? 0 : ShadowMap(target).texture;
      glActiveTexture(GL_TEXTURE0 + unit);
      glBindTexture(GL_TEXTURE_2D_ARRAY, map);
    }
    glActiveTexture(GL_TEXTURE0);
  }
  void Upload(Block block, const void* data, size_t bytes, size_t room) {
    glBindBuffer(GL_UNIFORM_BUFFER, blocks[block]);
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(room), nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_UNIFORM_BUFFER, 0, GLsizeiptr(bytes), data);
  }

  GLuint Copy() {
    if (!copy) copy = MakeProgram(fullScreenVertex, copyFragment);
    return copy;
  }
  const GlTexture& Glow(float darkest) {
    if (!bloom) bloom = std::make_unique<GlBloom>(Copy());
    if (isDirect) BindScreen();
    return bloom->Make(isDirect ? 0 : picture.Colours(), Screen::Size(), darkest, emptyArray);
  }
  // Covers the whole picture, behind everything that is nearer than `depth`.
  void DrawOverPicture(const GlTexture& texture, float strength, float glow, float depth) {
    const auto s = uint8_t(strength * 255);
    const glm::u8vec4 colour(s, s, s, 255);
    const FlatVertex corners[] = {{{-1, -1, depth}, {0, 0}, colour, glow},
                                  {{3, -1, depth}, {2, 0}, colour, glow},
                                  {{-1, 3, depth}, {0, 2}, colour, glow}};
    const uint32_t indices[] = {0, 1, 2};
    fullScreenMesh = MakeFlatMesh(corners, indices, std::move(fullScreenMesh));
    OnDraw({.paint = Paint::Flat, .mesh = fullScreenMesh.get(), .count = 3, .texture = &texture});
  }
  void BindPicture() {
    // If nothing has to be smoothed, read or scaled, the picture is drawn directly to the screen.
    isDirect = !samples && !isRead && Screen::Pixels() == Screen::Size() && Bars() == glm::ivec2(0);
    isDirect ? BindScreen() : picture.Bind(Screen::Size(), samples);
  }
  // Width of the black bars on each side, if the window has another aspect ratio.
  glm::ivec2 Bars() const { return window.x ? (window - Screen::Pixels()) / 2 : glm::ivec2(0); }
  void BindScreen() {
    const glm::ivec2 size = Screen::Pixels(), bars = Bars();
    if (!window.x) return offscreen.Bind(size, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(bars.x, bars.y, size.x, size.y);
  }
  void CopyPictureToScreen() {
    const glm::ivec2 from = picture.Size(), to = Screen::Pixels(), bars = Bars();
    BindScreen();
    glClearColor(0, 0, 0, 1);
    if (bars != glm::ivec2(0)) glClear(GL_COLOR_BUFFER_BIT);
    if (samples && !isSoftwareRenderer && to.x > from.x) {
      if (!upscaler) upscaler = std::make_unique<GlUpscaler>();
      const GLuint colours = picture.Colours();
      BindScreen();
      return upscaler->Draw(colours, emptyArray);
    }
    if (from == to) {
      const GLuint colours = picture.Colours();
      BindScreen();
      glBindSampler(PictureUnit, nearestSampler);
      DrawFullScreen(Copy(), colours, emptyArray);
      return glBindSampler(PictureUnit, 0);
    }
    picture.BindForReading();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, window.x ? 0 : offscreen.Name());
    glBlitFramebuffer(0, 0, from.x, from.y, bars.x, bars.y, bars.x + to.x, bars.y + to.y, GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
    BindScreen();
  }

  GlFrame picture, offscreen;  // offscreen: replaces the screen when there is no window
  glm::ivec2 window{0};
  bool isDirect = false;  // the picture is drawn directly to the screen
  std::unique_ptr<GlTexture> white;
  std::unique_ptr<Program> programs[size_t(Paint::Count)];
  std::unique_ptr<Program> plain;                               // solid without gloss
  std::unique_ptr<Program> fewerShadows[size_t(Shadows::All)];  // solid with fewer shadows
  std::unique_ptr<GlShadowMap> shadows[2];
  GLuint blocks[2] = {}, selection = 0, emptyArray = 0, copy = 0;
  GLuint nearestSampler = 0;  // no filtering, which halves the cost of reading a pixel
  std::unique_ptr<GlBloom> bloom;
  std::unique_ptr<GlSmoke> smoke;
  std::unique_ptr<GlUpscaler> upscaler;
  std::shared_ptr<GraphicsMesh> fullScreenMesh;
  int samples = 0;
  bool isRead = false;
  float nearestSmoke = -1;
  static constexpr uint32_t passLimit = 2000, drawLimit = 8000;
  // Triangles since the last flush. The limit is `passLimit` when a pass begins, and `drawLimit` within it.
  uint32_t unflushed = 0;
  size_t nextPaint = 0;  // to warm up
  int waitedFrames = 0;
  int framesToCompilerRelease = 0;  // the compiler takes 7 MB, but is slow to load again
};
}  // namespace

std::unique_ptr<Graphics> MakeGlGraphics() { return std::make_unique<GlGraphics>(); }
}  // namespace engine
