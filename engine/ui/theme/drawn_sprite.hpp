// A small picture in one colour, drawn from a line of text: icons need no files of their own.
#pragma once
#include <string>

#include "engine/render/sprite.hpp"

class DrawnSprite : public Sprite {
 public:
  std::string Path;    // as in SVG, on a square of 24 units
  float Line = 0;      // how thick its lines are; 0 fills the outlines
  std::string Lines;   // more paths, drawn as lines of this thickness...
  float Width = 1.6f;  // ...and cut out of the filled ones

  void OnLoaded() override;
  void Describe(Fields& f) override;

 private:
  static constexpr int Size = 96;  // in pixels
};
