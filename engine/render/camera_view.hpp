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

// Triangles that are made anew for each camera: lines, trails, sprites, particles. In the world.
struct StreamVertex {
  Vec3 Position;
  Vec2 Uv;
  Color32 Tint;
  Vec4 Custom;  // as the shader wants it
};

// One sub-mesh of one renderer.
struct DrawItem {
  const Mesh* Shape = nullptr;  // none: the indices are those of the stream
  const Material* Look = nullptr;
  const PropertySet* Overrides = nullptr;
  const Mat4* ToWorld = nullptr;
  const Renderer* Owner = nullptr;  // none for what is drawn without an object
  uint32_t FirstIndex = 0, IndexCount = 0;
  uint32_t RoughCount = 0;  // of the indices: enough for shadows
  uint32_t FirstBone = NoBones;
  uint32_t Still = 0;  // 0: it moves. Else the number by which a card keeps the vertices of this shape in this place
  uint32_t RenderingLayers = 1;
  float Distance = 0;  // from the eye, along its direction
  int16_t Order = 0;   // of transparent things, before their distance
  uint8_t Layer = 0;
  bool ReceivesShadows = true;

  static constexpr uint32_t NoBones = ~0u;
};

// Equal things at many places, in one call: grass.
struct InstancedItem {
  const Mesh* Shape = nullptr;
  uint32_t SubMesh = 0;
  const Material* Look = nullptr;
  const PropertySet* Overrides = nullptr;  // lists of vectors have one for each place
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

// Depth as a light sees it. There are four maps: of the sun for what is near and for all that the camera sees, of the
// whole sky from above, since things darken the ground around them, and of the first lamp.
struct ShadowView {
  Mat4 ToClip;
  float PixelSize = 0;                // in metres; 0 if there is no such map
  std::span<const uint32_t> Casters;  // among the items
};
enum class ShadowMap : uint8_t { Near, Far, Sky, Lamp };
inline constexpr size_t ShadowMaps = 4;

// Draws what the camera sees of some rendering layers again, with another material.
struct OverridePass {
  uint32_t RenderingLayers = 0, Layers = ~0u;
  const Material* Look = nullptr;
  int ShaderPass = 0;
  uint32_t ExceptAllOf = 0;        // leaves out what is in all of these rendering layers
  const Renderer* Only = nullptr;  // if it is for this one alone
};

enum class CameraClear : uint8_t { Sky, Color, Depth, Nothing };

struct CameraView {
  Mat4 View, Projection;
  Vec3 Eye;
  Texture* Target = nullptr;  // none: the screen
  Rect Area{{0, 0}, {1, 1}};  // as a share of the target
  CameraClear Clear = CameraClear::Sky;
  Color Background;
  Atmosphere Air;
  float Time = 0;  // for what moves by itself, in seconds
  const PropertySet* Globals = nullptr;

  std::span<const DrawItem> Items;
  std::span<const uint32_t> Visible;  // among the items, in their order of drawing
  std::span<const Mat4> Bones;
  std::span<const StreamVertex> Vertices;
  std::span<const uint32_t> Indices;
  std::span<const InstancedItem> Instanced;
  std::span<const LightView> Lights;  // the sun first, if there is one
  std::array<ShadowView, ShadowMaps> Shadows;
  const ShadowView& Shadow(ShadowMap map) const { return Shadows[size_t(map)]; }
  std::span<const OverridePass> Passes;
};
