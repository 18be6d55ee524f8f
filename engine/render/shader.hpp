// What is known of the shaders without a graphics card: their properties, and how their surfaces are drawn.
#pragma once
#include <span>

#include "engine/render/property_set.hpp"

enum class Blend : uint8_t {
  None,  // hides what is behind it
  Alpha,
  Add,  // light on top, as much as the alpha says
};
enum class Sides : uint8_t { Front, Back, Both };
enum class DepthTest : uint8_t { Nearer, Farther, None };

namespace DrawQueue {  // lower ones are drawn first; from FirstBlended on from back to front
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
  bool JoinsShapes = false;  // it asks only where in the world a vertex is, so that one call can draw several meshes

  const PropertyValue* Find(Name property) const;
};

namespace Shaders {
const ShaderInfo* Find(Name shader);  // none if there is none
std::span<const ShaderInfo> All();
}  // namespace Shaders
