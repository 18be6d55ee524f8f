// Draws canvases of the interface, and copies pictures.
#pragma once
#include "engine/render/canvas_calls.hpp"
#include "engine/render/gl/gl_programs.hpp"

class GlCanvas {
 public:
  GlCanvas(GlPrograms& programs, GlMirrors& mirrors, size_t picturesInACall)
      : _programs(programs), _mirrors(mirrors), _calls(picturesInACall) {}

  void Draw(const CanvasView& canvas, const PropertySet& globals);                 // onto what is bound
  void Copy(GLuint picture, const Material* through, const PropertySet& globals);  // over all that is bound

 private:
  GlPrograms& _programs;
  GlMirrors& _mirrors;
  GlVertexArray _layout, _nothing;
  GlBuffer _vertices, _pictures, _indices;
  CanvasCalls _calls;
};
