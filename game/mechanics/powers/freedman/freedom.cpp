// The freedman: when the hero kills the last enemy around him, he is healed.
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_Freedman_Freedom : public WeaponPower<class FreedomTracker> {
 public:
  static constexpr Name TooltipKey = "freedman-freedom", PopupTextKey = "freedman-freedom-popup";

  float Heal = 0.15f;  // of the hero's maximum health
  float Radius = 10;   // metres in which no other enemy may be left
  float Cooldown = 30;
  AssetRef<Template> HealVfx;
  float HealVfxLifetime = 4;

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(Heal), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("heal", Heal);
    f("radius", Radius);
    f("cooldown", Cooldown);
    f("healVfx", HealVfx);
    f("healVfxLifetime", HealVfxLifetime);
  }

  bool IsNear(const Player& hero, const AI& enemy) const {
    // Compares squares to spare a root. The edge counts as near, and so does height: the distance
    // is measured in all three dimensions.
    return LengthSquared(enemy.Tf().Position() - hero.Tf().Position()) <= Radius * Radius;
  }
  // The enemy in question is passed as `except`, so that he doesn't count as company for himself.
  bool NoOtherEnemyNear(const Player& hero, Ref<AI> except) const {
    return EnemyClass::CountEnemiesNear(hero.Tf().Position(), Radius, except) == 0;
  }
};

// Applies the same conditions twice: in each frame to mark the enemy whose death would heal the
// hero, and again at the kill itself. A change to IsLast usually needs the same change in OnKill,
// or the mark will promise a heal that doesn't come.
class FreedomTracker : public PairWeaponTrackerOf<UM_Freedman_Freedom> {
 public:
  void OnFrame() override {
    RefreshMark([this](AI& enemy) { return IsLast(enemy); }, {.PipForAnyEnemy = true});
  }

 private:
  void Begin() override { ListenToKills({this, &FreedomTracker::OnKill}, false); }

  bool IsLast(AI& enemy) const {
    return !IsCoolingDown() && EnemyClass::IsEnemy(&enemy) && Data().IsNear(Player(), enemy) &&
           Data().NoOtherEnemyNear(Player(), &enemy);
  }

  void OnKill(const EnemyKill& kill) {
    ::Health& health = *Player().Health();
    // The enemy is tested for null before IsNear dereferences him.
    if (IsCoolingDown() || !health.IsAlive() || !kill.Enemy || !Data().IsNear(Player(), *kill.Enemy)) return;
    if (!Data().NoOtherEnemyNear(Player(), kill.Enemy)) return;
    // Remembered to find out whether the heal did anything. With a maximum of 200, a Heal of 0.15
    // is worth 30, but at full health the value stays the same.
    const int before = health.Value();
    health.HealPercents(Data().Heal);
    // A heal without effect ends here, so it costs no cooldown and shows neither popup nor effect.
    if (health.Value() <= before) return;
    StartCooldown(Data().Cooldown);
    TrySayOnHero(Data().PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().HealVfx, &Player().CoinsAttractPoint(), Data().HealVfxLifetime);
  }
};
}  // namespace
REGISTER_TYPE(UM_Freedman_Freedom);
