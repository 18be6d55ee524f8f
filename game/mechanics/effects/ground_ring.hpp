// A circle on the ground that climbs steps and slopes, and can be drawn in part: for areas and countdowns.
#pragma once
#include <vector>

#include "engine/render/material.hpp"
#include "engine/scene/layers.hpp"
#include "engine/scene/scene_object.hpp"

class LineRenderer;

// The ring is on an object of its own, which the caller of Create() has to destroy.
class GroundRing : public Component {
 public:
  static GroundRing& Create(std::string name, Ptr<Material> material, Color color, float width);

  // The highest ground from a step above the point to three metres below it; the point itself if there is none.
  static Vec3 GroundUnder(Vec3 point, LayerMask groundLayers);

  // Finds the ground. The ring begins in the direction `start` and runs clockwise, seen from above.
  void Plant(Vec3 center, float radius, LayerMask groundLayers, Vec3 start = Vec3::Forward);

  float Fill() const { return _fill; }
  void ShowFill(float fill);  // the share that is drawn
  ::Color Color() const { return _color; }
  void Tint(::Color color);
  void Move(Vec3 offset);  // horizontally; its points keep their heights
  Vec3 PointAt(float fill) const;
  int Segments() const { return _segments; }
  static int SegmentsFor(float radius);

 private:
  Ref<LineRenderer> _line;
  PropertySet _tint;
  std::vector<Vec3> _points;  // one more than there are segments: the last equals the first
  int _segments = 0;
  int _exact = 0;  // how many points of the line already equal those of the ring
  float _fill = 1;
  ::Color _color;
};
