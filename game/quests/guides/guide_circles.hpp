// The circles of a guide's hint on the world map. They are laid out anew for each growth cycle, and stay where they are
// while the hero empties them.
#pragma once
#include "game/quests/guides/ascension_guide_circle.hpp"
#include "game/quests/guides/guide_resources.hpp"

class GuideCircles : public Entity {
 public:
  using Circle = AscensionGuideCircle;

  using Entity::Entity;

  void Show(int target, GuideResources& resources, DateTime now, const Callback<LocString()>& description);
  void Clear();

  const std::vector<Ptr<Circle>>& Shown() const { return _circles; }
  std::vector<Ptr<Circle>> CirclesHolding(const ItemData& item) const;
  Ptr<Circle> BusiestCircleOf(const ItemData& item) const;  // null if no circle on the map has any of it
  bool IsMarked(const ItemData& item) const { return !CirclesHolding(item).empty(); }

 private:
  struct CircleLayout {
    int Target;
    TimeSpan Length;  // of the growth cycle
    int64_t Index;    // of the cycle
    std::vector<Ptr<Circle>> Circles;

    bool IsFor(int target, TimeSpan length, int64_t index) const;
    bool Holds(const Guid& spot) const;
  };
  using Spots = std::vector<GuideResources::AvailableSpot>;  // of one cycle

  void UpdateLayouts(int target, const std::vector<Spots>& cycles, const AscensionGuideSettings& settings,
                     const Callback<LocString()>& description);
  void ShowOnTheMap(std::vector<Ptr<Circle>> shown);

  std::vector<CircleLayout> _layouts;
  std::vector<Ptr<Circle>> _circles;  // those on the map
};
