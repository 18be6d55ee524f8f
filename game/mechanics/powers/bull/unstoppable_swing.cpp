// Unstoppable swing: from the start of a heavy attack until its blow has landed, the hero doesn't flinch. He can still
// be knocked down.
#include "engine/animation/animation_event.hpp"
#include "game/combat/damage/enemy_hit.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Minotaur_UnstoppableSwing : public WeaponPower<class UnstoppableSwingTracker> {
 public:
  static constexpr Name TooltipKey = "minotaur-unstoppable-swing", PopupKey = "minotaur-unstoppable-swing-popup";

  // Times are in seconds.
  float AfterHit = 0.2f;
  float Failsafe = 1.5f;  // the effect ends at the latest this long after the blade begins to strike
  Color PipTint{0.85f, 0.25f, 0.15f, 1};
  float FeedbackInterval = 0.2f;
  AssetRef<AudioEffect> AbsorbSfx;
  float AbsorbSfxVolume = 0.6f;
  AssetRef<Template> AbsorbVfx;
  float AbsorbVfxLifetime = 2;

  bool HasStatePip() const override { return true; }
  std::optional<Color> PipColor() const override { return PipTint; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(AfterHit))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("afterHit", AfterHit);
    f("failsafe", Failsafe);
    f("pipColor", PipTint);
    f("feedbackInterval", FeedbackInterval);
    f("absorbSfx", AbsorbSfx);
    f("absorbSfxVolume", AbsorbSfxVolume);
    f("absorbVfx", AbsorbVfx);
    f("absorbVfxLifetime", AbsorbVfxLifetime);
  }
};

class UnstoppableSwingTracker : public PairWeaponTrackerOf<UM_Minotaur_UnstoppableSwing> {
 public:
  void OnFrame() override {
    if (_isImmune && IsOver()) SetImmune(false);
  }

 private:
  void Begin() override {
    Player().Attacker().AttackPlayed.Add(this, &UnstoppableSwingTracker::OnAttackPlayed);
    Player().Health()->DamageTaken.Add(this, &UnstoppableSwingTracker::OnDamageTaken);
    OnEnd([this] { Player().HitReactionImmunity.TryDeactivate(this); });
  }

  void OnAttackPlayed(PlayerAttackStart& start) {
    if (start.Kind != PlayerAttackKind::Heavy || !Mechanic().IsDealtBy(start.Weapon)) return;
    _axe = start.Weapon;
    _swing = &start;
    _endsAt = Infinity;
    _hasStruck = false;
    _events =
        _axe->AnimatorEventFired.Subscribe(this, [this](const AnimationEvent& event) { OnSwingEvent(event.Text); });
    SetImmune(true);
  }
  void OnSwingEvent(Name event) {  // a swing of both hands has a "hit-left" and a "hit-right"
    if (event.Text().starts_with("attack")) EndWithin(Data().Failsafe);
    if (!event.Text().starts_with("hit") && !event.Text().starts_with("Hit")) return;
    _hasStruck = true;
    EndWithin(Data().AfterHit);
  }
  void EndWithin(double seconds) { _endsAt = std::min(_endsAt, Time::Now() + seconds); }

  bool IsOver() const {
    const bool isCalledOff = !_hasStruck && PlayingAttack() != _swing;
    return isCalledOff || Time::Now() >= _endsAt || !Player().Health()->IsAlive();
  }
  void SetImmune(bool isImmune) {
    _isImmune = isImmune;
    Player().HitReactionImmunity.Set(this, isImmune);
    ShowState(isImmune);
    if (!isImmune) _events = nullptr;
  }

  void OnDamageTaken(const DamageTakenEventArgs& hit) {
    if (!_isImmune || !IsAbsorbed(hit) || Time::Now() - _lastFeedbackAt < Data().FeedbackInterval) return;
    _lastFeedbackAt = Time::Now();
    TrySayOnHero(Data().PopupKey);
    const Vec3 at = _axe ? _axe->Tf().Position() : Player().CoinsAttractPoint().Position();
    MinotaurMechanicFx::PlaySfx(Data().AbsorbSfx, at, Data().AbsorbSfxVolume);
    MinotaurMechanicFx::SpawnVfx(Data().AbsorbVfx, {at, {}}, Data().AbsorbVfxLifetime);
  }
  // Whether to show that the hero has withstood the hit. In heavy gear only a heavy blow would make him flinch.
  bool IsAbsorbed(const DamageTakenEventArgs& hit) const {
    if (!EnemyHit::Hurts(hit, Object()) || !Player().Health()->IsAlive() || hit.CustomData().Has<IHeavyStrike>())
      return false;
    return CharacterBase::IsHeavyBlow(hit.CustomData()) || !Player().Stats().IsHeavyMass();
  }

  Ref<Weapon> _axe;
  Ptr<PlayerAttackStart> _swing;
  Subscription _events;
  double _endsAt = Infinity, _lastFeedbackAt = -Infinity;
  bool _isImmune = false, _hasStruck = false;
};
}  // namespace
REGISTER_TYPE(UM_Minotaur_UnstoppableSwing);
