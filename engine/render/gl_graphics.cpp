#include <GLES3/gl3.h>

#include <cstddef>
#include <glm/gtc/type_ptr.hpp>

#include "engine/core/screen.h"
#include "gl_program.h"
#include "graphics.h"

namespace engine {
namespace {
bool open = false;  // what outlives the context must not touch it

struct GlTexture : Texture {
  GLuint id = 0;
  GLenum layout;

  GlTexture(glm::ivec2 s, Format format, const void* pixels) : Texture(s), layout(format == Format::Grey ? GL_RED : GL_RGBA) {
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, format == Format::Grey ? GL_R8 : GL_RGBA8, s.x, s.y, 0, layout, GL_UNSIGNED_BYTE, pixels);
    for (auto [what, value] : {std::pair{GL_TEXTURE_MIN_FILTER, GL_LINEAR},
                               {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                               {GL_TEXTURE_MAX_LEVEL, 0},
                               {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                               {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE}})
      glTexParameteri(GL_TEXTURE_2D, GLenum(what), value);
    if (format == Format::Grey)  // reads like a white one with that alpha
      for (GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
  }
  ~GlTexture() override {
    if (open) glDeleteTextures(1, &id);
  }
  void Update(glm::ivec2 at, glm::ivec2 part, const void* pixels) override {
    glBindTexture(GL_TEXTURE_2D, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, at.x, at.y, part.x, part.y, layout, GL_UNSIGNED_BYTE, pixels);
  }
};

struct GlMesh : GraphicsMesh {
  GLuint array = 0, buffers[2] = {};

  GlMesh() {
    glGenVertexArrays(1, &array);
    glGenBuffers(2, buffers);
  }
  void Fill(const void* vertices, size_t bytes, std::span<const uint32_t> indices) {
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), vertices, GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STATIC_DRAW);
  }
  ~GlMesh() override {
    if (!open) return;
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(2, buffers);
  }
};
void Attribute(GLuint place, GLint parts, GLenum kind, bool normalized, size_t stride, size_t offset) {
  glEnableVertexAttribArray(place);
  glVertexAttribPointer(place, parts, kind, normalized, GLsizei(stride), reinterpret_cast<const void*>(offset));
}

// Where the picture is drawn before it is shown.
struct Frame {
  GLuint id = 0, colour = 0, depth = 0;
  glm::ivec2 size{0};

  void Resize(glm::ivec2 to) {
    if (size == to) return;
    if (!id) glGenFramebuffers(1, &id), glGenRenderbuffers(1, &colour), glGenRenderbuffers(1, &depth);
    size = to;
    glBindRenderbuffer(GL_RENDERBUFFER, colour);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, to.x, to.y);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, to.x, to.y);
    glBindFramebuffer(GL_FRAMEBUFFER, id);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colour);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
  }
};

constexpr char flatVertex[] = R"(
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
uniform mat4 place;
out vec2 t;
out vec4 c;
void main() {
  t = uv;
  c = vec4(colour.rgb * colour.a, colour.a);
  gl_Position = place * vec4(at, 1.);
})";
constexpr char flatFragment[] = R"(
uniform sampler2D picture;
in vec2 t;
in vec4 c;
out vec4 o;
void main() { o = texture(picture, t) * c; })";

class GlGraphics : public Graphics {
 public:
  GlGraphics() {
    open = true;
    const uint32_t pixel = ~0u;
    white = std::make_shared<GlTexture>(glm::ivec2(1), Texture::Format::Colour, &pixel);
    flat = MakeProgram(flatVertex, flatFragment);
    flatPlace = glGetUniformLocation(flat, "place");
  }
  ~GlGraphics() override {
    white.reset();
    open = false;
  }

  std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format format, const void* pixels) override {
    return std::make_shared<GlTexture>(size, format, pixels);
  }
  std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> vertices, std::span<const uint32_t> indices,
                                             std::shared_ptr<GraphicsMesh> instead) override {
    auto mesh = std::dynamic_pointer_cast<GlMesh>(instead);
    if (!mesh) mesh = std::make_shared<GlMesh>();
    mesh->Fill(vertices.data(), vertices.size_bytes(), indices);
    Attribute(0, 3, GL_FLOAT, false, sizeof(FlatVertex), offsetof(FlatVertex, at));
    Attribute(1, 2, GL_FLOAT, false, sizeof(FlatVertex), offsetof(FlatVertex, uv));
    Attribute(2, 4, GL_UNSIGNED_BYTE, true, sizeof(FlatVertex), offsetof(FlatVertex, colour));
    return mesh;
  }

  void Finish(glm::ivec2 window) override {
    if (!window.x || !frame.id) return glFinish();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame.id);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, frame.size.x, frame.size.y, 0, 0, window.x, window.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  }
  std::vector<glm::u8vec4> Read() override {
    const glm::ivec2 size = frame.size;
    std::vector<glm::u8vec4> out(size_t(size.x) * size_t(size.y)), row(static_cast<size_t>(size.x));
    glBindFramebuffer(GL_FRAMEBUFFER, frame.id);
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, out.data());
    for (int y = 0; y < size.y / 2; ++y)
      std::swap_ranges(&out[size_t(y * size.x)], &out[size_t(y * size.x)] + size.x, &out[size_t((size.y - 1 - y) * size.x)]);
    return out;
  }

 protected:
  void OnBegin(const Pass& pass) override {
    frame.Resize(Screen::Size());
    glBindFramebuffer(GL_FRAMEBUFFER, frame.id);
    glViewport(0, 0, frame.size.x, frame.size.y);
    glDisable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    glClearColor(pass.colour.r, pass.colour.g, pass.colour.b, pass.colour.a);
    if (pass.clear) glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  }
  void OnDraw(const DrawCall& call) override {
    glUseProgram(flat);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_FALSE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    call.window.z > 0 ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
    glScissor(call.window.x, call.window.y, call.window.z, call.window.w);
    glUniformMatrix4fv(flatPlace, 1, GL_FALSE, glm::value_ptr(call.place));
    glBindTexture(GL_TEXTURE_2D, static_cast<const GlTexture*>(call.texture ? call.texture : white.get())->id);
    glBindVertexArray(static_cast<const GlMesh*>(call.mesh)->array);
    glDrawElements(GL_TRIANGLES, GLsizei(call.count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(call.first) * 4));
  }

 private:
  Frame frame;
  std::shared_ptr<GlTexture> white;
  GLuint flat = 0;
  GLint flatPlace = -1;
};
}  // namespace

std::unique_ptr<Graphics> MakeGlGraphics() { return std::make_unique<GlGraphics>(); }
}  // namespace engine
