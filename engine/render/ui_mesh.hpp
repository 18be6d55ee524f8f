// What the interface is drawn from: textured, coloured triangles in the units of their canvas.
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"
#include "engine/math/matrix.hpp"

class Material;
class Texture;

struct UiVertex {
  Vec3 Position;  // z is 0 in the plane of the canvas
  Vec2 Uv;
  Color32 Tint;
};

class UiMesh {  // of one graphic or of a whole canvas
 public:
  std::vector<UiVertex> Vertices;
  std::vector<uint32_t> Indices;  // three for each triangle, clockwise or not

  void Clear();
  void AddQuad(const Rect& place, const Rect& uv, Color32 tint);
  void AddQuad(const std::array<UiVertex, 4>& corners);  // in order around the quad
  void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { Indices.insert(Indices.end(), {a, b, c}); }
  void Add(const UiMesh& other);
};

// Consecutive triangles with one picture and material. Nothing is drawn outside the clip, and they fade towards its
// edges.
struct UiBatch {
  const Texture* Picture = nullptr;  // null: plain colour, or the picture of Look
  const Material* Look = nullptr;    // null: the shader "ui" as it is
  Rect Clip{{-Infinity, -Infinity}, {Infinity, Infinity}};
  Vec4 Softness;  // the width of that fade at the left, lower, right and upper edge
  uint32_t FirstIndex = 0, IndexCount = 0;
};

// The vertices of one graphic on a canvas: up to the first one of the next piece.
struct UiPiece {
  uint32_t FirstVertex;
  uint32_t Version;  // of the canvas, when they last changed
};

// A canvas, ready to be drawn. The data that it points to must exist until RenderPort::Draw() returns.
struct CanvasView {
  std::span<const UiVertex> Vertices;
  std::span<const uint32_t> Indices;
  std::span<const UiBatch> Batches;  // in their order, the lowest first
  Mat4 ToClip;                       // from units of the canvas
  bool BehindThings = false;         // for canvases in the world: nearer things that the last camera drew hide it
  Texture* Target = nullptr;         // null: the screen

  // For ports that keep a copy, and update only the pieces that are newer than it.
  uint64_t MirrorId = 0;  // 0: the canvas is drawn only once, so no copy of it can be reused
  uint32_t Version = 0;
  uint32_t BuiltAt = 0;  // the version since which only the values of vertices have changed
  std::span<const UiPiece> Pieces;

  // ToClip for a canvas of this size over the whole screen, with its origin in the lower left corner.
  static Mat4 OverScreen(Vec2 size);
};
