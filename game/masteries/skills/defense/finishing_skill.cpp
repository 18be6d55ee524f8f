/*
 * Starts a skill's animation state on a locked layer, after unlocking a ground slam or shield
 * throw that is already finishing.
 */
#include "game/masteries/skills/defense/finishing_skill.hpp"

#include "game/animation/unlock.hpp"
#include "game/masteries/skills/defense/skill_mace_ground_slam.hpp"
#include "game/masteries/skills/defense/skill_shield_throw.hpp"
#include "game/player/player.hpp"

Ptr<ITransitionResult> PlayFinishingSkill(Player& hero, Name state) {
  const auto playing = PlayerSkillBase::TryGetPlaying(hero.Object());
  const bool yields = playing.As<Skill_MaceGroundSlam>() || playing.As<Skill_ShieldThrow>();
  // `yields` is tested first: it is true only if `playing` isn't null.
  if (yields && playing->IsFinishing()) Unlock(*hero.Animator(), *playing->Playing());
  return hero.Animator()->Play({.Animation = state, .LockLayer = true, .TransitionToSelf = true});
}
