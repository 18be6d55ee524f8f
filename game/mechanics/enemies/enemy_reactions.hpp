// Lets an enemy fall, reel or flinch on behalf of a mechanic, as a blow of the hero's would, and says whether it can.
#pragma once
#include "game/animation/character_animator.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/enemies/framework/ai.hpp"

class MechanicTracker;
class PerEnemyTimer;
class Player;
class UniqueMechanic;

// Falls, stuns and staggers are hits without damage, whose tags say what the enemy shall play in the next frame. None
// of these ever fails for an enemy that isn't there.
namespace EnemyReactions {
using Tag = AnimationTags::Tag;
inline constexpr Name FallBackwardState = "HeavyHit-LaunchBackward", FallForwardState = "HeavyHit-LaunchForward",
                      StunState = "HeavyHit-FromUp", SlamDownState = "HeavyHit-SlamDown";
inline constexpr Tag KnockdownTags = Tag::HeavyAttack | Tag::LaunchBack, StunTags = Tag::HeavyAttack | Tag::FromUp,
                     StaggerTags = Tag::HeavyAttack | Tag::Stagger, SlamDownTags = Tag::HeavyAttack | Tag::SlamDown;

// Who is credited: the hero, and the power by which he does it, if it is one. A power that has ended does nothing.
struct Source {
  Source(Player& hero);
  Source(const MechanicTracker& power);

  Ref<const Component> Doer;  // what comes later doesn't come if he has gone
  Ref<Player> Hero;
  Ref<const UniqueMechanic> Mechanic;
};

bool HasState(Ref<AI> enemy, Name state);
bool CanReact(Ref<AI> enemy, bool evenLying = false);
bool TakesHitReactions(Ref<AI> enemy);
bool CanFall(Ref<AI> enemy);  // only the regular can, and these even if they take no hit reactions
bool CanStagger(Ref<AI> enemy);
bool CanStun(Ref<AI> enemy, Name state = StunState);
bool CanFlinch(Ref<AI> enemy);
bool CanRecoil(Ref<AI> enemy, Name state);
bool CanSnare(Ref<AI> enemy);  // for traps about its feet: the big and the bosses tear free

// Each says whether it comes to that. A knock-down throws the enemy away from the hero, or always on its back; with a
// timer it is refused until that has run out for the enemy.
void React(const Source& source, AI& enemy, Tag tags, Tags extra = {});
bool TryKnockDown(const Source& source, Ref<AI> enemy, bool backward = false, PerEnemyTimer* timer = nullptr,
                  double cooldown = 0);
bool TrySlamDown(const Source& source, Ref<AI> enemy);
bool TryStun(const Source& source, Ref<AI> enemy, Name state = StunState, Tag tags = StunTags);
bool TryStaggerOrFlinch(const Source& source, Ref<AI> enemy);

// A state that is played over whatever the blow itself has caused, for so many seconds.
void Recoil(Ref<AI> enemy, Name state, float holdFor);
}  // namespace EnemyReactions
