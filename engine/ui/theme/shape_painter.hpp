// Draws the layers of a shape.
#pragma once
#include "engine/ui/theme/shape_style.hpp"
#include "engine/ui/ui_drawing.hpp"

class ShapePainter {
 public:
  // `pixel` is the size of a pixel in units. It decides how fine the edges are.
  ShapePainter(UiDrawing& mesh, const Rect& area, const ShapeStyle& style, float pixel, Color tint)
      : _mesh(mesh), _area(area), _style(style), _pixel(pixel), _tint(tint) {}

  void Draw(const ShapeLayer& layer);

 private:
  struct Ring {
    float Inset, Alpha;
  };
  void Fill(const ShapeOutline& outline, const ShapeLayer& layer);
  void Frame(const ShapeOutline& outline, const ShapeLayer& layer);
  void Band(const ShapeLayer& layer);
  void Strips(const ShapeOutline& outline, const ShapeLayer& layer, std::span<const Ring> rings);
  void Body(const ShapeOutline& outline, const ShapeLayer& layer, float inset);
  uint32_t Add(const ShapeLayer& layer, Vec2 at, float alpha, float light = 1);

  UiDrawing& _mesh;
  Rect _area;
  const ShapeStyle& _style;
  float _pixel;
  Color _tint;
};
