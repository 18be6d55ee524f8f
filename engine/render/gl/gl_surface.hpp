// A picture that is drawn into, with depth, and with several samples a pixel if edges are to be smooth.
#pragma once
#include "engine/render/gl/gl.hpp"
#include "engine/render/texture.hpp"

class GlSurface {
 public:
  void Resize(int width, int height, int samples, PixelFormat format, bool depth);
  int Width() const { return _width; }
  int Height() const { return _height; }

  void BeginDrawing();     // binds it with all its samples
  void BeginCopying();     // binds the plain picture
  GLuint Picture();        // what was drawn so far
  GLuint PictureBuffer();  // the same, to be read from

 private:
  void Resolve();
  int _width = 0, _height = 0, _samples = 0;
  PixelFormat _format = PixelFormat::Rgba8;
  bool _depth = false, _isResolved = true;
  GlTexture _picture;
  GlRenderbuffer _samplesOfColor, _depths;
  GlFramebuffer _plain, _sampled;
};
