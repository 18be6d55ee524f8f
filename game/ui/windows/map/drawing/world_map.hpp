// What the map knows of the open world. Pictures and outlines are made from the land, and so follow it by themselves.
#pragma once
#include <memory>

#include "engine/assets/asset.hpp"
#include "engine/localisation/loc_string.hpp"
#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"

class Land;
class Sprite;
struct MapSurvey;

struct WorldRegion {
  ::Guid Guid;
  LocString Name;
  Color Paint;
  std::vector<std::string> Squares;  // by the names of their scenes: the region is their dry land
  std::vector<Vec2> Around;          // instead of squares: the corners of a small place within another region
  std::optional<Vec2> Heart;         // where its name is written; by default in its middle

  // Calculated from the fields above.
  std::vector<Vec2> Outline;  // anticlockwise, in metres
  float NameSize = 1;

  void Describe(Fields& f);
};

class WorldMap : public Asset {
 public:
  Rect Area(float step) const;  // the land with a margin; its sides are whole steps long
  const std::vector<WorldRegion>& Regions() const;

  // Paints a rectangle of the world on a worker. Without a graphics card the picture stays blank.
  Task<Ptr<Sprite>> Paint(Rect area, float pixelsPerMetre) const;
  Task<std::shared_ptr<const MapSurvey>> Survey() const;  // made once

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ptr<Land> _land;
  float _margin = 48;
  mutable std::vector<WorldRegion> _regions;
  mutable bool _hasOutlines = false;
  mutable std::optional<Task<std::shared_ptr<const MapSurvey>>> _survey;
};
