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
  Vec3 Position;  // z is for what turns out of the plane
  Vec2 Uv;
  Color32 Tint;
};

class UiMesh {  // of one graphic or of a whole canvas
 public:
  std::vector<UiVertex> Vertices;
  std::vector<uint32_t> Indices;  // three a triangle, of either direction

  void Clear();
  void AddQuad(const Rect& place, const Rect& uv, Color32 tint);
  void AddQuad(const std::array<UiVertex, 4>& corners);  // around it
  void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { Indices.insert(Indices.end(), {a, b, c}); }
  void Add(const UiMesh& other);
};

// Triangles that follow each other and look alike. Nothing is drawn outside the clip; towards its edges they fade over
// so many units.
struct UiBatch {
  const Texture* Picture = nullptr;  // none: plain colour
  const Material* Look = nullptr;    // none: the shader "ui" as it is
  Rect Clip{{-Infinity, -Infinity}, {Infinity, Infinity}};
  Vec4 Softness;  // at the left, lower, right and upper edge
  uint32_t FirstIndex = 0, IndexCount = 0;
};

// The vertices of one graphic on a canvas: up to the first one of the next piece.
struct UiPiece {
  uint32_t FirstVertex;
  uint32_t Version;  // of the canvas, when they last changed
};

// A canvas, finished for drawing. What it refers to must stay until the call ends.
struct CanvasView {
  std::span<const UiVertex> Vertices;
  std::span<const uint32_t> Indices;
  std::span<const UiBatch> Batches;  // in their order, the lowest first
  Mat4 ToClip;                       // from units of the canvas
  bool BehindThings = false;         // hidden by what the last camera drew before it: for canvases in the world
  Texture* Target = nullptr;         // none: the screen

  // For those who keep a copy, and take over only the pieces that are newer than it.
  uint64_t MirrorId = 0;  // 0: it is made for this call alone
  uint32_t Version = 0;
  uint32_t BuiltAt = 0;  // the version since which only the values of vertices have changed
  std::span<const UiPiece> Pieces;

  // For a canvas of so many units over the whole screen, with its origin in the lower left corner.
  static Mat4 OverScreen(Vec2 size);
};
