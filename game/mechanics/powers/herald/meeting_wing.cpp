// The winged herald: parrying a regular enemy, or a heavy blow against one that is striking at the hero, heals him.
#include "game/combat/feedback/damage_popup.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/relics/bull_xiphos.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"

namespace {
class UM_WingedHerald_MeetingWing : public WeaponPower<class MeetingWingTracker> {
 public:
  static constexpr Name TooltipKey = "wingedherald-meeting-wing", PopupTextKey = "wingedherald-meeting-wing-popup";

  float Heal = 0.05f;  // of his maximum health
  float Cooldown = 8;
  float AfterBlow = 0.5f;  // seconds after an enemy's blow in which the hero may still begin to answer it
  float LookBack = 1.2f;   // a longer swing of the hero's counts as begun this many seconds before it hits
  AssetRef<Template> HealVfx;
  float HealVfxLifetime = 4;
  Color HealNumberColor{0.45f, 1, 0.45f, 1};

  static bool IsMeetingBlow(const Player& player, Ref<AI> enemy) {
    return EnemyClass::IsEnemy(enemy) && EnemyClass::IsRegular(enemy) &&
           UM_BullXiphos_OnTheHorns::IsWindingUpAt(enemy, player);
  }
  bool Meets(double windingUpAt, double pressedAt, double hitAt) const {
    return windingUpAt >= std::max(pressedAt, hitAt - LookBack) - AfterBlow;
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(Heal), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("heal", Heal);
    f("cooldown", Cooldown);
    f("afterBlow", AfterBlow);
    f("lookBack", LookBack);
    f("healVfx", HealVfx);
    f("healVfxLifetime", HealVfxLifetime);
    f("healNumberColor", HealNumberColor);
  }
};

class MeetingWingTracker : public PairWeaponTrackerOf<UM_WingedHerald_MeetingWing> {
 public:
  void OnFrame() override {
    if (IsInHand())
      Watch();
    else
      _windingUpAt.Clear();
  }

 private:
  static constexpr double LatePressWindow = 1;  // seconds that a press may be queued before its attack starts
  static constexpr double Spare = 1;            // seconds more for which the times are remembered, for queued presses

  void Begin() override {
    Player().Attacker().AttackStarting.Add(HandlerPlace::Judge, this, &MeetingWingTracker::OnAttackStarting);
    Player().Attacker().OnHit.Add(this, &MeetingWingTracker::OnHit);
    if (const auto parry = Find<PlayerParry>())
      parry->Parried.Add(this, [this](AI& enemy) {
        if (EnemyClass::IsRegular(&enemy)) TryHeal();
      });
  }

  void Watch() {
    for (const Ref<AI> enemy : AI::Instances())
      if (Data().IsMeetingBlow(Player(), enemy)) _windingUpAt[enemy] = Time::Now();
    const double oldest = (_press ? std::min(_pressedAt, Time::Now()) : Time::Now()) - Data().AfterBlow - Spare;
    _windingUpAt.RemoveIf([&](Ref<AI> enemy, double seenAt) { return !enemy || seenAt < oldest; });
  }

  void OnAttackStarting(PlayerAttackStart& start) {
    if (start.Kind != PlayerAttackKind::Heavy) return;
    const double pressedAt = Player().Input().HeavyPressedAt;
    _press = &start;
    _pressedAt = Time::Now() - pressedAt <= LatePressWindow ? pressedAt : Time::Now();
    Watch();
  }
  void OnHit(const Weapon::HitArgs& hit) {
    if (!hit.Damaged || !hit.Weapon || !hit.Health || !_press || PlayingAttack() != _press) return;
    const Ref<AI> enemy = EnemyClass::TryGetFoe(&hit.Health->Object());
    if (EnemyClass::IsRegular(enemy) && HasMet(enemy)) TryHeal();
  }
  bool HasMet(Ref<AI> enemy) const {
    const double* seenAt = _windingUpAt.Find(enemy);
    return Data().IsMeetingBlow(Player(), enemy) || (seenAt && Data().Meets(*seenAt, _pressedAt, Time::Now()));
  }

  void TryHeal() {
    Health& health = *Player().Health();
    if (IsCoolingDown() || !health.IsAlive()) return;
    _press = nullptr;  // a heavy blow heals once at most
    const int before = health.Value();
    health.HealPercents(Data().Heal);
    const int healed = health.Value() - before;
    if (healed < 1) return;
    StartCooldown(Data().Cooldown);
    DamagePopup::Spawn(Player().CoinsAttractPoint().Position(), float(healed), Data().HealNumberColor);
    TrySayOnHero(Data().PopupTextKey);
    MinotaurMechanicFx::SpawnVfx(Data().HealVfx, &Player().CoinsAttractPoint(), Data().HealVfxLifetime);
  }

  Table<Ref<AI>, double> _windingUpAt;  // when each was last seen striking at the hero
  Ptr<PlayerAttackStart> _press;
  double _pressedAt = 0;
};
}  // namespace
REGISTER_TYPE(UM_WingedHerald_MeetingWing);
