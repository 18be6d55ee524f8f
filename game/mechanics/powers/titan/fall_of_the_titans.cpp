// Fall of the Titans: a kick from the front slams an enemy to the ground.
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
// Holds the tuning and the test for who can be felled; FallTracker listens for the kicks and
// applies both.
class UM_BoundZazar_FallOfTheTitans : public WeaponPower<class FallTracker> {
 public:
  static constexpr Name TooltipKey = "boundtitan-fall-of-the-titans",
                        PopupTextKey = "boundtitan-fall-of-the-titans-popup";

  float Cooldown = 15;

  // Only the horizontal directions count, and exactly sideways still passes. For an enemy that
  // looks along +Z, a hero at (1, 0, 1) from him gives a positive product, and one at (1, 0, -1) a
  // negative one.
  static bool Faces(const AI& enemy, Vec3 hero) {
    return Dot(Flat(enemy.Tf().Forward()), Flat(hero - enemy.Tf().Position())) >= 0;
  }
  static bool CanFell(const Player& hero, Ref<AI> enemy) {
    // IsEnemy is asked before the enemy is dereferenced.
    return EnemyClass::IsEnemy(enemy) && !enemy->IsTimeStopped() && EnemyReactions::CanFall(enemy) &&
           EnemyReactions::HasState(enemy, EnemyReactions::SlamDownState) && Faces(*enemy, hero.Tf().Position());
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(Cooldown))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("cooldown", Cooldown);
  }
};

class FallTracker : public PairWeaponTrackerOf<UM_BoundZazar_FallOfTheTitans> {
  void Begin() override { Player().Attacker().KickLanded.Add(this, &FallTracker::OnKickLanded); }

  void OnKickLanded(const KickHit& kick) {
    // A kick without a tag is ignored, since it couldn't be told from others by _fellingKick.
    if (IsCoolingDown() || !kick.Kick || kick.Kick == _fellingKick || !Data().CanFell(Player(), kick.Enemy())) return;
    _fellingKick = kick.Kick;  // a kick can fell only one enemy
    FellNextFrame(kick.Enemy()).Detach();
  }
  Task<> FellNextFrame(Ref<AI> enemy) {
    co_await Wait::NextFrame(this);
    // The cooldown is asked again because it may have started during the wait. It starts only
    // after a slam that succeeded, so a failed one costs no cooldown, though its kick stays used
    // up.
    if (IsCoolingDown() || !EnemyReactions::TrySlamDown(*this, enemy)) co_return;
    StartCooldown(Data().Cooldown);
    TrySay(enemy, Data().PopupTextKey);
  }

  Ptr<KickAttackTag> _fellingKick;
};
}  // namespace
REGISTER_TYPE(UM_BoundZazar_FallOfTheTitans);
