// A ribbon along points.
#pragma once
#include "engine/render/renderer.hpp"

enum class RibbonFacing : uint8_t {
  View,     // its broad side always faces the camera
  ObjectZ,  // its broad side faces along the object's z axis
};

struct RibbonStyle {
  float StartWidth = 0.1f, EndWidth = 0.1f, WidthMultiplier = 1;
  Color StartColor, EndColor;
  Vec2 TextureScale{1, 1};  // how often its picture repeats, along and across
  int RoundEnds = 0;        // triangles for each round end; 0: straight ends
  RibbonFacing Facing = RibbonFacing::View;

  void Describe(Fields& f);
};

// Adds a band along points in the world, its picture stretched over the whole length.
void AddRibbon(SceneItems& items, const Renderer& from, std::span<const Vec3> points, const RibbonStyle& style,
               bool loop);

class LineRenderer : public Renderer {
 public:
  RibbonStyle Style;
  bool Loop = false;

  const std::vector<Vec3>& Points() const { return _points; }
  void SetPoints(std::vector<Vec3> points);
  void SetPoint(size_t index, Vec3 point);  // the list grows if it is shorter
  void SetPointCount(size_t count);
  bool InWorld() const { return _inWorld; }
  void SetInWorld(bool inWorld);  // false: the points move with the object

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Collect(SceneItems& items) override;
  void Describe(Fields& f) override;

 private:
  std::vector<Vec3> _points{{}, Vec3::Forward};
  bool _inWorld = true;
};
