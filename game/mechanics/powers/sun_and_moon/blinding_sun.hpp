// The sun: its heavy blows flash into the eyes of whom they strike.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

class UM_SunMoon_BlindingSun : public WeaponPower<class BlindingSunTracker> {
 public:
  static constexpr Name TooltipKey = "sunmoon-blinding-sun", PopupTextKey = "sunmoon-blinding-sun-popup",
                        BlindKey = "blind";
  // What is said over the blind, whatever blinds them.
  static constexpr Name BlindedTable = "Mastery", BlindedKey = "Rogue-FistfulOfSand-Blinded-Popup";

  float BlindDuration = 3, PerEnemyCooldown = 10;
  float FlinchWindow = 0.5f;  // a negative one lasts as long as the blindness
  AssetRef<Template> BlindVfx;
  float BlindVfxAboveHead = 0.45f;
  Color PopupColor{0.95f, 0.85f, 0.55f, 1};
  Ptr<Template> GlintTemplate;
  float GlintLifetime = 0.6f;
  float EyesAboveHead = 0.08f, EyesAhead = 0.12f, GlintTowardCamera = 0.45f;  // in metres

  static bool CanBlind(Ref<AI> enemy, bool evenLying);
  static bool IsAboutToBlind(const Player& player, Ref<AI> enemy);  // as soon as it has got up
  Vec3 EyesOf(const AI& enemy) const;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(BlindDuration), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override;
};
