/*
 * Keeps two lists: the layouts, with all the circles of each running growth cycle, and the circles
 * that are on the map now. Show fetches the active spots of the missing items, lets UpdateLayouts
 * replace only layouts that no longer fit, and then tells each circle which of its members remain.
 * The circles that are still open go to ShowOnTheMap, which changes only the pins that differ. The
 * queries at the end look only at the circles on the map.
 */
#include "game/quests/guides/guide_circles.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
using Spot = GuideResources::AvailableSpot;
using Member = AscensionGuideCircle::Member;

// Groups the spots by cycle, in the order in which the cycles first appear.
std::vector<std::vector<Spot>> ByCycle(const std::vector<Spot>& spots) {
  std::vector<std::vector<Spot>> cycles;
  for (const Spot& spot : spots) {
    auto cycle = std::ranges::find_if(cycles, [&](const auto& known) {
      // The index alone isn't enough, since cycles of different lengths may have the same one.
      return known.front().Length == spot.Length && known.front().Cycle == spot.Cycle;
    });
    // The new group is empty only until the next line, so front() is valid for all known groups.
    if (cycle == cycles.end()) cycle = cycles.emplace(cycle);
    cycle->push_back(spot);
  }
  return cycles;
}

// Expects spots of one cycle, and at least one. The cycle's index is the seed, so the circles are
// placed anew in each cycle but stay the same within it.
std::vector<Ptr<AscensionGuideCircle>> LayOut(const std::vector<Spot>& spots, const AscensionGuideSettings& settings,
                                              const Callback<LocString()>& description) {
  std::vector<GuideCircleSpot> places;
  for (const Spot& spot : spots)
    places.push_back({spot.Spot->Guid, spot.Spot->Scene, spot.Spot->Position.X, spot.Spot->Position.Z});

  std::vector<Ptr<AscensionGuideCircle>> circles;
  for (const GuideCircleGroup& group :
       GuideCircleGroups::Group(std::move(places), settings.CircleLimits(), spots.front().Cycle)) {
    std::vector<Member> members;
    float height = 0;
    for (const Guid& id : group.Members) {
      // Always finds one, because the ids of a group come from these same spots.
      const Spot& spot = *std::ranges::find(spots, id, [](const Spot& known) { return known.Spot->Guid; });
      members.push_back({id, spot.Item, spot.Spot->Position});
      // Adds each spot's share of the average height: two spots at 4 and 6 give 5.
      height += spot.Spot->Position.Y / float(group.Members.size());
    }
    circles.push_back(Make<AscensionGuideCircle>(std::move(members), Vec3{float(group.X), height, float(group.Z)},
                                                 float(group.Radius), spots.front().Until,
                                                 AscensionGuideCircle::Look{settings.CircleColor, description}));
  }
  return circles;
}
}  // namespace

bool GuideCircles::CircleLayout::IsFor(int target, TimeSpan length, int64_t index) const {
  return Target == target && Length == length && Index == index;
}

bool GuideCircles::CircleLayout::Holds(const Guid& spot) const {
  return std::ranges::any_of(Circles, [&](const auto& circle) {
    return Contains(circle->Members | std::views::transform(&Member::Spot), spot);
  });
}

void GuideCircles::Show(int target, GuideResources& resources, DateTime now, const Callback<LocString()>& description) {
  const GuideResources::Items missing = resources.MissingItems(target);
  UpdateLayouts(target, ByCycle(resources.ActiveSpots(missing, now)), *resources.Settings, description);

  std::vector<Ptr<Circle>> open;
  for (const CircleLayout& layout : _layouts) {
    for (auto& circle : layout.Circles) {
      // Starts from all the members each time, not from those shown last. A spot can so return
      // when the hero loses a resource and its item is missing again.
      std::vector<Member> remaining = circle->Members;
      std::erase_if(remaining, [&](const Member& member) {
        return !Contains(missing, member.Item) || GuideResources::IsHarvested(member.Spot, now);
      });
      circle->Show(std::move(remaining));
      if (circle->IsOpen()) open.push_back(circle);
    }
  }
  ShowOnTheMap(std::move(open));
}

void GuideCircles::UpdateLayouts(int target, const std::vector<Spots>& cycles, const AscensionGuideSettings& settings,
                                 const Callback<LocString()>& description) {
  // Drops layouts for another target and those whose cycle has no active spots now.
  std::erase_if(_layouts, [&](const CircleLayout& layout) {
    return std::ranges::none_of(
        cycles, [&](const Spots& spots) { return layout.IsFor(target, spots.front().Length, spots.front().Cycle); });
  });
  for (const Spots& spots : cycles) {
    const TimeSpan length = spots.front().Length;
    const int64_t index = spots.front().Cycle;
    const auto known =
        std::ranges::find_if(_layouts, [&](const CircleLayout& layout) { return layout.IsFor(target, length, index); });
    // A layout may hold more spots than are active now, and its circles then stay in place. Only a
    // spot that it doesn't know, such as one of an item that has just become missing, calls for a
    // new layout.
    const bool isComplete = known != _layouts.end() &&
                            std::ranges::all_of(spots, [&](const Spot& spot) { return known->Holds(spot.Spot->Guid); });
    if (isComplete) continue;
    if (known != _layouts.end()) _layouts.erase(known);
    _layouts.push_back({target, length, index, LayOut(spots, settings, description)});
  }
}

// Circles in both the old and the new list keep their pins. _circles is replaced last, as both
// loops need the old list.
void GuideCircles::ShowOnTheMap(std::vector<Ptr<Circle>> shown) {
  for (auto& circle : _circles)
    if (!Contains(shown, circle)) MapPins::Remove(circle);
  for (auto& circle : shown)
    if (!Contains(_circles, circle)) MapPins::Add(circle);
  _circles = std::move(shown);
}

void GuideCircles::Clear() {
  // Without this, the next Show would take up the old layouts again instead of placing the circles
  // anew.
  _layouts.clear();
  ShowOnTheMap({});
}

std::vector<Ptr<AscensionGuideCircle>> GuideCircles::CirclesHolding(const ItemData& item) const {
  std::vector<Ptr<Circle>> holding = _circles;
  std::erase_if(holding, [&](const auto& circle) { return circle->CountOf(item) == 0; });
  return holding;
}

Ptr<AscensionGuideCircle> GuideCircles::BusiestCircleOf(const ItemData& item) const {
  const Vec3 hero = Facade::Player ? Facade::Player->Tf().Position() : Vec3::Zero;
  const auto holding = CirclesHolding(item);
  std::vector<GuideCircleGroups::Entry> entries;
  for (auto& circle : holding)
    entries.push_back({circle->CountOf(item), LengthSquared(circle->WorldPosition() - hero)});
  const int busiest = GuideCircleGroups::Busiest(entries);
  return busiest < 0 ? nullptr : holding[size_t(busiest)];
}
