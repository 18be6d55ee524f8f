// A small picture in colours, described in text. For icons that players have to tell apart at a glance.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/prepared_asset.hpp"
#include "engine/render/sprite.hpp"

// Later strokes cover earlier ones; they are lit from the upper left. Show the sprite with a white tint.
class PaintedSprite : public Sprite, public PreparedAsset {
 public:
  struct Stroke {
    std::string Path;  // as in SVG, on a square of 24 units
    Color Paint;
    float Line = 0;     // how thick its lines are; 0 fills the outlines
    bool Edged = true;  // with ink around it
    void Describe(Fields& f);
  };
  std::vector<Stroke> Strokes;
  float Turn = 0;  // degrees clockwise: a sword is easier to write upright

  void Prepare() override;
  void OnLoaded() override;
  void Describe(Fields& f) override;

  struct Run {  // of equal pixels
    Color32 Paint;
    uint16_t Length;
  };

 private:
  std::vector<Run> _runs;  // empty once the texture has them
};
