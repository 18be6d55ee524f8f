// The place of a fountain, which exists even while the fountain's area isn't loaded. It is on the map, and fast travel
// leads there.
#pragma once
#include "game/world/travel/fountain_pin.hpp"

class TeleportationScroll;

class ReviveFountainPoint : public FountainPin {
 public:
  static const std::vector<Ref<ReviveFountainPoint>>& Instances();  // in the order of their creation
  static Ref<ReviveFountainPoint> Find(::Guid guid);

  // The whole journey, or a message if the hero can't travel now. It is free to the active fountain, and costs a scroll
  // to any other. A player who has none can watch an ad instead.
  static Task<> TeleportAction(::Guid guid);
  static Task<> TeleportTo(::Guid guid);  // only the move, without the cost

  static Ptr<TeleportationScroll> ScrollItemData();
  static int ScrollsCount();
  static LocString ActionLabel_Active();
  static LocString ActionLabel_Found();

  void OnCreated() override;
  void OnDestroyed() override;
};
