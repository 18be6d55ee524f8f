// The blinding sun: heavy hits with either blade blind regular enemies, and make big ones and bosses flinch.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

class UM_SunMoon_BlindingSun : public WeaponPower<class BlindingSunTracker> {
 public:
  static constexpr Name TooltipKey = "sunmoon-blinding-sun", PopupTextKey = "sunmoon-blinding-sun-popup",
                        BlindKey = "blind";
  // The word over enemies that this power or the eclipse blinds, the same as for Skill_FistfulOfSand.
  static constexpr Name BlindedTable = "Mastery", BlindedKey = "Rogue-FistfulOfSand-Blinded-Popup";

  float BlindDuration = 3, PerEnemyCooldown = 10;
  float FlinchWindow = 0.5f;  // seconds in which the enemy may still flinch; negative: as long as it is blind
  AssetRef<Template> BlindVfx;
  float BlindVfxAboveHead = 0.45f;
  Color PopupColor{0.95f, 0.85f, 0.55f, 1};
  Ptr<Template> GlintTemplate;
  float GlintLifetime = 0.6f;
  float EyesAboveHead = 0.08f, EyesAhead = 0.12f, GlintTowardCamera = 0.45f;  // in metres

  static bool CanBlind(Ref<AI> enemy, bool evenLying);
  static bool IsAboutToBlind(const Player& player, Ref<AI> enemy);  // it was hit, and is blinded once it has got up
  Vec3 EyesOf(const AI& enemy) const;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(BlindDuration), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override;
};
