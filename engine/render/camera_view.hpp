// All that is needed to draw what one camera sees.
#pragma once
#include <array>
#include <cstdint>
#include <span>

#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"
#include "engine/math/matrix.hpp"
#include "engine/render/atmosphere.hpp"

class Material;
class Mesh;
class PropertySet;
class Renderer;
class Texture;

// A vertex, in world space, of triangles that are generated for each camera: lines, trails, sprites, particles.
struct StreamVertex {
  Vec3 Position;
  Vec2 Uv;
  Color32 Tint;
  Vec4 Custom;  // its meaning depends on the shader
};

// Triangles with one material: usually a sub-mesh of one renderer.
struct DrawItem {
  const Mesh* Shape = nullptr;  // null: triangles of StreamVertex, with indices in CameraView::Indices
  const Material* Look = nullptr;
  const PropertySet* Overrides = nullptr;
  const Mat4* ToWorld = nullptr;
  const Renderer* Owner = nullptr;  // null if it is drawn without an object
  uint32_t FirstIndex = 0, IndexCount = 0;
  uint32_t RoughCount = 0;  // how many of the indices, from FirstIndex on, shadows need
  uint32_t FirstBone = NoBones;
  uint32_t Still = 0;  // 0, or for a motionless mesh the key under which ports cache its vertices in world space
  uint32_t RenderingLayers = 1;
  float Distance = 0;  // from the eye, along the direction of view
  int16_t Order = 0;   // transparent things are sorted by it, then by distance
  uint8_t Layer = 0;
  bool ReceivesShadows = true;

  static constexpr uint32_t NoBones = ~0u;
};

// Copies of one mesh at many places, drawn in one call: grass, for example.
struct InstancedItem {
  const Mesh* Shape = nullptr;
  uint32_t SubMesh = 0;
  const Material* Look = nullptr;
  const PropertySet* Overrides = nullptr;  // "_Color" and "_TilingAndOffset" may list a value for each place
  std::span<const Mat4> Places;
};

enum class LightKind : uint8_t { Directional, Point, Spot };

struct LightView {
  LightKind Kind = LightKind::Point;
  Vec3 Position, Direction;
  Vec3 Power;  // linear, per channel
  float Range = 0;
  float CosInner = 1, CosOuter = 0;  // of a spot's cone
  float ShadowStrength = 0;          // 0: none
  bool SoftShadows = false;
};

// A shadow map: depth as seen from a light. There are four, in the order of ShadowMap: the sun's for what is near the
// camera, the sun's for what the camera sees up to RenderQuality::ShadowDistance, one from straight above, by which
// things darken the ground around them, and the first lamp's.
struct ShadowView {
  Mat4 ToClip;
  float PixelSize = 0;                // in metres; 0 if there is no such map
  std::span<const uint32_t> Casters;  // indices into CameraView::Items
};
enum class ShadowMap : uint8_t { Near, Far, Sky, Lamp };
inline constexpr size_t ShadowMaps = 4;

// Draws the visible meshes of some rendering layers once more, with another material.
struct OverridePass {
  uint32_t RenderingLayers = 0, Layers = ~0u;
  const Material* Look = nullptr;
  int ShaderPass = 0;
  uint32_t ExceptAllOf = 0;        // leaves out what is in all of these rendering layers
  const Renderer* Only = nullptr;  // null: for all renderers
};

enum class CameraClear : uint8_t { Sky, Color, Depth, Nothing };

struct CameraView {
  Mat4 View, Projection;
  Vec3 Eye;
  Texture* Target = nullptr;  // null: the screen
  Rect Area{{0, 0}, {1, 1}};  // as a share of the target; nothing reads it yet
  CameraClear Clear = CameraClear::Sky;
  Color Background;
  Atmosphere Air;
  float Time = 0;  // in seconds, for shaders that move things
  const PropertySet* Globals = nullptr;

  std::span<const DrawItem> Items;
  std::span<const uint32_t> Visible;  // indices into Items, in their order of drawing
  std::span<const Mat4> Bones;
  std::span<const StreamVertex> Vertices;
  std::span<const uint32_t> Indices;
  std::span<const InstancedItem> Instanced;
  std::span<const LightView> Lights;  // the sun first, if there is one
  std::array<ShadowView, ShadowMaps> Shadows;
  const ShadowView& Shadow(ShadowMap map) const { return Shadows[size_t(map)]; }
  std::span<const OverridePass> Passes;
};
