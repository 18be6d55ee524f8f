// Doom Chooses: now and then, an enemy that fights the hero is doomed. The hero's next hit kills it, or takes a part of
// its health.
#include "game/combat/damage/hit_tags.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/player.hpp"

namespace {
class UM_DoomNight_DoomChooses : public WeaponPower<class DoomTracker> {
 public:
  static constexpr Name TooltipKey = "doomnight-doom-chooses", PopupTextKey = "doomnight-doom-chooses-popup";

  float MarkInterval = 8, MarkDuration = 5;
  float MarkRadius = 10, LeaveTolerance = 2;
  float OtherMaxHealthShare = 0.15f, BossMaxHealthShare = 0.03f;  // what big enemies, champions and bosses lose instead
  double CheckInterval = 0.2;
  AssetRef<Template> FlashVfx;
  float FlashVfxLifetime = 3;
  AssetRef<AudioEffect> FlashSfx;

  static bool Fights(const Player& hero, Ref<AI> enemy, float radius) {
    return EnemyClass::IsEnemy(enemy) && enemy->TargetFinder() && enemy->TargetFinder()->Hunts(&hero.Object()) &&
           EnemyClass::StandsNear(enemy, hero.Tf().Position(), radius + enemy->ControllerRadius());
  }
  bool Keeps(const Player& hero, Ref<AI> enemy) const { return Fights(hero, enemy, MarkRadius + LeaveTolerance); }
  Ref<AI> Choose(const Player& hero) const {
    Ref<AI> nearest;
    float least = Infinity;
    for (const Ref<AI> enemy : AI::Instances()) {
      const float square = enemy ? LengthSquared(Flat(enemy->Tf().Position() - hero.Tf().Position())) : Infinity;
      if (square >= least || !Fights(hero, enemy, MarkRadius)) continue;
      least = square;
      nearest = enemy;
    }
    return nearest;
  }
  static bool DiesOutright(Ref<AI> enemy) { return EnemyClass::IsRegular(enemy) && !EnemyClass::IsChampion(enemy); }
  float ShareOf(Ref<AI> enemy) const { return EnemyClass::IsBoss(enemy) ? BossMaxHealthShare : OtherMaxHealthShare; }

  bool HasReadyPip() const override { return true; }
  float MarkViewRange() const override { return MarkRadius + LeaveTolerance; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(MarkInterval), Percent(OtherMaxHealthShare), Number(MarkDuration),
                 Percent(BossMaxHealthShare))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("markInterval", MarkInterval);
    f("markRadius", MarkRadius);
    f("markDuration", MarkDuration);
    f("otherMaxHealthShare", OtherMaxHealthShare);
    f("bossMaxHealthShare", BossMaxHealthShare);
    f("leaveTolerance", LeaveTolerance);
    f("checkInterval", CheckInterval);
    f("flashVfx", FlashVfx);
    f("flashVfxLifetime", FlashVfxLifetime);
    f("flashSfx", FlashSfx);
  }
};

class DoomTracker : public PairWeaponTrackerOf<UM_DoomNight_DoomChooses> {
 public:
  void OnFrame() override {
    if (_isDooming && IsOver()) Release();
    if (!_isDooming) TryChoose();
    RefreshMark([this](AI& enemy) { return _doomed == &enemy; }, {.Verdict = bool(_doomed)});
  }

 private:
  void Begin() override {
    Health::S_DamageTaken.Add(this, &DoomTracker::OnAnyDamage);
    OnEnd([this] { Release(); });
  }
  bool IsHeroAlive() const { return Player().Health()->IsAlive(); }
  bool IsOver() const { return Time::Now() >= _endsAt || !IsHeroAlive() || !Data().Keeps(Player(), _doomed); }

  void TryChoose() {
    if (IsCoolingDown() || !IsHeroAlive() || Time::Now() < _nextChoice) return;
    _nextChoice = Time::Now() + Data().CheckInterval;
    if (const Ref<AI> enemy = Data().Choose(Player())) Doom(enemy);
  }
  void Doom(Ref<AI> enemy) {
    _doomed = enemy;
    _isDooming = true;
    _endsAt = Time::Now() + Data().MarkDuration;
    StartCooldown(Data().MarkInterval);
    SetActivePhase(true);
  }
  void Release() {
    _doomed = nullptr;
    if (std::exchange(_isDooming, false)) SetActivePhase(false);
  }

  // A hit with any of the hero's weapons counts.
  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    if (!_doomed || hit.Owner != &Object() || hit.Damage <= 0 || !FollowUpHits::CountsAsHit(hit.CustomData()) ||
        hit.CustomData().Has<AttackBlockedEventTag>())
      return;
    const Ref<AI> struck = EnemyClass::TryGetFoe(&hit.Sender->Object());
    if (struck == _doomed && !struck->FinisherHold.IsActive()) Strike(*struck);
  }
  void Strike(AI& enemy) {
    Release();
    const Vec3 head = EnemyHead::PositionOf(enemy);
    MinotaurMechanicFx::SpawnVfx(Data().FlashVfx, {head}, Data().FlashVfxLifetime);
    MinotaurMechanicFx::PlaySfx(Data().FlashSfx, head);
    TrySay(&enemy, Data().PopupTextKey);
    if (!enemy.Health()->IsAlive()) return;
    if (Data().DiesOutright(&enemy))
      DealFollowUp(enemy.Health(), {.Damage = 1, .IsUnblockable = true, .Extra = {LethalHitTag{}}});
    else
      DealFollowUp(enemy.Health(), {.Damage = FollowUpHits::MaxHealthShareOf(enemy.Health(), Data().ShareOf(&enemy)),
                                    .IsExact = true,
                                    .IsUnblockable = true});
  }

  Ref<AI> _doomed;
  bool _isDooming = false;
  double _endsAt = 0, _nextChoice = 0;
};
}  // namespace
REGISTER_TYPE(UM_DoomNight_DoomChooses);
