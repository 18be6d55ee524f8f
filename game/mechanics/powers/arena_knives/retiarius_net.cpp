// The arena's knives: an enemy that strikes the hero's guard is caught in a net, together with those around it.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/mechanics/defence/perfect_block.hpp"
#include "game/mechanics/effects/leg_webs.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_ArenaKnives_RetiariusNet : public WeaponPower<class NetTracker, PairWeaponDamageBonus> {
 public:
  static constexpr Name TooltipKey = "arenaknives-retiarius-net", PopupTextKey = "arenaknives-retiarius-net-popup",
                        PerfectPopupTextKey = "arenaknives-retiarius-net-perfect-popup", NetKey = "net";

  float TimedWindow = 0.3f, Lockout = 0.6f;  // of the PerfectBlock
  float NetRadius = 3;                       // around the attacker
  float NetDuration = 10, NetCooldown = 10;
  float PerEnemyImmunity = 10;                   // seconds after the end of a net
  float BigDamageScale = 1.3f, BigDuration = 3;  // big attackers and bosses tear nets, but take more damage for a while
  AssetRef<AudioEffect> RingSfx, NetSfx;
  Ptr<Template> FlashVfx;
  float FlashVfxLifetime = 2;
  Color PerfectPopupColor{0.85f, 0.92f, 1, 1};
  LegWebLook NetLook{{0.06f, 0.055f, 0.05f, 1}, 0.5f};

  float DamageScale() const override { return BigDamageScale; }
  bool Applies(PairWeaponTracker& tracker, AI& enemy) const override;
  bool OwnWeaponOnly() const override { return false; }
  Name PopupKey() const override { return PopupTextKey; }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey, PerfectPopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    LocString text = Text(TooltipKey, Number(NetDuration), Number(NetRadius), Times(BigDamageScale),
                          Number(BigDuration), Number(NetCooldown));
    text.With("5", Number(TimedWindow)).With("6", Number(Lockout)).With("7", Number(PerEnemyImmunity));
    return {Row(text)};
  }
  void Describe(Fields& f) override {
    PairWeaponDamageBonus::Describe(f);
    f("timedWindow", TimedWindow);
    f("lockout", Lockout);
    f("netRadius", NetRadius);
    f("netDuration", NetDuration);
    f("netCooldown", NetCooldown);
    f("perEnemyImmunity", PerEnemyImmunity);
    f("bigDamageScale", BigDamageScale);
    f("bigDuration", BigDuration);
    f("ringSfx", RingSfx);
    f("netSfx", NetSfx);
    f("flashVfx", FlashVfx);
    f("flashVfxLifetime", FlashVfxLifetime);
    f("perfectPopupColor", PerfectPopupColor);
    f("netLook", NetLook);
  }

  bool Nets(AI& attacker, Ref<AI> enemy) const {
    return EnemyClass::IsEnemy(enemy) && EnemyReactions::CanSnare(enemy) &&
           (enemy == &attacker || EnemyClass::IsNextTo(&attacker, enemy, NetRadius));
  }
  static bool IsMeleeBlock(const DamageValidationEventArgs& hit) {
    return hit.CustomData.Has<AttackBlockedEventTag>() && !hit.CustomData.Has<ProjectileBlockedEventTag>() &&
           !(hit.Damager && hit.Damager->Find<Projectile>());
  }
};

class NetTracker : public DamageBonusTrackerOf<UM_ArenaKnives_RetiariusNet> {
 public:
  bool IsCaught(AI& enemy) const {
    const double* until = _caughtUntil.Find(&enemy);
    return until && Time::Now() < *until;
  }

  void OnFrame() override {
    DamageBonusTracker::OnFrame();
    _looks->Tick();
    _caughtUntil.RemoveIf([](const Ref<AI>& enemy, double until) { return !enemy || until <= Time::Now(); });
  }
  void OnLateFrame() override { _looks->LateTick(); }

 private:
  void Begin() override {
    DamageBonusTracker::Begin();
    _looks = std::make_unique<LegWebs>(Data().NetLook);
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Swap, this, &NetTracker::OnHitTaken);
    _perfect.Perfect.Add(this, &NetTracker::Flash);
    _perfect.Begin(Data().TimedWindow, Data().Lockout);
    OnEnd([this] { _looks->Dispose(); });
  }

  void OnHitTaken(DamageValidationEventArgs& hit) {
    if (!Data().IsMeleeBlock(hit)) return;
    if (!_perfect.TryHold(hit) && Player().Stamina().Value() < 1) return;
    const Ref<AI> attacker = EnemyClass::TryGetEnemy(hit.Owner);
    if (!attacker || _answered.Contains(hit.Owner)) return;
    _answered.Remember(hit.Owner, true);
    if (!IsCoolingDown()) ThrowNet(*attacker);
  }
  void Flash() const {
    PerfectBlock::Show(Player(), {Data().RingSfx, Data().FlashVfx, Data().FlashVfxLifetime, Data().PerfectPopupTextKey,
                                  Data().PerfectPopupColor});
  }

  void ThrowNet(AI& attacker) {
    StartCooldown(Data().NetCooldown);
    MinotaurMechanicFx::PlaySfx(Data().NetSfx, attacker.Tf().Position());
    if (!EnemyClass::IsRegular(&attacker)) {
      _caughtUntil[&attacker] = Time::Now() + Data().BigDuration;
      TrySay(&attacker, Data().PopupTextKey, Data().PopupColor());
      return;
    }
    for (const Ref<AI>& enemy : AI::Instances())
      if (Data().Nets(attacker, enemy) && Immunity().IsReady(enemy) && _netted.TryStart(enemy, Data().NetDuration))
        TrySay(enemy, Data().PopupTextKey, Data().PopupColor());
  }

  PerEnemyTimer& Immunity() const { return Memory().Timer(Data().NetKey); }
  bool Catch(AI& enemy) {
    enemy.RootHold().Activate(EnemyStateKey());
    _looks->Show(&enemy);
    return true;
  }
  void Release(AI& enemy) {
    enemy.RootHold().TryDeactivate(EnemyStateKey());
    Immunity().Start(&enemy, Data().PerEnemyImmunity);
    _looks->Fade(&enemy);
  }

  PerfectBlock _perfect{this};
  SwingGuard<> _answered;  // attackers that were dealt with in this frame
  std::unique_ptr<LegWebs> _looks;
  TimedEnemyStates _netted{this, {this, &NetTracker::Catch}, {this, &NetTracker::Release}};
  Table<Ref<AI>, double> _caughtUntil;  // for big enemies and bosses
};

bool UM_ArenaKnives_RetiariusNet::Applies(PairWeaponTracker& tracker, AI& enemy) const {
  const auto* net = As<NetTracker>(&tracker);
  return net && net->IsCaught(enemy);
}
}  // namespace
REGISTER_TYPE(UM_ArenaKnives_RetiariusNet);
