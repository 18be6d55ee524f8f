// The gladius and the pugio: a hit with them plants the eagle of a legion where the hero stands. In its circle he deals
// more damage and takes less.
#pragma once
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class UM_GladiusDagger_LegionEagle : public WeaponPower<class EagleTracker> {
 public:
  static constexpr Name TooltipKey = "gladiusdagger-legion-eagle", PopupTextKey = "gladiusdagger-legion-eagle-popup";

  float Duration = 8, Cooldown = 20;       // seconds, both from when the eagle appears
  float Radius = 5, EdgeTolerance = 0.5f;  // metres; once inside, he may go EdgeTolerance farther
  float DamageScale = 1.3f, DamageTakenScale = 0.7f;
  float CheckInterval = 0.2f;
  Ptr<Material> CircleMaterial;
  Color CircleColor{1, 0.76f, 0.2f, 1}, BaseColor{0.66f, 0.42f, 0.08f, 1};
  float CircleWidth = 0.13f, BaseWidth = 0.1f;
  Ptr<Template> Banner, AuraTemplate;  // Banner needs a FallingStandard
  Color PopupColor = MechanicWords::Gold;

  bool Covers(Vec3 eagle, Vec3 position, bool wasInside) const;
  static bool StandsNear(const Player& hero, Vec3 position, float radius);  // whether his eagle is near `position`

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Number(Radius), Times(DamageScale), Percent(1 - DamageTakenScale),
                 Number(Cooldown))};
  }
  void Describe(Fields& f) override;
};
