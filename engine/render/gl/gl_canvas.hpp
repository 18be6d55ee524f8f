// Draws canvases of the interface, and copies pictures.
#pragma once
#include <unordered_map>

#include "engine/render/gl/gl_canvas_mirror.hpp"
#include "engine/render/gl/gl_programs.hpp"

class GlCanvas {
 public:
  GlCanvas(GlPrograms& programs, GlMirrors& mirrors, size_t picturesInACall)
      : _programs(programs), _mirrors(mirrors), _calls(picturesInACall) {}

  void Draw(const CanvasView& canvas, const PropertySet& globals);  // onto the bound framebuffer
  void Forget(uint64_t mirrorId) { _canvases.erase(mirrorId); }
  void Copy(GLuint picture, const Material* through, const PropertySet& globals);  // over the whole bound framebuffer

 private:
  GlPrograms& _programs;
  GlMirrors& _mirrors;
  std::unordered_map<uint64_t, GlCanvasMirror> _canvases;
  GlVertexArray _nothing;
  CanvasCalls _calls;
};
