/*
 * Wraps GL names for textures, meshes, render targets and shadow maps, and makes framebuffers on
 * first use, except for the shadow map's. The picture is drawn into GlFrame after Bind, and asking
 * for its colours or depths first resolves the samples into a second set of textures.
 * GlSmoothViews does the same for a GlTexture, through multisampled buffers that grow to fit and
 * are dropped after a long pause. The Bind methods of the render targets also set the viewport.
 * Later calls build on the GL bindings that earlier ones leave behind, so their order matters.
 */
#include "gl_objects.h"

namespace engine {

// ---- textures

GlTexture::GlTexture(glm::ivec2 s, Format format, const void* pixels)
    : Texture(s), pixelFormat(format == Format::Grey ? GL_RED : GL_RGBA) {
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D, id);
  // Rows are packed without gaps: a grey picture 5 pixels wide has 5 bytes per row, where the
  // default alignment of 4 would step 8 bytes and skew it.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexImage2D(GL_TEXTURE_2D, 0, format == Format::Grey ? GL_R8 : GL_RGBA8, s.x, s.y, 0, pixelFormat, GL_UNSIGNED_BYTE,
               pixels);
  // The default filter reads mipmaps, but only level 0 exists, so without this the texture would
  // be incomplete and couldn't be sampled.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // For example, a grey of .5 reads as (.5, .5, .5, .5), which is half-transparent white with
  // premultiplied alpha.
  if (format == Format::Grey)  // reads as white with that alpha
    for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
}
GlTexture::~GlTexture() {
  // After a change of context the same numbers may name objects of the new one, which must not be
  // deleted. Names that are still 0, as in a texture never drawn into, are ignored by the calls
  // below.
  if (edition.IsOutdated()) return;
  glDeleteTextures(1, &id);
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteRenderbuffers(1, &depthBuffer);
}
void GlTexture::Update(glm::ivec2 at, glm::ivec2 part, const void* pixels) {
  glBindTexture(GL_TEXTURE_2D, id);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glTexSubImage2D(GL_TEXTURE_2D, 0, at.x, at.y, part.x, part.y, pixelFormat, GL_UNSIGNED_BYTE, pixels);
}
// The framebuffer is made once. A depth buffer is added the first time one is asked for and then
// stays attached, even for later calls without depth.
void GlTexture::Bind(bool withDepth) {
  const bool isFirst = !framebuffer;
  if (isFirst) glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  if (isFirst) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
  if (withDepth && !depthBuffer) {
    glGenRenderbuffers(1, &depthBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, depthBuffer);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, size.x, size.y);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depthBuffer);
  }
  glViewport(0, 0, size.x, size.y);
}

// ---- meshes

GlMesh::GlMesh() {
  glGenVertexArrays(1, &vertexArray);
  glGenBuffers(1, &vertexBuffer);
  glGenBuffers(1, &indexBuffer);
}
GlMesh::~GlMesh() {
  if (edition.IsOutdated()) return;
  glDeleteVertexArrays(1, &vertexArray);
  glDeleteBuffers(1, &vertexBuffer);
  glDeleteBuffers(1, &indexBuffer);
}
// The vertex array comes first because it records which index buffer is bound. The vertex buffer
// stays bound for Attribute, which ties its pointer to the current GL_ARRAY_BUFFER, so Attribute
// belongs after Fill.
void GlMesh::Fill(const void* vertices, size_t bytes, std::span<const uint32_t> indices) {
  glBindVertexArray(vertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), vertices, GL_STATIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STATIC_DRAW);
}
void GlMesh::Attribute(GLuint location, GLint components, GLenum type, bool normalized, size_t stride, size_t offset) {
  glEnableVertexAttribArray(location);
  glVertexAttribPointer(location, components, type, normalized, GLsizei(stride), reinterpret_cast<const void*>(offset));
}

// ---- render targets

static void SetTextureParameters(GLenum textureType, GLint filter) {
  glTexParameteri(textureType, GL_TEXTURE_MIN_FILTER, filter);
  glTexParameteri(textureType, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(textureType, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(textureType, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

static void AttachRenderbuffer(GLenum attachment, GLuint buffer, GLenum format, glm::ivec2 size, int samples) {
  glBindRenderbuffer(GL_RENDERBUFFER, buffer);
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
}
// Tells the GPU not to write a buffer back to memory.
static void Discard(GLenum attachment) { glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &attachment); }

void GlSmoothViews::Bind(GlTexture& newView, int newSamples) {
  view = &newView;
  unusedFrames = 0;
  // The buffers grow in each direction separately: after views of 512 x 256 and 256 x 512 they are
  // 512 x 512. A smaller view uses only their lower left corner, which is what the viewport and
  // the blit in Resolve cover.
  const glm::ivec2 viewSize = view->Size(), needed = glm::max(size, viewSize);
  if (!framebuffer) {
    glGenFramebuffers(1, &framebuffer);
    glGenRenderbuffers(1, &colourBuffer);
    glGenRenderbuffers(1, &depthBuffer);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  if (size != needed || samples != newSamples) {
    size = needed;
    samples = newSamples;
    AttachRenderbuffer(GL_COLOR_ATTACHMENT0, colourBuffer, GL_RGBA8, size, samples);
    AttachRenderbuffer(GL_DEPTH_ATTACHMENT, depthBuffer, GL_DEPTH_COMPONENT24, size, samples);
  }
  glViewport(0, 0, viewSize.x, viewSize.y);
}
void GlSmoothViews::Resolve() {
  if (!view) return;
  const glm::ivec2 viewSize = view->Size();
  // Binds the texture for drawing and reading; the next line then replaces it for reading only. As
  // view becomes null, a second Resolve does nothing.
  std::exchange(view, nullptr)->Bind(false);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
  // Only colours are copied, so the depths can go before the blit, but the colours only after it.
  Discard(GL_DEPTH_ATTACHMENT);
  glBlitFramebuffer(0, 0, viewSize.x, viewSize.y, 0, 0, viewSize.x, viewSize.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  Discard(GL_COLOR_ATTACHMENT0);
}
void GlSmoothViews::NextFrame() {
  constexpr int maxUnusedFrames = 300;  // players often look through a scope again soon
  // Bind resets the count, so the buffers go at the 300th call after the last view. The assignment
  // below also zeroes size, which makes the next Bind allocate storage again.
  if (!framebuffer || ++unusedFrames < maxUnusedFrames) return;
  glDeleteFramebuffers(1, &framebuffer);
  glDeleteRenderbuffers(1, &colourBuffer);
  glDeleteRenderbuffers(1, &depthBuffer);
  *this = {};
}

static void AttachTexture(GLenum attachment, GLuint& texture, glm::ivec2 size) {
  if (!texture) glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D, texture);
  if (attachment == GL_DEPTH_ATTACHMENT) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size.x, size.y, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    // OpenGL ES 3 can't filter depth textures linearly unless their lookups compare.
    SetTextureParameters(GL_TEXTURE_2D, GL_NEAREST);
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    SetTextureParameters(GL_TEXTURE_2D, GL_LINEAR);
  }
  glFramebufferTexture2D(GL_FRAMEBUFFER, attachment, GL_TEXTURE_2D, texture, 0);
}

void GlFrame::Buffers::Allocate(glm::ivec2 size, int samples) {
  if (!id) {
    glGenFramebuffers(1, &id);
    glGenRenderbuffers(1, &colourBuffer);
    glGenRenderbuffers(1, &depthBuffer);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, id);
  if (samples) {
    AttachRenderbuffer(GL_COLOR_ATTACHMENT0, colourBuffer, GL_RGBA8, size, samples);
    AttachRenderbuffer(GL_DEPTH_ATTACHMENT, depthBuffer, GL_DEPTH_COMPONENT24, size, samples);
  } else {
    AttachTexture(GL_COLOR_ATTACHMENT0, colourTexture, size);
    AttachTexture(GL_DEPTH_ATTACHMENT, depthTexture, size);
  }
}
void GlFrame::Bind(glm::ivec2 newSize, int newSamples) {
  if (size != newSize || samples != newSamples || !drawn.id) {
    size = newSize;
    samples = newSamples;
    drawn.Allocate(size, samples);
    // Allocating with 0 samples gives textures, which shaders can read, unlike the renderbuffers
    // of drawn.
    if (samples) resolved.Allocate(size, 0);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, drawn.id);
  glViewport(0, 0, size.x, size.y);
}
// With multisampling this leaves resolved bound for drawing too, so Bind must come before more is
// drawn into the frame. Depths that aren't asked for are discarded, so DepthTexture has to be
// called before ColourTexture if both are needed.
void GlFrame::Resolve(GLbitfield buffers) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn.id);
  if (!(buffers & GL_DEPTH_BUFFER_BIT)) Discard(GL_DEPTH_ATTACHMENT);
  if (!samples) return;
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolved.id);
  glBlitFramebuffer(0, 0, size.x, size.y, 0, 0, size.x, size.y, buffers, GL_NEAREST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, resolved.id);
}
void GlFrame::BindForReading() { Resolve(GL_COLOR_BUFFER_BIT); }
GLuint GlFrame::ColourTexture() {
  Resolve(GL_COLOR_BUFFER_BIT);
  return samples ? resolved.colourTexture : drawn.colourTexture;
}
GLuint GlFrame::DepthTexture() {
  Resolve(GL_DEPTH_BUFFER_BIT);
  return samples ? resolved.depthTexture : drawn.depthTexture;
}

// ---- shadow maps

GlShadowMap::GlShadowMap(glm::ivec2 s, int layers) : size(s) {
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
  // Accurate to a few millimetres.
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_DEPTH_COMPONENT16, size.x, size.y, layers);
  SetTextureParameters(GL_TEXTURE_2D_ARRAY, GL_LINEAR);
  // Lookups compare depths, and filter the results: bilinear percentage-closer filtering by the hardware.
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glGenFramebuffers(1, &framebuffer);
  // New storage has undefined contents, so each layer is cleared before a lookup can reach it.
  for (int i = 0; i < layers; ++i) {
    Bind(i);
    glClear(GL_DEPTH_BUFFER_BIT);
  }
}
GlShadowMap::~GlShadowMap() {
  if (edition.IsOutdated()) return;
  glDeleteTextures(1, &texture);
  glDeleteFramebuffers(1, &framebuffer);
}
void GlShadowMap::Bind(int layer) {
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  // One framebuffer serves all layers, so this replaces the layer attached by the previous call.
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, texture, 0, layer);
  glViewport(0, 0, size.x, size.y);
}
}  // namespace engine
