/*
 * Describes the regions of the open world and paints pictures of it on request. Outlines and the
 * survey are made at the first request and kept in mutable members, so later calls reuse them.
 * Paint awaits the survey, hands the drawing to a worker and then wraps the pixels in a sprite.
 */
#include "game/ui/windows/map/drawing/world_map.hpp"

#include "engine/core/workers.hpp"
#include "engine/land/land.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/sprite.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/ui/windows/map/drawing/map_picture.hpp"
#include "game/ui/windows/map/drawing/map_survey.hpp"
#include "game/ui/windows/map/drawing/region_outline.hpp"

REGISTER_TYPE(WorldMap);

void WorldRegion::Describe(Fields& f) {
  f("guid", Guid, Fill::Required);
  f("name", Name);
  f("paint", Paint);
  f("squares", Squares);
  f("around", Around);
  f("heart", Heart);
}

void WorldMap::Describe(Fields& f) {
  f("land", _land, Fill::Required);
  f("margin", _margin);
  f("regions", _regions);
}

// Each square of the land must be named by exactly one region. Erasing counts the mentions, 0 or 2
// being errors, and whatever names remain belong to no square.
void WorldMap::Validate(Checker& check) const {
  std::vector<std::string> named;
  for (const WorldRegion& region : Regions()) {
    check.Expect(region.Outline.size() >= 3, fmt::format("{} needs some land", region.Name.Entry.Text()));
    named.insert(named.end(), region.Squares.begin(), region.Squares.end());
  }
  for (auto& square : _land->Squares())
    check.Expect(std::erase(named, square->SceneName) == 1, square->SceneName + " must lie in one region");
  for (const std::string& name : named) check.Problem("the land has no square " + name);
}

Rect WorldMap::Area(float step) const {
  const Rect land = Grown(_land->Area(), _margin);
  // Rounds up around the centre: with a step of 300, a width of 1000 becomes 4 steps, so half is
  // 600 and the side 1200.
  const Vec2 half = Vec2{std::ceil(land.Width() / step), std::ceil(land.Height() / step)} * (step / 2);
  return {land.Center() - half, land.Center() + half};
}

const std::vector<WorldRegion>& WorldMap::Regions() const {
  constexpr float SmallName = 0.62f;
  // The exchange sets the flag and returns its old value, so only the first call gets past this
  // line.
  if (std::exchange(_hasOutlines, true)) return _regions;
  for (WorldRegion& region : _regions) {
    std::vector<Rect> squares;
    for (auto& square : _land->Squares())
      if (Contains(region.Squares, square->SceneName)) squares.push_back(square->Area());
    region.Outline =
        squares.empty() ? RegionOutline::Rounded(region.Around) : RegionOutline::OfLand(*_land->Form(), squares);
    // A heart from the asset wins over the calculated one.
    if (!region.Heart) region.Heart = RegionOutline::Heart(region.Outline);
    region.NameSize = squares.empty() ? SmallName : 1;
  }
  return _regions;
}

Task<std::shared_ptr<const MapSurvey>> WorldMap::Survey() const {
  // The task itself is kept, so callers that come while the survey is still being made share it.
  if (!_survey) _survey = MapSurvey::Of(_land);
  return *_survey;
}

Task<Ptr<Sprite>> WorldMap::Paint(Rect area, float pixelsPerMetre) const {
  constexpr float Rim = 2;  // pixels of the neighbours, so that tiles meet without a seam
  const Ptr<Sprite> sprite = Assets::Create<Sprite>("map");
  sprite->Picture = Texture::White();
  if (Render::Port().DeviceName().empty()) co_return sprite;

  const std::shared_ptr<const MapSurvey> survey = co_await Survey();
  // By pointer, since the picture takes megabytes and a task's result is copied.
  const std::shared_ptr<MapPicture> picture =
      co_await Workers::Run([survey, painted = Grown(area, Rim / pixelsPerMetre), pixelsPerMetre] {
        return std::make_shared<MapPicture>(PaintMap(*survey, painted, pixelsPerMetre));
      });
  sprite->Picture = Assets::Create<Texture>({});
  sprite->Picture->Take(picture->Width, picture->Height, std::move(picture->Pixels));
  sprite->Picture->Mips = false;
  // Leaves the rim out of view: of a picture 516 pixels wide, 2 to 514 are shown. Only Pixels was
  // moved away above, so the sizes still hold.
  sprite->Area = {{Rim, Rim}, {float(picture->Width) - Rim, float(picture->Height) - Rim}};
  co_return sprite;
}
