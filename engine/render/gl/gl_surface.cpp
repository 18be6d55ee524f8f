/*
 * Manages a colour texture that can be drawn into directly or, with several samples, through a
 * separate multisampled renderbuffer. Resize() builds the storage, BeginDrawing() or
 * BeginCopying() picks the framebuffer, and Picture() or PictureBuffer() first merges the samples
 * into the texture if that is still due. _isResolved tracks whether the texture is up to date.
 */
#include "engine/render/gl/gl_surface.hpp"

#include <algorithm>
#include <stdexcept>

void GlSurface::Resize(int width, int height, int samples, PixelFormat format, bool depth) {
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  // Clamped before the comparison below, so that asking for 16 samples on a card with 8 doesn't
  // rebuild the surface at each call.
  samples = std::clamp(samples, 1, int(most));
  if (width == _width && height == _height && samples == _samples && format == _format && depth == _depth) return;
  *this = GlSurface();  // frees the old textures and buffers
  _width = width;
  _height = height;
  _samples = samples;
  _format = format;
  _depth = depth;

  bool red = format == PixelFormat::R8;
  // For memory accounting: 1920 x 1080 in four bytes is 8,294,400 bytes, and four samples add
  // 33,177,600 for colour.
  const size_t pixels = size_t(width) * size_t(height), bytes = pixels * (red ? 1 : 4);
  BindForChange(_picture);
  glTexImage2D(GL_TEXTURE_2D, 0, red ? GL_R8 : GL_RGBA8, width, height, 0, red ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
               nullptr);
  _picture.Size = {CardUse::Surfaces, bytes};
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  for (GLenum size : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, size, GL_LINEAR);

  glBindFramebuffer(GL_FRAMEBUFFER, _plain);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _picture, 0);
  if (samples > 1) {
    glBindRenderbuffer(GL_RENDERBUFFER, _samplesOfColor);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, red ? GL_R8 : GL_RGBA8, width, height);
    _samplesOfColor.Size = {CardUse::Surfaces, bytes * size_t(samples)};
    glBindFramebuffer(GL_FRAMEBUFFER, _sampled);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _samplesOfColor);
  }
  // Depth goes to whichever framebuffer was bound last: _sampled with several samples, otherwise
  // _plain. Its sample count must match the colour attachment's, hence 0 beside the plain texture.
  if (depth) {
    glBindRenderbuffer(GL_RENDERBUFFER, _depths);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH24_STENCIL8, width, height);
    _depths.Size = {CardUse::Surfaces, pixels * 4 * size_t(samples)};
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _depths);
  }
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    throw std::runtime_error("the graphics driver refuses a picture to draw into");
}

void GlSurface::BeginDrawing() {
  glBindFramebuffer(GL_FRAMEBUFFER, _samples > 1 ? _sampled : _plain);
  glViewport(0, 0, _width, _height);
  _isResolved = _samples <= 1;
}

// Marked as resolved because the texture itself is written now; a later Resolve() would cover it
// with the old samples.
void GlSurface::BeginCopying() {
  glBindFramebuffer(GL_FRAMEBUFFER, _plain);
  glViewport(0, 0, _width, _height);
  _isResolved = true;
}

// Leaves _plain bound for drawing and the scissor test off, so further multisampled drawing needs
// BeginDrawing() again.
void GlSurface::Resolve() {
  if (_isResolved) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, _sampled);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _plain);
  // A scissor rectangle would also clip the blit.
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  _isResolved = true;
}

GLuint GlSurface::Picture() {
  Resolve();
  return _picture;
}
GLuint GlSurface::PictureBuffer() {
  Resolve();
  return _plain;
}
