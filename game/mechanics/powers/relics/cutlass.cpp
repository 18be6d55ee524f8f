// The cutlass: a kick marks an enemy for boarding, and for a moment the blade hits him harder.
#include "game/animation/character_animator.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/indicators/target_pip.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
class UM_Cutlass_BoardingStrike : public WeaponPower<class BoardingStrikeTracker> {
 public:
  static constexpr Name TooltipKey = "cutlass-boarding-strike", PopupKey = "cutlass-boarding-strike-popup";

  float MarkDuration = 2.5f;  // seconds in which the first strike must follow
  float StrikeWindow = 0.9f;  // seconds in which more may follow, counted at the speed of the hero's animations
  float DamageScale = 1.6f;
  Ptr<Template> PipsTemplate;
  Color PopupColor = MechanicWords::Gold;
  AssetRef<AudioEffect> StrikeSfx;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(MarkDuration), "+" + Percent(DamageScale - 1), Number(StrikeWindow))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("markDuration", MarkDuration);
    f("strikeWindow", StrikeWindow);
    f("damageScale", DamageScale);
    f("pipsTemplate", PipsTemplate);
    f("popupColor", PopupColor);
    f("strikeSfx", StrikeSfx);
  }
};

class BoardingStrikeTracker : public PairWeaponTrackerOf<UM_Cutlass_BoardingStrike> {
 public:
  void OnFrame() override {
    if (!_mark) return;
    if (_mark->StrikeLeft) *_mark->StrikeLeft -= float(Time::Delta()) * Player().Animator()->Animator().Speed;
    if (IsOver(*_mark)) ClearMark();
  }
  void OnLateFrame() override { ShowPip(false); }

 private:
  struct Mark {
    Ref<Health> Enemy;
    double EndsAt;
    uint64_t Frame;
    std::optional<float> StrikeLeft;
  };

  void Begin() override {
    _finder = &Player().TargetFinder();
    Player().Attacker().KickLanded.Add(this, &BoardingStrikeTracker::OnKickLanded);
    Player().Attacker().OnHit.Add(this, &BoardingStrikeTracker::OnHit);
    OnEnd([this] { ClearMark(); });
    if (const auto pip = _pip.Create(Data().PipsTemplate, Tf())) Own(*pip);
  }

  bool IsOver(const Mark& mark) const {
    const bool hasTime = mark.StrikeLeft ? *mark.StrikeLeft > 0 : Time::Now() < mark.EndsAt;
    return !hasTime || !mark.Enemy || !mark.Enemy->IsAlive() || !Data().IsWielded(Player());
  }

  void OnKickLanded(const KickHit& kick) {
    const Ref<AI> enemy = kick.Enemy();
    if (!EnemyClass::IsFoe(enemy) || !kick.Target()->IsAlive() || !Data().IsWielded(Player())) return;
    // One kick may land on several enemies: the first is marked, unless only a later one is the hero's target.
    const Ref<Health> aimedAt = _finder->CurrentTarget(), kicked = enemy->Health();
    const bool isSameKick = _mark && _mark->Enemy && _mark->Frame == Time::Frame();
    if (!isSameKick || (_mark->Enemy != aimedAt && kicked == aimedAt)) MarkForBoarding(*kicked);
  }
  void MarkForBoarding(Health& enemy) {
    if (_mark && _mark->Enemy != &enemy) ClearMark();
    _mark = Mark{&enemy, Time::Now() + Data().MarkDuration, Time::Frame(), {}};
    Player().Stats().TargetDamageDealtScaler.Set(&Mechanic(), &enemy, Data().DamageScale, true);
    ShowPip(true);
  }
  void ClearMark() {
    _mark.reset();
    Player().Stats().TargetDamageDealtScaler.Remove(&Mechanic());
    ShowPip(false);
  }

  void OnHit(const Weapon::HitArgs& hit) {
    if (!_mark || !_mark->Enemy || hit.Health != _mark->Enemy || !hit.Damaged || !Data().IsDealtBy(hit.Weapon)) return;
    if (std::exchange(_lastStrikeFrame, Time::Frame()) == Time::Frame()) return;
    if (!_mark->StrikeLeft) _mark->StrikeLeft = Data().StrikeWindow;
    ShowPip(true);
    MechanicWords::TryShow(Player(), &Mechanic(), hit.Health, Data().PopupKey, Data().PopupColor, false);
    MinotaurMechanicFx::PlaySfx(Data().StrikeSfx, hit.Health->Tf().Position());
  }

  void ShowPip(bool flashes) { _pip.Show(*_finder, _mark ? _mark->Enemy : nullptr, flashes); }

  Ref<PlayerTargetFinder> _finder;
  TargetPip _pip;
  std::optional<Mark> _mark;
  std::optional<uint64_t> _lastStrikeFrame;
};
}  // namespace
REGISTER_TYPE(UM_Cutlass_BoardingStrike);
