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
  std::vector<std::string> Squares;  // by their scenes: it is their dry land
  std::vector<Vec2> Around;          // instead of squares: the corners of a small place within another region
  std::optional<Vec2> Heart;         // where its name is written; left out: in its middle

  // Worked out from those, in metres.
  std::vector<Vec2> Outline;  // anticlockwise
  float NameSize = 1;

  void Describe(Fields& f);
};

class WorldMap : public Asset {
 public:
  Rect Area(float step) const;  // the land with a margin; its sides are whole steps long
  const std::vector<WorldRegion>& Regions() const;

  // A rectangle of the world, painted on a worker. Without a graphics card nobody would see it: then it is blank.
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
