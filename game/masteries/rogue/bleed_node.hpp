// Cuts with a short blade fill the enemy's bar, shown as pips at the hero's target. When it is full, a wound opens.
#pragma once
#include "game/masteries/rogue/rogue_nodes.hpp"

class RogueMastery_Bleed : public RogueMasterySkillData {
 public:
  static constexpr int BarSize = 100;

  int FillPerHit = 20;
  float DecayDelay = 3;  // seconds after the last cut
  float DecayPerSecond = 25;
  int MinTickPerSecond = 1;  // health lost while the bar isn't empty
  float TickInterval = 0.5f;
  float BossWoundScale = 1.f / 3;

  float WoundShare() const { return AtCurrentLevel(_woundShare); }  // of max health, lost at once when a wound opens
  float TickShare() const { return AtCurrentLevel(_tickShare); }    // of max health, lost per second with a full bar
  float WoundShareAt(int level) const { return AtLevel(_woundShare, level); }
  float TickShareAt(int level) const { return AtLevel(_tickShare, level); }

  int HitsToOpen() const { return FillPerHit < 1 ? 0 : (BarSize + FillPerHit - 1) / FillPerHit; }
  static int WoundDamage(int maxHealth, float share, bool isBoss, float bossScale);
  static float TickDamagePerSecond(int maxHealth, float fill, float shareAtFull, int minPerSecond, bool isBoss,
                                   float bossScale);
  static std::string TickShareText(float share) { return NumberText(share, "0.#%"); }

  int MaxLevel() const override { return int(_woundShare.size()); }
  void Describe(Fields& f) override;

 private:
  void AddDetails(int level, std::vector<LocString>& lines) const override;
  std::vector<float> _woundShare, _tickShare;
};
