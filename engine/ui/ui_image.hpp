// Shows a sprite or a plain colour.
#pragma once
#include "engine/ui/ui_graphic.hpp"

class Sprite;

enum class ImageMode : uint8_t {
  Plain,   // stretched
  Sliced,  // the sprite's border keeps its size
  Tiled,   // repeated from the lower left
  Filled,  // only the share that Fill() returns
};
enum class FillFrom : uint8_t { Left, Right, Lower, Upper, Clockwise, Counterclockwise };  // the last two from the top

class UiImage : public UiGraphic {
 public:
  const Ptr<Sprite>& Shown() const { return _sprite; }
  void Show(Ptr<Sprite> sprite);  // null: plain colour, or nothing if _keepsAspect is set
  float Fill() const { return _fill; }
  void SetFill(float share);

  // Pointers pass through pixels with a lower alpha. Needs an Rgba8 picture that keeps its pixels.
  float LeastAlpha = 0;
  bool IsHit(Vec2 point) const override;
  void BuildMesh(UiDrawing& mesh) override;
  void Describe(Fields& f) override;

 private:
  Rect Place() const;
  void AddSliced(UiDrawing& mesh, const Rect& place) const;
  void AddTiled(UiDrawing& mesh, const Rect& place) const;
  void AddFilled(UiDrawing& mesh, const Rect& place) const;
  void AddWedge(UiDrawing& mesh, const Rect& place, const Rect& uv) const;

  Ptr<Sprite> _sprite;
  ImageMode _mode = ImageMode::Plain;
  FillFrom _fillFrom = FillFrom::Left;
  float _fill = 1;
  bool _keepsAspect = false;
};
