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
enum TextureUnit { ImageUnit, StillShadowsUnit, MovingShadowsUnit };
enum UniformBlock { PassBlock, RowsBlock };

struct Program {
  GLuint id = 0;
  GLint transform = -1, rowsPerInstance = -1;  // locations of uniforms

  Program(const std::string& vertex, const std::string& fragment) : id(MakeProgram(vertex, fragment)) {
    transform = glGetUniformLocation(id, "transform");
    rowsPerInstance = glGetUniformLocation(id, "rowsPerInstance");
    glUseProgram(id);
    for (auto [name, unit] :
         {std::pair{"image", ImageUnit}, {"stillShadowMap", StillShadowsUnit}, {"movingShadowMap", MovingShadowsUnit}})
      glUniform1i(glGetUniformLocation(id, name), unit);
    for (auto [name, block] : {std::pair{"Pass", PassBlock}, {"Rows", RowsBlock}})
      if (const GLuint i = glGetUniformBlockIndex(id, name); i != GL_INVALID_INDEX) glUniformBlockBinding(id, i, block);
  }
};

void SetEnabled(GLenum state, bool on) { on ? glEnable(state) : glDisable(state); }

bool IsSoftwareRenderer() {
  const std::string renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return renderer.find("llvmpipe") != renderer.npos || renderer.find("softpipe") != renderer.npos ||
         renderer.find("SwiftShader") != renderer.npos;
}

// Some drivers give the window an sRGB framebuffer. It would encode all colours a second time, which makes them pale.
void DisableSrgbEncoding() {
  constexpr GLenum framebufferSrgb = 0x8DB9;  // GL_FRAMEBUFFER_SRGB_EXT
  const std::string extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  if (extensions.find("GL_EXT_sRGB_write_control") != extensions.npos) glDisable(framebufferSrgb);
}

bool IsShadowMap(RenderTarget target) { return target >= RenderTarget::StillShadows; }

// For premultiplied colours. An alpha of 0 means additive blending.
void UseNormalBlending() { glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); }

class GlGraphics : public Graphics {
 public:
  GlGraphics() {
    isSoftwareRenderer = IsSoftwareRenderer();
    DisableSrgbEncoding();
    const uint32_t pixel = ~0u;
    white = std::make_unique<GlTexture>(glm::ivec2(1), Texture::Format::Colour, &pixel);
    glGenBuffers(2, uniformBuffers);
    glGenBuffers(1, &selectedIndices);
    glGenVertexArrays(1, &emptyVertexArray);
    glGenSamplers(1, &nearestSampler);
    for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
      glSamplerParameteri(nearestSampler, filter, GL_NEAREST);
    UseNormalBlending();
    glPolygonOffset(1.5f, 3);  // for shadow maps
  }

  // ---- resources

  std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format format, const void* pixels) override {
    return std::make_shared<GlTexture>(size, format, pixels);
  }
  std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> vertices, std::span<const uint32_t> indices,
                                             std::shared_ptr<GraphicsMesh> reused) override {
    using V = FlatVertex;
    auto mesh = std::dynamic_pointer_cast<GlMesh>(reused);
    if (!mesh || mesh->edition.IsOutdated()) mesh = std::make_shared<GlMesh>();
    mesh->Fill(vertices.data(), vertices.size_bytes(), indices);
    GlMesh::Attribute(0, 3, GL_FLOAT, false, sizeof(V), offsetof(V, position));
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
    GlMesh::Attribute(0, 3, GL_SHORT, false, sizeof(V), offsetof(V, position));
    GlMesh::Attribute(1, 2, GL_UNSIGNED_BYTE, false, sizeof(V), offsetof(V, bone));  // and the flags
    GlMesh::Attribute(2, 4, GL_BYTE, true, sizeof(V), offsetof(V, normal));
    GlMesh::Attribute(3, 4, GL_UNSIGNED_BYTE, true, sizeof(V), offsetof(V, colour));
    return mesh;
  }

  // ---- the frame

  void SetWindow(glm::ivec2 size) override { window = size; }
  // Software renderers fill pixels in other threads, but only after a flush. Regular flushes let them work while this
  // thread continues. A GPU would have to store and reload the picture each time.
  void Flush() override {
    glFlush();
    unflushedTriangles = 0;
  }
  void Finish() override {
    if (!window.x) glFinish();
  }
  std::vector<glm::u8vec4> Read(Texture* texture) override {
    smoothViews.Resolve();
    const glm::ivec2 size = texture ? texture->Size() : Screen::Pixels(), origin = texture ? glm::ivec2(0) : Bars();
    std::vector<glm::u8vec4> pixels(size_t(size.x) * size_t(size.y));
    if (texture) dynamic_cast<GlTexture&>(*texture).Bind();
    else BindScreen();
    glReadPixels(origin.x, origin.y, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    const auto row = [&](int y) { return pixels.begin() + long(y) * size.x; };
    for (int y = 0; y < size.y / 2; ++y) std::swap_ranges(row(y), row(y + 1), row(size.y - 1 - y));
    return pixels;
  }
  void SetPicture(int newSamples, bool read) override {
    samples = newSamples;
    isRead = read;
    smoothViews.NextFrame();
  }

  void Begin(const Pass& pass) override {
    if (unflushedTriangles > passFlushLimit) Flush();
    glDisable(GL_SCISSOR_TEST);
    smoothViews.Resolve();
    Upload(pass);
    BindTarget(pass);
    Clear(pass);
    if (IsShadowMap(pass.target)) ExcludeBorder(ShadowMap(pass.target));
  }

  // ---- bloom and smoke

  void Bloom(float strength, float threshold, float radius) override {
    const GlTexture& glow = Glow(threshold, radius);
    BindPicture();
    glDepthRangef(0, 1);                          // includes the view model
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);  // "screen": bright areas stay as they are
    DrawOverPicture(glow, std::clamp(strength, 0.f, 1.f), 1, nearPlane);
    UseNormalBlending();
  }

  void BeginSmoke(float nearestDepth) override {
    if (!smoke) smoke = std::make_unique<GlSmoke>();
    smoke->Begin(picture.Size(), picture.DepthTexture(), emptyVertexArray);
    nearestSmoke = nearestDepth;
  }
  void EndSmoke() override {
    BindPicture();
    DrawOverPicture(smoke->Drawn(), 1, 0, nearestSmoke);
  }

  // ---- warm-up

  void WarmUpGlow() override {
    if (smoke) return;
    isDirect = true;
    Glow(0, 1);
  }
  void WarmUpSmoke() override {
    if (smoke) return;
    // If everything is drawn directly to the screen, the frame may never be needed.
    picture.Bind(samples || isRead ? Screen::Size() : glm::ivec2(16), samples);
    BeginSmoke(nearPlane);
  }

  bool WarmUp() override {
    constexpr Paint paints[] = {Paint::Solid, Paint::Shadow, Paint::Sky};  // the others are warmed up later
    constexpr int framesForFirstScreen = 4;
    if (nextPaint < std::size(paints)) {
      if (programs[size_t(Paint::Flat)] || ++waitedFrames >= framesForFirstScreen) WarmUpPaint(paints[nextPaint++]);
      return false;
    }
    if (!bloom) {
      bloom = std::make_unique<GlBloom>(CopyProgram());
      if (samples && !isSoftwareRenderer && !upscaler) upscaler = std::make_unique<GlUpscaler>();
      return false;
    }
    if (framesToCompilerRelease && !--framesToCompilerRelease) {
      glReleaseShaderCompiler();
      Platform::ReleaseMemory();
    }
    return true;
  }

 protected:
  void OnDraw(const DrawCall& call) override {
    const Program& program = ProgramFor(call.paint, call.shadows, call.plain);
    glUseProgram(program.id);
    SetRenderStates(call.paint, call.mirrored);
    if (call.paint == Paint::Sky) {
      glBindVertexArray(emptyVertexArray);
      glDrawArrays(GL_TRIANGLES, 0, 3);
      return;
    }
    if (call.paint == Paint::Flat) {
      const auto* texture = dynamic_cast<const GlTexture*>(call.texture);
      glBindTexture(GL_TEXTURE_2D, texture ? texture->id : white->id);
      glUniformMatrix4fv(program.transform, 1, GL_FALSE, glm::value_ptr(call.transform));
    } else {
      glUniform1i(program.rowsPerInstance, GLint(call.rowsPerInstance));
      glBindBufferRange(GL_UNIFORM_BUFFER, RowsBlock, uniformBuffers[RowsBlock],
                        GLintptr(call.firstRow * sizeof(glm::vec4)), maxRowsPerCall * sizeof(glm::vec4));
    }
    if (const auto* mesh = dynamic_cast<const GlMesh*>(call.mesh)) DrawMesh(*mesh, call);
  }

 private:
  // ---- passes

  void Upload(const Pass& pass) {
    if (pass.light) {
      UploadUniforms(PassBlock, pass.light, sizeof *pass.light, sizeof *pass.light);
      glBindBufferBase(GL_UNIFORM_BUFFER, PassBlock, uniformBuffers[PassBlock]);
      // Every draw call binds a range of the same size, so there must be room behind the last row.
      const size_t bytes = pass.instances.size_bytes();
      UploadUniforms(RowsBlock, pass.instances.data(), bytes, bytes + maxRowsPerCall * sizeof(glm::vec4));
      BindShadowMaps(!IsShadowMap(pass.target));
    }
    if (!pass.selection.empty()) {
      glBindBuffer(GL_COPY_WRITE_BUFFER, selectedIndices);
      glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(pass.selection.size_bytes()), pass.selection.data(),
                   GL_STREAM_DRAW);
    }
  }
  void UploadUniforms(UniformBlock block, const void* data, size_t bytes, size_t capacity) {
    glBindBuffer(GL_UNIFORM_BUFFER, uniformBuffers[block]);
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(capacity), nullptr, GL_STREAM_DRAW);
    glBufferSubData(GL_UNIFORM_BUFFER, 0, GLsizeiptr(bytes), data);
  }

  void BindTarget(const Pass& pass) {
    if (IsShadowMap(pass.target)) {
      ShadowMap(pass.target, pass.shadowSize).Bind(pass.target == RenderTarget::NearShadows ? nearLayer : 0);
    } else if (pass.target == RenderTarget::Texture) {
      BindView(dynamic_cast<GlTexture&>(*pass.texture), pass.light);
    } else if (pass.target == RenderTarget::Picture) {
      BindPicture();
    } else if (isDirect || pass.clearColour) {
      BindScreen();
    } else {
      CopyPictureToScreen();
    }
  }
  void BindView(GlTexture& texture, bool hasModels) {
    if (!samples || isSoftwareRenderer || !hasModels) texture.Bind();
    else smoothViews.Bind(texture, samples);
  }
  void Clear(const Pass& pass) {
    // The view model has the nearest part of the depth range for itself, so that it never sinks into a wall.
    constexpr float viewModelDepths = .1f;
    const bool isScene = pass.target == RenderTarget::Picture && !pass.isViewModel;
    glDepthRangef(isScene ? viewModelDepths : 0, pass.isViewModel ? viewModelDepths : 1);
    glDepthMask(GL_TRUE);
    glClearColor(pass.background.r, pass.background.g, pass.background.b, pass.background.a);
    const bool clearsColour = pass.clearColour && !IsShadowMap(pass.target);
    const GLbitfield buffers = (clearsColour ? GL_COLOR_BUFFER_BIT : 0) | (pass.clearDepth ? GL_DEPTH_BUFFER_BIT : 0);
    if (buffers) glClear(buffers);
  }

  // ---- draw calls

  static void SetRenderStates(Paint paint, bool isMirrored) {
    const bool isFlat = paint == Paint::Flat;
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(paint == Paint::Hidden ? GL_GREATER : GL_LEQUAL);
    glDepthMask(paint == Paint::Solid || paint == Paint::Shadow);
    SetEnabled(GL_BLEND, isFlat || paint == Paint::Transparent);
    SetEnabled(GL_CULL_FACE, !isFlat && paint != Paint::Sky);
    SetEnabled(GL_POLYGON_OFFSET_FILL, paint == Paint::Shadow);
    // The world is left-handed, so front faces are clockwise. Outlines show the back faces instead.
    const bool showsBackFaces = paint == Paint::Edge;
    glFrontFace(isMirrored == showsBackFaces ? GL_CW : GL_CCW);
  }
  void DrawMesh(const GlMesh& mesh, const DrawCall& call) {
    glBindVertexArray(mesh.vertexArray);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, call.usesSelection ? selectedIndices : mesh.indexBuffer);
    glDrawElementsInstanced(GL_TRIANGLES, GLsizei(call.count), GL_UNSIGNED_INT,
                            reinterpret_cast<const void*>(call.first * sizeof(uint32_t)), GLsizei(call.instanceCount));
    if (isSoftwareRenderer) unflushedTriangles += call.count / 3 * call.instanceCount;
    if (unflushedTriangles > drawFlushLimit) Flush();
  }

  // ---- programs

  // Creates each program on first use: the first picture only needs the flat one.
  const Program& ProgramFor(Paint paint, Shadows on, bool isPlain) {
    auto& program = isPlain                                       ? plainProgram
                    : paint == Paint::Solid && on != Shadows::All ? fewerShadows[size_t(on)]
                    : paint == Paint::Hidden                      ? programs[size_t(Paint::Solid)]
                                                                  : programs[size_t(paint)];
    if (!program) {
      framesToCompilerRelease = 60;
      program = CompileProgram(paint, isPlain ? Shadows::All : on, isPlain);
    }
    return *program;
  }
  std::unique_ptr<Program> CompileProgram(Paint paint, Shadows on, bool isPlain) const {
    using namespace shaders;
    const std::string pass = passUniforms, model = pass + modelInput;
    switch (paint) {
      case Paint::Flat:
        return std::make_unique<Program>(flatVertex, flatFragment);
      case Paint::Shadow:
        return std::make_unique<Program>(model + shadowVertex, shadowFragment);
      case Paint::Edge:
        return std::make_unique<Program>(model + edgeVertex, edgeFragment);
      case Paint::Sky:
        return std::make_unique<Program>(pass + skyVertex, std::string(atmosphere) + skyFragment);
      default:
        break;
    }
    const std::string variant = SolidVariant(paint, on, isPlain);
    return std::make_unique<Program>(variant + model + atmosphere + solidVertex, variant + solidFragment);
  }
  std::string SolidVariant(Paint paint, Shadows on, bool isPlain) const {
    std::string defines;
    const auto define = [&](const char* name, bool when) {
      if (when) defines += std::string("#define ") + name + "\n";
    };
    define("NO_GLOSS", isPlain);
    define("TRANSPARENT", paint == Paint::Transparent);
    define("BAKED_LIGHT", on < Shadows::Shade);
    define("SUNLIGHT", on != Shadows::None && on != Shadows::Shade);
    define("STILL_SHADOWS", on == Shadows::Still || on == Shadows::All);
    define("MOVING_SHADOWS", on == Shadows::Moving || on == Shadows::All);
    define("SOFT_SHADOWS", !isSoftwareRenderer);
    return defines;
  }
  GLuint CopyProgram() {
    if (!copyProgram) copyProgram = MakeProgram(fullScreenVertex, copyFragment);
    return copyProgram;
  }

  // ---- shadow maps

  // Creates the map again if it has another size. Without a size, returns it as it is.
  GlShadowMap& ShadowMap(RenderTarget target, glm::ivec2 size = {}) {
    const bool isMoving = target == RenderTarget::MovingShadows;
    auto& map = isMoving ? movingShadowMap : stillShadowMap;
    if (map && (size == glm::ivec2(0) || map->size == size)) return *map;
    const bool wasLarger = map && map->size.x > size.x;
    map = nullptr;  // frees it before allocating the new one
    map = std::make_unique<GlShadowMap>(glm::max(size, 3), isMoving ? 1 : nearLayer + 1);
    if (isSoftwareRenderer && wasLarger) ReleaseOldTextures();
    return *map;
  }
  // The border stays clear, so that everything outside the map is lit.
  static void ExcludeBorder(const GlShadowMap& map) {
    glEnable(GL_SCISSOR_TEST);
    glScissor(1, 1, map.size.x - 2, map.size.y - 2);
  }
  void BindShadowMaps(bool areRead) {  // a map must not be bound while it is drawn into
    for (auto [unit, target] :
         {std::pair{StillShadowsUnit, RenderTarget::StillShadows}, {MovingShadowsUnit, RenderTarget::MovingShadows}}) {
      const GLuint map = areRead ? ShadowMap(target).texture : 0;
      glActiveTexture(GL_TEXTURE0 + unit);
      glBindTexture(GL_TEXTURE_2D_ARRAY, map);
    }
    glActiveTexture(GL_TEXTURE0);
  }
  // A software driver sometimes starts a second picture while the first is still being filled, and then keeps the
  // textures of the first until this happens again. In the lobby these were 15 MB of the last match. Two slow pictures
  // without visible content make it release them.
  void ReleaseOldTextures() {
    BindScreen();
    for (int picture = 0; picture < 2; ++picture) {
      for (int layer = 0; layer < 8; ++layer) DrawOverPicture(*white, 0, 1, nearPlane);
      glFlush();
    }
  }

  // ---- the picture and the screen

  const GlTexture& Glow(float threshold, float radius) {
    if (!bloom) bloom = std::make_unique<GlBloom>(CopyProgram());
    if (isDirect) BindScreen();
    return bloom->Make(isDirect ? 0 : picture.ColourTexture(), Screen::Size(), threshold, radius, emptyVertexArray);
  }
  // Covers the whole picture with one large triangle, behind everything that is nearer than `depth` (-1 to 1).
  void DrawOverPicture(const GlTexture& texture, float strength, float glow, float depth) {
    const auto s = uint8_t(strength * 255);
    const glm::u8vec4 colour(s, s, s, 255);
    const FlatVertex vertices[] = {{{-1, -1, depth}, {0, 0}, colour, glow},
                                   {{3, -1, depth}, {2, 0}, colour, glow},
                                   {{-1, 3, depth}, {0, 2}, colour, glow}};
    const uint32_t indices[] = {0, 1, 2};
    fullScreenMesh = MakeFlatMesh(vertices, indices, std::move(fullScreenMesh));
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
      const GLuint colours = picture.ColourTexture();
      BindScreen();
      upscaler->Draw(colours, emptyVertexArray);
    } else if (from == to || !isSoftwareRenderer) {  // some GPU drivers can't blit to a window
      const GLuint colours = picture.ColourTexture();
      BindScreen();
      if (from == to) glBindSampler(ImageUnit, nearestSampler);
      DrawFullScreen(CopyProgram(), colours, emptyVertexArray);
      glBindSampler(ImageUnit, 0);
    } else {
      picture.BindForReading();
      glBindFramebuffer(GL_DRAW_FRAMEBUFFER, window.x ? 0 : offscreen.Framebuffer());
      glBlitFramebuffer(0, 0, from.x, from.y, bars.x, bars.y, bars.x + to.x, bars.y + to.y, GL_COLOR_BUFFER_BIT,
                        GL_LINEAR);
      BindScreen();
    }
  }

  static constexpr float nearPlane = -1;  // depth in clip space
  static constexpr int nearLayer = 1;     // of the map of still shadows: the finer one around the player

  GlFrame picture, offscreen;  // offscreen: replaces the screen when there is no window
  GlSmoothViews smoothViews;
  glm::ivec2 window{0};
  int samples = 0;
  bool isRead = false;
  bool isDirect = false;  // the picture is drawn directly to the screen

  std::unique_ptr<Program> programs[size_t(Paint::Count)];
  std::unique_ptr<Program> plainProgram;                        // solid without gloss
  std::unique_ptr<Program> fewerShadows[size_t(Shadows::All)];  // solid with fewer shadows
  GLuint copyProgram = 0;

  std::unique_ptr<GlShadowMap> stillShadowMap, movingShadowMap;
  GLuint uniformBuffers[2] = {};  // by UniformBlock
  GLuint selectedIndices = 0;     // Pass::selection
  GLuint emptyVertexArray = 0;
  GLuint nearestSampler = 0;  // no filtering, which halves the cost of reading a pixel
  std::unique_ptr<GlTexture> white;
  std::shared_ptr<GraphicsMesh> fullScreenMesh;

  std::unique_ptr<GlBloom> bloom;
  std::unique_ptr<GlSmoke> smoke;
  std::unique_ptr<GlUpscaler> upscaler;
  float nearestSmoke = nearPlane;

  // Triangles after which a flush is due, when a pass begins and within a pass.
  static constexpr uint32_t passFlushLimit = 2000, drawFlushLimit = 8000;
  uint32_t unflushedTriangles = 0;

  size_t nextPaint = 0;  // to warm up
  int waitedFrames = 0;
  int framesToCompilerRelease = 0;  // the compiler takes 7 MB, but is slow to load again
};
}  // namespace

std::unique_ptr<Graphics> MakeGlGraphics() { return std::make_unique<GlGraphics>(); }
}  // namespace engine
