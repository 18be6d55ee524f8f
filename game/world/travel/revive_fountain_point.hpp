// Where a fountain stands, known also while its area isn't loaded: what the map lists and fast travel leads to.
#pragma once
#include "game/world/travel/fountain_pin.hpp"

class TeleportationScroll;

class ReviveFountainPoint : public FountainPin {
 public:
  static const std::vector<Ref<ReviveFountainPoint>>& Instances();  // in the order of their creation
  static Ref<ReviveFountainPoint> Find(::Guid guid);

  // The whole journey, with its refusals. To the active fountain it is free, to any other it costs a scroll.
  static Task<> TeleportAction(::Guid guid);
  static Task<> TeleportTo(::Guid guid);  // the move alone

  static Ptr<TeleportationScroll> ScrollItemData();
  static int ScrollsCount();
  static LocString ActionLabel_Active();
  static LocString ActionLabel_Found();

  void OnCreated() override;
  void OnDestroyed() override;
};
