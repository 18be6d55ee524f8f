// Who a boss is to the player, and what the world hears of his death.
#pragma once
#include <string>

#include "engine/localisation/loc_string.hpp"

class AchievementIdData;

// A part of whoever implements IBossOverlayData: `_identity.Describe(f)` reads its fields from the boss's own record.
struct BossIdentity {
  LocString Title, SubTitle;
  Ptr<AchievementIdData> Achievement;
  std::string ReportedAs;  // in the statistics; empty: they don't count him

  void Unlock() const;
  void Report() const;
  void Describe(Fields& f);
};
