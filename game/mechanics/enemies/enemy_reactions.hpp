// Makes an enemy fall, reel or flinch for a mechanic, as a blow of the hero's would, and checks whether it can.
#pragma once
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/enemies/framework/ai.hpp"

class MechanicTracker;
class PerEnemyTimer;
class Player;
class UniqueMechanic;

// Falls, stuns and staggers are hits without damage. Their tags define which animation the enemy then plays.
// Enemies may be null.
namespace EnemyReactions {
using Tag = AnimationTags::Tag;
inline constexpr Name FallBackwardState = "HeavyHit-LaunchBackward", FallForwardState = "HeavyHit-LaunchForward",
                      StunState = "HeavyHit-FromUp", SlamDownState = "HeavyHit-SlamDown";
inline constexpr Tag KnockdownTags = Tag::HeavyAttack | Tag::LaunchBack, StunTags = Tag::HeavyAttack | Tag::FromUp,
                     StaggerTags = Tag::HeavyAttack | Tag::Stagger, SlamDownTags = Tag::HeavyAttack | Tag::SlamDown;

// Who causes the reaction: the hero and, if there is one, his power. If the power has ended, the functions that begin
// with `Try` do nothing.
struct Source {
  Source(Player& hero);
  Source(const MechanicTracker& power);

  Ref<const Component> Doer;  // once it is destroyed, delayed reactions don't happen
  Ref<Player> Hero;
  Ref<const UniqueMechanic> Mechanic;
};

bool HasState(Ref<AI> enemy, Name state);
bool CanReact(Ref<AI> enemy, bool evenLying = false);
bool TakesHitReactions(Ref<AI> enemy);
bool CanFall(Ref<AI> enemy);  // only regular enemies can, even those that take no hit reactions
bool CanStagger(Ref<AI> enemy);
bool CanStun(Ref<AI> enemy, Name state = StunState);
bool CanFlinch(Ref<AI> enemy);
bool CanRecoil(Ref<AI> enemy, Name state);
bool CanSnare(Ref<AI> enemy);  // for traps around its feet; false for big enemies and bosses

// The functions that begin with `Try` return whether the enemy will react. A knock-down throws the enemy backwards or,
// if it looks in the same direction as the hero, forwards; with `backward`, always backwards. With a timer, the same
// enemy can only be knocked down again after `cooldown` seconds.
void React(const Source& source, AI& enemy, Tag tags, Tags extra = {});
bool TryKnockDown(const Source& source, Ref<AI> enemy, bool backward = false, PerEnemyTimer* timer = nullptr,
                  double cooldown = 0);
bool TrySlamDown(const Source& source, Ref<AI> enemy);
bool TryStun(const Source& source, Ref<AI> enemy, Name state = StunState, Tag tags = StunTags);
bool TryStaggerOrFlinch(const Source& source, Ref<AI> enemy);

// Plays an animation state for `holdFor` seconds, in place of the reaction that the blow itself has caused.
void Recoil(Ref<AI> enemy, Name state, float holdFor);
}  // namespace EnemyReactions
