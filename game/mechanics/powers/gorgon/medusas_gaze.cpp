/*
 * Turns enemies who face the hero to stone after heavy hits. OnHit only notes the enemy in
 * _struck; then the delayed task or OnBladeLanding, whichever comes first, calls Petrify, which
 * takes him off the list so that the other finds nothing to do. The timer from StoneTimerOf is
 * shared with the other petrifying power, so a stone from one delays the next from either.
 */
#include "game/mechanics/powers/gorgon/medusas_gaze.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_petrification.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

bool UM_GorgonPair_MedusasGaze::Faces(const AI& enemy, Vec3 position) {
  constexpr float SamePlaceSquared = 1e-4f;
  const Vec3 way = Flat(position - enemy.Tf().Position());
  // Facing means the front half, up to 90 degrees to either side. Within a centimetre there is no
  // usable direction, and the answer is no.
  return LengthSquared(way) > SamePlaceSquared && Dot(way, Flat(enemy.Tf().Forward())) > 0;
}

PerEnemyTimer& UM_GorgonPair_MedusasGaze::StoneTimerOf(const Player& hero) {
  return PairWeaponMemory::Of(hero).SharedTimer(StoneTimerKey);
}

// A heavy hit turns the enemy to stone in the next Phase::Update, or earlier if the other blade is about to land: then
// that one already strikes stone.
class GazeTracker : public PairWeaponTrackerOf<UM_GorgonPair_MedusasGaze> {
 public:
  void OnFrame() override {
    RefreshMark([this](AI& enemy) { return CanGaze(&enemy); });
  }

 private:
  void Begin() override {
    ListenToWeaponHits({this, &GazeTracker::OnHit});
    Player().Attacker().BladeLanding.Add(this, &GazeTracker::OnBladeLanding);
  }

  PerEnemyTimer& Rests() const { return UM_GorgonPair_MedusasGaze::StoneTimerOf(Player()); }
  bool CanGaze(Ref<AI> enemy) const {
    // An enemy already waiting in _struck is refused, so two hits in one frame don't queue him
    // twice.
    return enemy && Rests().IsReady(enemy) && !Contains(_struck, enemy) &&
           EnemyPetrification::CanPetrify(enemy, true) && Data().Faces(*enemy, Tf().Position());
  }

  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    if (!IsHeavyAttackPlaying() || !CanGaze(&enemy)) return;
    _struck.push_back(&enemy);
    PetrifyAfterTheHit(&enemy).Detach();
  }
  Task<> PetrifyAfterTheHit(Ref<AI> enemy) {
    co_await Wait::NextFrame(this);
    Petrify(enemy);
  }
  void OnBladeLanding(MeleeWeapon& blade, Health& target) {
    // Only the blade that isn't this power's own brings the change forward.
    if (!_struck.empty() && !Data().IsDealtBy(&blade)) Petrify(EnemyClass::TryGetEnemy(&target.Object()));
  }
  void Petrify(Ref<AI> enemy) {
    // Has to be erased before CanGaze is asked, since that refuses enemies who are still listed.
    const bool wasStruck = std::erase(_struck, enemy) > 0;
    // The conditions are checked again because the enemy may have turned away since the hit. The
    // cooldown starts only if he did turn to stone.
    if (wasStruck && CanGaze(enemy) && _stones.TryStart(enemy, Data().StoneDuration))
      Rests().Start(enemy, Data().PerEnemyCooldown);
  }

  bool TurnToStone(AI& enemy) {
    return EnemyPetrification::TryPetrify(&enemy, EnemyStateKey(), Data().StoneDuration, this, true);
  }
  void Free(AI& enemy) { EnemyPetrification::End(&enemy, EnemyStateKey()); }

  std::vector<Ref<AI>> _struck;  // struck enemies that are about to turn to stone
  TimedEnemyStates _stones{this, {this, &GazeTracker::TurnToStone}, {this, &GazeTracker::Free}};
};
REGISTER_TYPE(UM_GorgonPair_MedusasGaze);
