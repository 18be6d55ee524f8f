// Describes each shader: its properties, and how its surfaces are drawn. Needs no graphics card.
#pragma once
#include <span>

#include "engine/render/property_set.hpp"

enum class Blend : uint8_t {
  None,  // hides what is behind it
  Alpha,
  Add,  // adds light, multiplied by the alpha
};
enum class Sides : uint8_t { Front, Back, Both };
enum class DepthTest : uint8_t { Nearer, Farther, None };

namespace DrawQueue {  // lower numbers are drawn first; from FirstBlended up, things are sorted from back to front
inline constexpr int Background = 1000, Geometry = 2000, AlphaTest = 2450, FirstBlended = 2500, Transparent = 3000,
                     Overlay = 4000;
}

struct ShaderPass {
  Blend Mix = Blend::None;
  Sides Shown = Sides::Front;
  DepthTest Depth = DepthTest::Nearer;
  bool WritesDepth = true;
};

struct ShaderInfo {
  struct Property {
    Name Label;
    PropertyValue Default;  // a texture without a value is white
  };
  Name Label;
  std::string_view File;  // its text: content/shaders/FILE.glsl
  int Queue = DrawQueue::Geometry;
  std::vector<ShaderPass> Passes;  // most have one
  std::vector<Property> Properties;
  bool JoinsShapes = false;  // it needs only vertices in world space, so that one call can draw several meshes

  const PropertyValue* Find(Name property) const;
};

namespace Shaders {
const ShaderInfo* Find(Name shader);  // null if there is none
std::span<const ShaderInfo> All();
}  // namespace Shaders
