// The ribbon that an object leaves behind where it moves.
#pragma once
#include <vector>

#include "engine/render/line_renderer.hpp"

class TrailRenderer : public Renderer {
 public:
  RibbonStyle Style;
  float Seconds = 1;            // how long each piece stays
  float Step = 0.1f;            // between its points, in metres
  bool Emitting = true;         // adds new pieces; old ones vanish either way
  bool DestroysItself = false;  // and its object, once the trail is gone; while Emitting, only after Clear()

  void Clear() { _points.clear(); }
  size_t PointCount() const { return _points.size(); }

  void OnLateFrame() override;
  void OnDisabled() override;
  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  struct Point {
    Vec3 Place;
    double Left;  // when the object was there
  };
  std::vector<Point> _points;  // the oldest first; while Emitting, the last is where the object is
  bool _hasShown = false;
};
