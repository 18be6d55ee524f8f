// Triangles of the interface, and what the renderer gets of a canvas.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/shared.hpp"
#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"
#include "engine/math/matrix.hpp"

class Material;
class Texture;

struct UiVertex {
  Vec3 Position;
  Vec2 Uv;
  Color32 Tint;  // as seen on screen, not multiplied by its alpha
};

// What a graphic shows, in the units of its rectangle: the pivot is the origin, y goes up. The triangles are drawn one
// over the other and seen from both sides.
struct UiMesh {
  struct Run {  // the triangles from here on show this picture; until the first run there is none but plain colour
    uint32_t FirstIndex;
    Ptr<Texture> Picture;
  };
  std::vector<UiVertex> Vertices;
  std::vector<uint32_t> Indices;
  std::vector<Run> Runs;

  void Clear() { Vertices.clear(), Indices.clear(), Runs.clear(); }
  void Show(Ptr<Texture> picture);
  uint32_t Add(Vec2 position, Color32 tint, Vec2 uv = {});  // returns its index
  void Triangle(uint32_t a, uint32_t b, uint32_t c) { Indices.insert(Indices.end(), {a, b, c}); }
  void Quad(const Rect& place, const Rect& uv, Color32 tint);
};

// Triangles that are drawn at once.
struct UiBatch {
  Ptr<Texture> Picture;   // none: plain colours
  Ptr<Material> Surface;  // none: picture times tint
  uint32_t FirstIndex = 0, IndexCount = 0;
  bool IsClipped = false;
  Rect Clip;      // in the units of the vertices: nothing shows outside
  Vec2 Softness;  // and it fades in over so much from each edge
};

// A whole canvas, ready to be drawn.
struct CanvasView {
  std::span<const UiVertex> Vertices;
  std::span<const uint32_t> Indices;
  std::span<const UiBatch> Batches;  // from below to above
  Mat4 Placing;      // of the vertices: in pixels from the screen's lower left corner, or in the world for a camera
  uint64_t Canvas;   // whose it is
  uint32_t Version;  // of the vertices and indices: the same ones needn't be sent to the graphics card again
};
