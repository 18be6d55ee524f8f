// A small picture in one colour, drawn from a line of text: icons need no files of their own.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/prepared_asset.hpp"
#include "engine/render/sprite.hpp"

class DrawnSprite : public Sprite, public PreparedAsset {
 public:
  std::string Path;  // as in SVG, on a square of 24 units
  float Line = 0;    // how thick its lines are; 0 fills the outlines
  std::string Cuts;  // lines that are cut out of it
  float CutWidth = 1.6f;

  void Prepare() override;
  void OnLoaded() override;
  void Describe(Fields& f) override;

 private:
  static constexpr int Size = 96;  // in pixels
  std::vector<uint8_t> _pixels;    // empty once they are in the shared texture
};
