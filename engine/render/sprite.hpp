// A piece of a picture, for the interface and for flat things in the world.
#pragma once
#include "engine/math/bounds.hpp"
#include "engine/render/texture.hpp"

class Sprite : public Asset {
 public:
  Ptr<Texture> Picture;
  Rect Area;               // in pixels from the lower left; empty: the whole picture
  Vec2 Pivot{0.5f, 0.5f};  // as a share of the size
  Vec4 Border;             // width of the left, lower, right and upper edge that aren't stretched, in pixels
  float PixelsPerUnit = 100;

  Rect Pixels() const;
  Rect Uv() const;    // as a share of the picture
  Vec2 Size() const;  // in metres

  void Describe(Fields& f) override;
  static Ptr<Sprite> StandIn(std::string_view key);
};
