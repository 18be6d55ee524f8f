// A picture in many colours, painted from text stroke by stroke: title pictures need no files of their own.
//
//   {"$type": "DrawnPicture", "$name": "dawn", "width": 512, "height": 256, "unitsPerPixel": 2, "strokes": [
//     {"path": "M0 0H1024V512H0Z", "paint": ["#16294a", "#d27b4c"]},
//     {"glow": [512, 500, 300, 200], "paint": ["#ffd9a0"], "mix": "Light"}]}
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/render/texture.hpp"

// It is painted when it is first drawn or loaded, so runs that never need it don't pay for it.
class DrawnPicture : public Texture {
 public:
  enum class Mixing : uint8_t {
    Over,
    Within,  // only where there is paint already
    Light,   // brightens existing paint, bright places more than dark ones
    Erase,
  };
  struct Stroke {
    std::string Path;          // as in SVG, from the upper left corner
    float Line = 0;            // how thick; 0 fills the outline
    std::optional<Vec4> Glow;  // in place of a path: middle and radii of a spot that fades towards its rim
    std::vector<Color> Paint;  // a gradient from top to bottom
    Mixing Mix = Mixing::Over;
    float Mottle = 0;    // how much of it is missing in places, 0 to 1
    Vec2 Patch{64, 64};  // how large those places are
    void Describe(Fields& f);
  };
  std::vector<Stroke> Strokes;
  float UnitsPerPixel = 1;

  void Want() override;
  Task<> LoadContent() override {
    if (!IsThere()) Want();
    return Task<>();
  }
  void FreeContent() override { Free(); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void Apply(const Stroke& stroke, uint32_t seed);
};
