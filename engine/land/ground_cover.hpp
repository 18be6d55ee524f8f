// What lies on the ground: grass, a road, sand, bare rock. How it looks, what grows on it, and its collider.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/data/fields.hpp"
#include "engine/math/color.hpp"

// content/shaders/ground.glsl draws these patterns, and identifies them by their numeric values.
enum class GroundPattern : uint8_t { Turf, Earth, Sand, Furrows, Cobbles, Slabs, Rock };

// A tuft of blades. Tall ones look like reeds or corn, wide ones that lean far like ferns.
struct GroundPlant {
  float Density = 0.5f;  // tufts per square metre
  float Clumps = 0;      // the higher, the more of the ground has no tufts, in patches; 0.5: half of it
  int Blades = 5;
  float Height = 0.4f, Width = 0.11f, Lean = 0.45f;
  std::optional<Color> Paint;    // by default that of the ground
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
  Color Paint, Mottle;  // its colour drifts between the two
  bool IsWay = false;   // such as a road or a field: strewn things keep off it, and maps show it
  std::string Surface;  // the address of its collider's template, which also names the surface for footsteps
  std::vector<GroundPlant> Plants;

  // The names of other covers that are added automatically: in patches, near sea level, and on steep ground.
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
