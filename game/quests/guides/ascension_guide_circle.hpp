// A circle on the world map in which something grows that the hero still needs.
#pragma once
#include "engine/core/date_time.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/ui/kit/map_indicator.hpp"

class AscensionGuideCircle : public Shared, public IMapIndicator {
 public:
  struct Member {
    Guid Spot;
    Ptr<ItemData> Item;
    Vec3 Position;
  };
  struct Look {
    ::Color Color;
    Callback<LocString()> Description;  // called whenever it is shown
  };

  AscensionGuideCircle(std::vector<Member> members, Vec3 centre, float radius, DateTime until, Look look)
      : Members(std::move(members)), Until(until), _centre(centre), _radius(radius), _look(std::move(look)) {}

  const std::vector<Member> Members;
  const DateTime Until;

  void Show(std::vector<Member> remaining);  // those that can still be gathered and are still needed
  const std::vector<Member>& Remaining() const { return _remaining; }
  int CountOf(const ItemData& item) const;  // among the remaining ones
  bool IsOpen() const;                      // something remains, and its time hasn't run out

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Quest; }
  Task<Ptr<Sprite>> IconProvider() override { co_return nullptr; }
  Vec3 WorldPosition() const override { return _centre; }
  ::Color Color() const override { return _look.Color; }
  bool IsOverlay() const override { return true; }
  bool IsVisible() const override { return IsOpen(); }
  std::optional<float> AreaRadius() const override { return _radius; }
  std::optional<int> AreaCount() const override { return int(_remaining.size()); }
  LocString Title() const override { return _item ? _item->Name() : LocString(); }
  LocString Description() const override { return _look.Description(); }

 private:
  const Vec3 _centre;
  const float _radius;
  const Look _look;
  std::vector<Member> _remaining;
  Ptr<ItemData> _item;  // the item of which most remains
};
