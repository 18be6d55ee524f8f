// Thanatos at hand: a heavy blow calls Death, who strikes at whoever is about to strike the hero, twice at most.
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/defence/player_parry.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/sleep/death_wisp.hpp"
#include "game/mechanics/powers/sleep/health_shares.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
// Holds the settings and the tests that decide whom Death may strike. It keeps nothing about a
// running call: ThanatosTracker reads it through Data() and has the wisp, the pending strikes and
// the counts.
class UM_SleepDeath_ThanatosAtHand : public WeaponPower<class ThanatosTracker> {
 public:
  static constexpr Name TooltipKey = "sleepdeath-thanatos-at-hand", PopupTextKey = "sleepdeath-thanatos-at-hand-popup";

  float Duration = 6;
  int MaxStrikes = 2;
  HealthShares Shares{.Regular = 0.2f, .Big = 0.2f, .Boss = 0.03f};
  float StrikeLead = 0.25f;  // this long before the enemy's blow
  float Cooldown = 15;       // from the call
  AssetRef<AudioEffect> StrikeSfx;
  Ptr<Template> WispTemplate;
  WispFlight Flight;
  float StrikeAboveHead = 0.05f;
  int StrikeBurstCore = 14, StrikeBurstTrail = 20;  // particles

  // Asked when a strike is planned and again when the wisp arrives, since an enemy may freeze,
  // turn to stone or vanish in between.
  static bool CanBeStruck(Ref<AI> enemy) {
    return EnemyClass::IsEnemy(enemy) && !enemy->IsFrozenOrPetrified() && !enemy->IsTimeStopped();
  }
  // Returns the seconds until the enemy strikes or shoots at the hero, or nullopt if that isn't soon. While an archer
  // draws his bow, this is 0.
  std::optional<float> IsAboutToStrike(const Player& hero, Ref<AI> enemy, float extraLead = 0) const {
    // An enemy who hunts somebody else is passed over, however near his blow is.
    if (!CanBeStruck(enemy) || !enemy->TargetFinder() || !enemy->TargetFinder()->Hunts(&hero.Object())) return {};
    const auto time = EnemyClass::IsRanged(enemy) ? PlayerParry::TryGetTimeToStrikeOrShot(*enemy)
                                                  : PlayerParry::TryGetTimeToHit(*enemy);
    // With StrikeLead 0.25 and an extraLead of 0.6, a blow 0.8 s away is returned and one 0.9 s
    // away is not.
    return time && *time <= StrikeLead + extraLead ? time : std::nullopt;
  }
  Vec3 StrikePointOf(const AI& enemy) const { return EnemyHead::PositionOf(enemy) + Vec3::Up * StrikeAboveHead; }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Number(MaxStrikes), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("duration", Duration);
    f("maxStrikes", MaxStrikes);
    Shares.Describe(f);
    f("strikeLead", StrikeLead);
    f("cooldown", Cooldown);
    f("strikeSfx", StrikeSfx);
    f("wispTemplate", WispTemplate);
    f("flight", Flight);
    f("strikeAboveHead", StrikeAboveHead);
    f("strikeBurstCore", StrikeBurstCore);
    f("strikeBurstTrail", StrikeBurstTrail);
  }
};

class ThanatosTracker : public PairWeaponTrackerOf<UM_SleepDeath_ThanatosAtHand> {
 public:
  // Running out of time ends the search for new strikes but leaves the pending ones to be dealt.
  // The hero's death drops those too. The watch is closed before Watch() is asked, so no strike is
  // added in the frame in which time runs out.
  void OnFrame() override {
    const bool isHeroAlive = Player().Health()->IsAlive();
    if (!isHeroAlive || Time::Now() >= _endsAt) CloseWatch();
    // The list and the dive must end together: OnLateFrame reads _pending.front() while the wisp
    // is diving, which is undefined on an empty vector.
    if (!isHeroAlive && _wisp->IsFlying()) {
      _pending.clear();
      _wisp->Leave();
    }
    if (_isActive) Watch();
  }

  // Moves the wisp. Its target is renewed in each frame of a dive because the enemy keeps moving;
  // if he is gone, the wisp flies on to the last point. When Fly reports an arrival, FinishDive
  // settles the front strike.
  void OnLateFrame() override {
    if (_wisp->Phase() == WispPhase::Diving && _pending.front().Enemy)
      _wisp->Aim(Data().StrikePointOf(*_pending.front().Enemy));
    if (_wisp->Fly(Tf().Position(), float(Time::Delta()))) FinishDive();
    // After the watch has closed, the wisp leaves once it circles again and nothing is pending, so
    // strikes already promised are flown first.
    if (_wisp->Phase() == WispPhase::Circling && !_isActive && _pending.empty()) _wisp->Leave();
  }

 private:
  struct PendingStrike {
    Ref<AI> Enemy;
    // The time of the enemy's blow, not of the wisp's arrival, which is meant to come StrikeLead
    // earlier.
    double BlowAt;
  };
  struct Answered {  // an enemy's swing or draw that was answered with a strike
    double Until = 0;
    bool IsDraw = false;
  };

  // The other methods use _wisp without a check, so it has to be made here, before the first
  // frame.
  void Begin() override {
    _wisp.emplace(Data().Flight, Data().WispTemplate, Player().Attacker().EnvironmentLayers());
    ListenToWeaponHits({this, &ThanatosTracker::OnHit}, Victims::AlsoKilled);
    OnEnd([this] {
      CloseWatch();
      _wisp->Dismiss();
    });
  }

  // The cooldown starts with the call and runs alongside the watch: with 15 s and a Duration of 6
  // s, 9 s remain when a watch ends by time.
  void OnHit(const Weapon::HitArgs&, AI&) {
    if (!IsHeavyAttackPlaying() || _isActive || IsCoolingDown() || !Player().Health()->IsAlive()) return;
    StartCooldown(Data().Cooldown);
    BeginWatch();
  }
  void BeginWatch() {
    _answered.Clear();
    _pending.clear();
    _strikes = _landed = 0;
    _endsAt = Time::Now() + Data().Duration;
    _isActive = true;
    SetActivePhase(true);
    _wisp->Appear(Tf().Position());
  }
  void CloseWatch() {  // pending strikes are still dealt
    // OnFrame calls this in every frame after the end time, so a closed watch must return here
    // without switching the phase off again.
    if (!std::exchange(_isActive, false)) return;
    _answered.Clear();
    SetActivePhase(false);
  }

  // The wisp is sent to an enemy just in time to arrive StrikeLead seconds before his blow.
  void Watch() {
    // An enemy may be answered again once his last swing is over. An archer who still holds the
    // same draw stays in the table past Until, or one long draw would use up both strikes.
    _answered.RemoveIf([](const Ref<AI>& enemy, const Answered& answered) {
      return !enemy || (Time::Now() > answered.Until && !(answered.IsDraw && PlayerParry::IsDrawing(*enemy)));
    });
    for (const Ref<AI> enemy : AI::Instances()) {
      // Checked inside the loop because Answer raises the count.
      if (_strikes >= Data().MaxStrikes) return;
      if (_answered.Has(enemy) || IsPending(enemy)) continue;
      // This window is a coarse filter; Answer decides with the wisp's real position whether it is
      // time to go.
      const auto timeToBlow = Data().IsAboutToStrike(Player(), enemy, 2 * Data().Flight.MaxDiveTime);
      if (timeToBlow) Answer(*enemy, *timeToBlow);
    }
  }
  bool IsPending(Ref<AI> enemy) const {
    return std::ranges::any_of(_pending, [&](const PendingStrike& strike) { return strike.Enemy == enemy; });
  }

  // Commits a strike once waiting longer would make the wisp late. If it needs 0.3 s to arrive and
  // StrikeLead is 0.25, soonest is 0.55: a blow 0.8 s away is left for a later frame, and one 0.5
  // s away is accepted at once, with less lead.
  void Answer(AI& enemy, float timeToBlow) {
    constexpr float StruckSwingMargin = 0.3f;
    const bool isDraw = PlayerParry::IsDrawing(enemy);
    const float soonest = _wisp->EarliestArrivalAt(Data().StrikePointOf(enemy)) + Data().StrikeLead;
    // For an archer with 0 s left, soonest stands in for the unknown moment of the shot, so he
    // passes the next check and gets a time the wisp can meet.
    const float blowIn = isDraw && timeToBlow <= 0 ? soonest : timeToBlow;  // an archer who aims may shoot at any time
    // Nothing has been recorded yet, so Watch asks about this enemy again in the next frame.
    if (blowIn > soonest) return;
    _answered[&enemy] = {Time::Now() + timeToBlow + StruckSwingMargin, isDraw};
    ++_strikes;

    const PendingStrike strike{&enemy, Time::Now() + blowIn};
    // Keeps the list sorted by BlowAt. Of two equal times the older strike stays in front, and its
    // dive isn't interrupted.
    const auto next = std::ranges::upper_bound(_pending, strike.BlowAt, {}, &PendingStrike::BlowAt);
    // Must be found before the insertion, which invalidates the iterator.
    const bool isSoonest = next == _pending.begin();
    _pending.insert(next, strike);
    // A sooner blow turns the wisp around even in mid-dive. The strike it was flying to stays in
    // the list and gets its dive afterwards.
    if (isSoonest) DiveAtNext();
  }

  // Needs at least one pending strike.
  void DiveAtNext() {
    const PendingStrike& next = _pending.front();
    if (_wisp->Phase() == WispPhase::Gone) _wisp->Appear(Tf().Position());
    // For an enemy who is gone the target is the wisp's own place, so the distance is 0 and
    // FinishDive soon clears the entry away.
    const Vec3 target = next.Enemy ? Data().StrikePointOf(*next.Enemy) : _wisp->Position();
    const float distance = Distance(_wisp->Position(), target), left = float(next.BlowAt - Time::Now());
    _wisp->DiveAt(target, Data().Flight.DiveTime(distance, left, Data().StrikeLead));
  }
  void FinishDive() {
    // Copied, since the next line destroys the entry.
    const Ref<AI> enemy = _pending.front().Enemy;
    _pending.erase(_pending.begin());
    if (Data().CanBeStruck(enemy) && Player().Health()->IsAlive())
      Strike(*enemy);
    else
      _strikes = std::max(_strikes - 1, _landed);  // the strike is free for another enemy
    if (_pending.empty())
      _wisp->ReturnHome();
    else
      DiveAtNext();
  }

  void Strike(AI& enemy) {
    const Vec3 push = CorpseThrow().Along(enemy.Tf().Position() - Tf().Position());
    // The blow is silent because StrikeSfx is played at the head below.
    DealFollowUp(enemy.Health(), {.Damage = Data().Shares.Of(enemy),
                                  .IsExact = true,
                                  .IsUnblockable = true,
                                  .Extra = {BlowFrom(_wisp->Position(), {.CorpsePush = push, .PlaysSound = false})}});
    TrySay(&enemy, Data().PopupTextKey);
    const Vec3 head = EnemyHead::PositionOf(enemy);
    _wisp->Burst(head, Data().StrikeBurstCore, Data().StrikeBurstTrail);
    MinotaurMechanicFx::PlaySfx(Data().StrikeSfx, head);
    // The last allowed strike ends the watch before its time is up.
    if (++_landed >= Data().MaxStrikes) CloseWatch();
  }

  std::optional<DeathWisp> _wisp;
  bool _isActive = false;
  double _endsAt = 0;
  int _strikes = 0, _landed = 0;        // _strikes counts pending and dealt ones, _landed the dealt ones
  std::vector<PendingStrike> _pending;  // the soonest blow first
  Table<Ref<AI>, Answered> _answered;
};
}  // namespace
REGISTER_TYPE(UM_SleepDeath_ThanatosAtHand);
