// A render target. It may have depth, and several samples per pixel for smooth edges.
#pragma once
#include "engine/render/gl/gl.hpp"
#include "engine/render/texture.hpp"

class GlSurface {
 public:
  void Resize(int width, int height, int samples, PixelFormat format, bool depth);
  int Width() const { return _width; }
  int Height() const { return _height; }

  void BeginDrawing();     // binds it for drawing with all samples
  void BeginCopying();     // binds it for overwriting, with one sample per pixel
  GLuint Picture();        // the texture with all that has been drawn
  GLuint PictureBuffer();  // the same as a framebuffer, for reading pixels

 private:
  void Resolve();
  int _width = 0, _height = 0, _samples = 0;
  PixelFormat _format = PixelFormat::Rgba8;
  bool _depth = false, _isResolved = true;
  GlTexture _picture;
  GlRenderbuffer _samplesOfColor, _depths;
  GlFramebuffer _plain, _sampled;
};
