// The arena's knives: each roll leaves a cloud of dust, in which all enemies but bosses lose the hero.
#include <deque>

#include "engine/core/random.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/moves/stealth/player_crouch.hpp"
#include "game/masteries/moves/stealth/player_hiding_spot.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"

namespace {
class UM_ArenaKnives_DustCloud : public WeaponPower<class DustCloudTracker> {
 public:
  static constexpr Name TooltipKey = "arenaknives-dust-cloud", PopupTextKey = "arenaknives-dust-cloud-popup";

  float CloudDuration = 5;  // 0: no clouds
  float CloudRadius = 2.5f, CloudHeight = 2;
  float Cooldown = 0;
  float RollWait = 1.5f;  // after which the cloud comes, even if the roll goes on
  float ScanInterval = 0.1f;
  AssetRef<Template> CloudVfx;
  float PuffScale = 2, PuffLift = 0.5f;

  bool HasReadyPip() const override { return Cooldown > 0; }
  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(CloudDuration))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("cloudDuration", CloudDuration);
    f("cloudRadius", CloudRadius);
    f("cloudHeight", CloudHeight);
    f("cooldown", Cooldown);
    f("rollWait", RollWait);
    f("scanInterval", ScanInterval);
    f("cloudVfx", CloudVfx);
    f("puffScale", PuffScale);
    f("puffLift", PuffLift);
  }

  bool Contains(Vec3 cloud, Vec3 position) const {
    const Vec3 apart = position - cloud;
    return std::abs(apart.Y) <= CloudHeight && Length(Flat(apart)) <= CloudRadius;
  }
  static bool LosesYou(Ref<AI> enemy) { return EnemyClass::IsEnemy(enemy) && !EnemyClass::IsBoss(enemy); }
};

class DustCloudTracker : public PairWeaponTrackerOf<UM_ArenaKnives_DustCloud> {
 public:
  void OnFrame() override {
    if (_dust) _dust->Tick();
    while (!_rolls.empty() && _rolls.front() <= Time::Now()) EndRoll();
    std::erase_if(_clouds, [](const Cloud& cloud) { return cloud.Until < Time::Now(); });
    if (Time::Now() < _nextScan) return;
    _nextScan = Time::Now() + Data().ScanInterval;
    Scan();
  }

 private:
  struct Cloud {
    Vec3 At;
    double Until;
  };

  void Begin() override {
    _hidingSpot = Find<PlayerHidingSpot>();
    _crouch = Find<PlayerCrouch>();
    PlayerMover& mover = Player().Mover();
    mover.DiveRolled.Add(this, &DustCloudTracker::OnRolled);
    mover.RollEnded.Add(this, &DustCloudTracker::EndRoll);
    Player().OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &DustCloudTracker::OnStrike);
    Preload(Data().CloudVfx, {this, [this](const Ptr<Template>& puff) {
                                _dust = std::make_unique<EffectPool>(puff);
                                _puffLifetime = std::max(Data().CloudDuration, EffectPool::LongestLifeOf(puff));
                              }});
    OnEnd([this] {
      _inCloud = false;
      Hide(false, false);
      ReleaseBlinded(false);
    });
  }

  // The clouds.

  void OnRolled(int) {
    if (!IsInHand() || IsCoolingDown() || Data().CloudDuration <= 0 || Player().Mover().LastRollWasDash) return;
    _rolls.push_back(Time::Now() + Data().RollWait);
    if (Data().Cooldown > 0) StartCooldown(Data().Cooldown);
  }
  void EndRoll() {
    if (_rolls.empty()) return;
    _rolls.pop_front();
    const Vec3 here = Tf().Position();
    _clouds.push_back({here, Time::Now() + Data().CloudDuration});
    _nextScan = Time::Now();
    if (!_dust) return;
    const Quat lying = Quat::Euler(-90, Random::Value() * 360, 0);
    _dust->Play({here + Vec3::Up * Data().PuffLift, lying}, {.Lifetime = _puffLifetime, .Scale = Data().PuffScale});
  }

  // Whether the hero is in a cloud, and which enemies hunt him.

  void Scan() {
    const Vec3 here = Tf().Position();
    _inCloud = std::ranges::any_of(_clouds, [&](const Cloud& cloud) { return Data().Contains(cloud.At, here); });
    if (!_inCloud) _struck.Clear();
    Hide(_inCloud, _inCloud && !IsHuntedByBoss());
    ShowState(_inCloud);
    if (_inCloud) BlindHunters();
    ReleaseBlinded(true);
  }
  bool Hunts(Ref<AI> enemy) const { return enemy && enemy->TargetFinder() && enemy->TargetFinder()->Hunts(&Object()); }
  bool IsHuntedByBoss() const {
    return std::ranges::any_of(AI::Instances(), [&](const Ref<AI>& enemy) {
      return EnemyClass::IsBoss(enemy) && EnemyClass::IsEnemy(enemy) && Hunts(enemy);
    });
  }
  bool Loses(Ref<AI> enemy) const { return Data().LosesYou(enemy) && !_struck.Has(enemy); }

  void Hide(bool isIgnored, bool isHidden) {
    if (std::exchange(_isIgnored, isIgnored) != isIgnored) {
      if (isIgnored)
        TargetFinder::Ignores.Set(this, {this, &DustCloudTracker::Ignores});
      else
        TargetFinder::Ignores.Remove(this);
    }
    if (_hidingSpot) _hidingSpot->CueHolders.Set(EnemyStateKey(), isHidden);
    if (_crouch) _crouch->CrouchHolders.Set(EnemyStateKey(), isHidden);
  }
  bool Ignores(TargetFinder& finder, SceneObject& candidate) const {
    return _inCloud && candidate.Tf().IsUnder(Tf()) && Loses(finder.Owner());
  }

  void BlindHunters() {
    constexpr float RenewedInTime = 3;  // scan intervals, so that the next scan renews the blindness in time
    for (const Ref<AI>& enemy : AI::Instances()) {
      if (!Loses(enemy) || !Hunts(enemy)) continue;
      if (EnemyBlindness::CanBlind(enemy))
        EnemyBlindness::Of(*enemy).Add(EnemyStateKey(), RenewedInTime * Data().ScanInterval);
      if (_blinded.Has(enemy)) continue;
      _blinded.Add(enemy);
      TrySay(enemy, Data().PopupTextKey);
    }
  }
  void ReleaseBlinded(bool forget) {
    _blinded.RemoveIf([&](const Ref<AI>& enemy, std::monostate) {
      if (_inCloud && Data().LosesYou(enemy)) return false;
      EnemyBlindness::End(enemy, EnemyStateKey());
      if (forget && Hunts(enemy)) enemy->TargetFinder()->SetTarget(nullptr);
      return true;
    });
  }

  // An enemy that the hero strikes from inside the dust sees him again.
  void OnStrike(DamageValidationEventArgs& hit) {
    const Tags& tags = hit.CustomData;
    if (!_inCloud || hit.ModifiedDamage <= 0 || !hit.Sender || tags.Has<TickDamageType>() || tags.Has<ThornsTag>())
      return;
    const Ref<AI> enemy = EnemyClass::Behind(&hit.Sender->Object());
    if (!enemy || enemy->Health() != hit.Sender || !Loses(enemy)) return;
    _struck.Add(enemy);
    if (_blinded.Remove(enemy)) EnemyBlindness::End(enemy, EnemyStateKey());
  }

  Ref<PlayerHidingSpot> _hidingSpot;
  Ref<PlayerCrouch> _crouch;
  std::unique_ptr<EffectPool> _dust;
  float _puffLifetime = 0;
  std::vector<Cloud> _clouds;
  std::deque<double> _rolls;  // for each roll, when its cloud appears at the latest
  Table<Ref<AI>, std::monostate> _blinded, _struck;
  double _nextScan = 0;
  bool _inCloud = false, _isIgnored = false;
};
}  // namespace
REGISTER_TYPE(UM_ArenaKnives_DustCloud);
