// A boss's name for the player, and what his death unlocks and reports.
#pragma once
#include <string>

#include "engine/localisation/loc_string.hpp"

class AchievementIdData;

// A member of classes that implement IBossOverlayData: `_identity.Describe(f)` reads its fields from the JSON of that
// component.
struct BossIdentity {
  LocString Title, SubTitle;
  Ptr<AchievementIdData> Achievement;
  std::string ReportedAs;  // his name in the analytics event; empty: no event

  void Unlock() const;
  void Report() const;
  void Describe(Fields& f);
};
