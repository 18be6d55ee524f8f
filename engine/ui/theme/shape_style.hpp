// How panels, buttons and frames look: layers of simple shapes, described in the theme.
#pragma once
#include <string>
#include <vector>

#include "engine/data/fields.hpp"
#include "engine/math/color.hpp"
#include "engine/ui/theme/shape_outline.hpp"

enum class Ornament : uint8_t {
  None,
  Marble,   // veins
  Grain,    // of clay
  Meander,  // a Greek key
  Laurel,   // a branch
  Beads,
};

enum class ShapeSides : uint8_t {
  All,
  TopAndBottom,
  Upper,  // only the upper side, in two halves with a gap in the middle
};

// One colour, or a gradient of two from top to bottom. Colours of the theme are written by name: "bronze", or
// "bronze/40" for 40 % of its opacity.
struct Paint {
  std::string Upper, Lower;
  Color Above, Below;  // the colours with the names Upper and Lower
};
void ReadValue(Paint& to, const JsonNode& from, DataReader& reader);
void WriteValue(const Paint& from, DataWriter& writer);

struct ShapeLayer {
  ::Paint Paint;
  float Inset = 0;  // from the edge; below 0 it lies further out
  Vec2 Offset;
  float Line = 0;                        // the width of a frame; 0 fills the shape
  float Bevel = 0;                       // for frames: how strongly light from above shades it
  float Soft = 0;                        // blurs the edge: a fill fades out over this many units
  ::Ornament Ornament = Ornament::None;  // tiles that fill it, or run along the frame
  float Tile = 0;                        // size of a tile; 0: the ornament's default
  ShapeSides Sides = ShapeSides::All;    // where ornaments run along the frame

  void Describe(Fields& f);
};

// What changes while a widget is hovered, pressed and the like.
struct ShapeChange {
  float Brightness = 1, Alpha = 1;
  Vec2 Offset;
  std::vector<ShapeLayer> Over;  // more layers, on top

  void Describe(Fields& f);
};

struct ShapeStyle {
  ::Corner Corner = Corner::Round;
  float Radius = 0;
  std::vector<ShapeLayer> Layers;  // the lowest first
  std::optional<ShapeChange> Hovered, Selected, Pressed, Disabled;

  void Describe(Fields& f);
};
