// The openwork sword: like a leaper over bulls, the hero rolls instead of falling flat, and falls hurt him less.
#include "game/combat/damage/hit_tags.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_OpenworkGold_BullLeaper : public WeaponPower<class LeaperTracker> {
 public:
  static constexpr Name TooltipKey = "openwork-gold-bull-leaper", PopupTextKey = "openwork-gold-bull-leaper-popup";

  float HitCooldown = 10;  // seconds after rolling out of a blow; falls never wait for it
  float FallDamageScale = 0.5f;
  float MaxSoftenedHeight = 8;
  AssetRef<Template> GlintVfx;
  float GlintVfxLifetime = 2, GlintVfxHeight = 1;

  static int ScaledFallDamage(int damage, float scale) {
    return damage < 1 ? damage : std::max(RoundToInt(float(damage) * scale), 1);
  }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(HitCooldown))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("hitCooldown", HitCooldown);
    f("fallDamageScale", FallDamageScale);
    f("maxSoftenedHeight", MaxSoftenedHeight);
    f("glintVfx", GlintVfx);
    f("glintVfxLifetime", GlintVfxLifetime);
    f("glintVfxHeight", GlintVfxHeight);
  }
};

class LeaperTracker : public PairWeaponTrackerOf<UM_OpenworkGold_BullLeaper>, public IFallRoll {
 public:
  bool Allows(const FallingDown& fall) override {
    return IsInHand() && Player().Health()->IsAlive() && (!fall.IsBlow || !IsCoolingDown());
  }
  void Rolled(const FallingDown& fall) override {
    if (fall.IsBlow) StartCooldown(Data().HitCooldown);
    TrySayOnHero(UM_OpenworkGold_BullLeaper::PopupTextKey);
    const Vec3 place = Tf().Position() + Vec3::Up * Data().GlintVfxHeight;
    MinotaurMechanicFx::SpawnVfx(Data().GlintVfx, {place, Tf().Rotation()}, Data().GlintVfxLifetime);
  }

 private:
  void Begin() override {
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, this, &LeaperTracker::SoftenFall);
    Enter(Player().Mover().FallRolls, this, this);
  }
  void SoftenFall(DamageValidationEventArgs& hit) {
    const bool isFall = hit.CustomData.Has<FallDamageTag>() && IsInHand();
    if (isFall && Player().Mover().LastFallHeight <= Data().MaxSoftenedHeight)
      hit.ModifiedDamage = Data().ScaledFallDamage(hit.ModifiedDamage, Data().FallDamageScale);
  }
};
}  // namespace
REGISTER_TYPE(UM_OpenworkGold_BullLeaper);
