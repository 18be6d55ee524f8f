// The copy that the graphics card keeps of a canvas. If graphics have moved, or were built again with as many
// triangles and the same pictures, only their vertices are sent again; after other changes the whole canvas is.
#pragma once
#include <array>

#include "engine/render/canvas_calls.hpp"
#include "engine/render/gl/gl.hpp"

class GlCanvasMirror {
 public:
  void Follow(const CanvasView& canvas, CanvasCalls& joiner);  // updates the copy, and binds its layout
  std::span<const CanvasCall> Calls() const { return _calls; }

 private:
  void Renew(const CanvasView& canvas, CanvasCalls& joiner);
  void SendVertices(const CanvasView& canvas);
  static void SendNewer(const CanvasView& canvas, uint32_t version);

  struct Copy {
    GlBuffer Vertices;
    uint32_t Version = 0;  // of the canvas when it was copied; 0: copy everything again
  };
  std::array<Copy, 3> _copies;  // the card may still draw the last frames from the other two
  size_t _newest = 0;
  GlVertexArray _layout;
  GlBuffer _pictures, _indices;
  std::vector<CanvasCall> _calls;
  uint32_t _builtAt = 0;
};
