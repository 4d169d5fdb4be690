#include "gl_objects.h"

namespace engine {

// ---- textures

GlTexture::GlTexture(glm::ivec2 s, Format format, const void* pixels)
    : Texture(s), layout(format == Format::Grey ? GL_RED : GL_RGBA) {
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D, id);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, format == Format::Grey ? GL_R8 : GL_RGBA8, s.x, s.y, 0, layout, GL_UNSIGNED_BYTE,
               pixels);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  if (format == Format::Grey)  // reads as white with that alpha
    for (GLenum part : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, part, GL_RED);
}
GlTexture::~GlTexture() {
  if (edition.IsOutdated()) return;
  glDeleteTextures(1, &id);
  glDeleteFramebuffers(1, &frame);
  glDeleteRenderbuffers(1, &depth);
}
void GlTexture::Update(glm::ivec2 at, glm::ivec2 part, const void* pixels) {
  glBindTexture(GL_TEXTURE_2D, id);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, at.x, at.y, part.x, part.y, layout, GL_UNSIGNED_BYTE, pixels);
}
void GlTexture::Bind(bool withDepth) {
  const bool isFirst = !frame;
  if (isFirst) glGenFramebuffers(1, &frame);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  if (isFirst) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
  if (withDepth && !depth) {
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
  }
  glViewport(0, 0, size.x, size.y);
}

// ---- meshes

GlMesh::GlMesh() {
  glGenVertexArrays(1, &array);
  glGenBuffers(2, buffers);
}
GlMesh::~GlMesh() {
  if (edition.IsOutdated()) return;
  glDeleteVertexArrays(1, &array);
  glDeleteBuffers(2, buffers);
}
void GlMesh::Fill(const void* vertices, size_t bytes, std::span<const uint32_t> indices) {
  glBindVertexArray(array);
  glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), vertices, GL_STATIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STATIC_DRAW);
}
void GlMesh::Attribute(GLuint location, GLint parts, GLenum kind, bool normalized, size_t stride, size_t offset) {
  glEnableVertexAttribArray(location);
  glVertexAttribPointer(location, parts, kind, normalized, GLsizei(stride), reinterpret_cast<const void*>(offset));
}

// ---- render targets

static void Attach(GLenum to, GLuint& texture, glm::ivec2 size) {
  const bool isDepth = to == GL_DEPTH_ATTACHMENT;
  if (!texture) glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  if (isDepth)
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size.x, size.y, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
  else glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, filter, isDepth ? GL_NEAREST : GL_LINEAR);
  for (GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, way, GL_CLAMP_TO_EDGE);
  glFramebufferTexture2D(GL_FRAMEBUFFER, to, GL_TEXTURE_2D, texture, 0);
}
void GlFrame::Buffers::Make(glm::ivec2 size, int samples) {
  if (!frame) {
    glGenFramebuffers(1, &frame);
    glGenRenderbuffers(1, &colour);
    glGenRenderbuffers(1, &depth);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  if (samples) {
    glBindRenderbuffer(GL_RENDERBUFFER, colour);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, colour);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH_COMPONENT24, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
  } else {
    Attach(GL_COLOR_ATTACHMENT0, colours, size);
    Attach(GL_DEPTH_ATTACHMENT, depths, size);
  }
}
void GlFrame::Bind(glm::ivec2 to, int wanted) {
  if (size != to || samples != wanted || !drawn.frame) {
    size = to;
    samples = wanted;
    drawn.Make(size, samples);
    if (samples) smoothed.Make(size, 0);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, drawn.frame);
  glViewport(0, 0, size.x, size.y);
}
void GlFrame::Smooth(GLbitfield what) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn.frame);
  if (!samples) return;
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, smoothed.frame);
  glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, size.x, size.y, what, GL_NEAREST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, smoothed.frame);
}
void GlFrame::BindForReading() { Smooth(GL_COLOR_BUFFER_BIT); }
GLuint GlFrame::Colours() {
  Smooth(GL_COLOR_BUFFER_BIT);
  return samples ? smoothed.colours : drawn.colours;
}
GLuint GlFrame::Depths() {
  Smooth(GL_DEPTH_BUFFER_BIT);
  return samples ? smoothed.depths : drawn.depths;
}

GlShadowMap::GlShadowMap(glm::ivec2 s, int layers) : size(s) {
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
  // Accurate to a few millimetres.
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_DEPTH_COMPONENT16, size.x, size.y, layers);
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
  for (GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D_ARRAY, way, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glGenFramebuffers(1, &frame);
  for (int i = 0; i < layers; ++i) {
    Bind(i);
    glClear(GL_DEPTH_BUFFER_BIT);
  }
}
GlShadowMap::~GlShadowMap() {
  if (edition.IsOutdated()) return;
  glDeleteTextures(1, &texture);
  glDeleteFramebuffers(1, &frame);
}
void GlShadowMap::Bind(int layer) {
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, texture, 0, layer);
  glViewport(0, 0, size.x, size.y);
}
}  // namespace engine
