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
  TopAndBottom,  // above and below
  Upper,         // in two halves that meet in the middle
};

// One colour, or two that run into each other from above to below. Colours of the theme go by their names: "bronze",
// and "bronze/40" for 40 % of its opacity.
struct Paint {
  std::string Upper, Lower;
  Color Above, Below;  // what they mean
};
void ReadValue(Paint& to, const JsonNode& from, DataReader& reader);
void WriteValue(const Paint& from, DataWriter& writer);

struct ShapeLayer {
  ::Paint Paint;
  float Inset = 0;  // from the edge; below 0 it lies further out
  Vec2 Offset;
  float Line = 0;                        // the width of a frame; 0 fills the shape
  float Bevel = 0;                       // of a frame: how much light from above shows on it
  float Soft = 0;                        // over so many units it fades out across its edge
  ::Ornament Ornament = Ornament::None;  // tiles that fill it, or run along the frame
  float Tile = 0;                        // their size, if it isn't their own
  ShapeSides Sides = ShapeSides::All;    // of the frame that ornaments run along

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
