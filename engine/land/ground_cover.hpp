// What lies on the ground: grass, a road, sand, bare rock. How it looks, what grows on it, what a step on it meets.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/data/fields.hpp"
#include "engine/math/color.hpp"

// content/shaders/ground.glsl draws them, and knows them by their numbers.
enum class GroundPattern : uint8_t { Turf, Earth, Sand, Furrows, Cobbles, Slabs, Rock };

// A tuft of blades. Tall ones are reeds or corn, wide ones that lean far are ferns.
struct GroundPlant {
  float Density = 0.5f;  // tufts on a square metre
  float Clumps = 0;      // the share of the ground that stays free of them, in patches
  int Blades = 5;
  float Height = 0.4f, Width = 0.11f, Lean = 0.45f;
  std::optional<Color> Paint;    // else that of the ground
  std::optional<Color> Blossom;  // on the tip of every second blade
  float BlossomSize = 0.06f;

  void Describe(Fields& f) {
    f("density", Density);
    f("clumps", Clumps);
    f("blades", Blades);
    f("height", Height);
    f("width", Width);
    f("lean", Lean);
    f("paint", Paint);
    f("blossom", Blossom);
    f("blossomSize", BlossomSize);
  }
};

struct GroundCover {
  std::string Name;
  GroundPattern Pattern = GroundPattern::Turf;
  Color Paint, Mottle;  // it drifts between the two
  bool IsWay = false;   // a road or a square: strewn things keep off it, and maps show it
  std::string Surface;  // the address of the template of its collider, which tells steps what they tread on
  std::vector<GroundPlant> Plants;

  // Other covers that come by themselves: here and there, near the sea's level, and where it is steep.
  std::string Patches, Shore, Steep;

  void Describe(Fields& f) {
    f("name", Name, Fill::Required);
    f("pattern", Pattern);
    f("paint", Paint);
    f("mottle", Mottle);
    f("isWay", IsWay);
    f("surface", Surface);
    f("plants", Plants);
    f("patches", Patches);
    f("shore", Shore);
    f("steep", Steep);
  }
};
