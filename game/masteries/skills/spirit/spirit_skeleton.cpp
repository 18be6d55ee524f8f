/*
 * Sets up skeletons in two steps and then keeps them near the hero. Prepare() writes the overrides
 * that the spawner needs beforehand; Apply() changes the finished AI and adds this component to
 * it. From its first frame on, the component checks at intervals whether the skeleton is too far
 * away or stuck, and if so lets it appear anew beside the hero. The check ends once the skeleton
 * is dead.
 */
#include "game/masteries/skills/spirit/spirit_skeleton.hpp"

#include "game/animation/character_animator.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/player.hpp"
#include "game/player/skills/skill_summon_base.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr std::string_view MeleeTemplate = "Ally-Skeleton", ArcherTemplate = "Ally-SkeletonArcher",
                           MageTemplate = "Ally-SkeletonMage";
constexpr float RunSpeed = 1.5f;
constexpr double LostCheckInterval = 1;
constexpr float ClimbOutDistance = 2;

const ISummonSkeletonMasterySkillData& NodeOf(SummonedSkeletonType type) {
  return Facade::GetMasteryData<SpiritMasteryData>()->SkeletonNode(type);
}
}  // namespace

// Level 0 counts as 1, so that the preset and the damage share are never looked up below the first
// level.
int SpiritSkeleton::NodeLevel(const ISummonSkeletonMasterySkillData& node) { return std::max(node.CurrentLevel(), 1); }

std::string_view SpiritSkeleton::TemplateOf(SummonedSkeletonType type) {
  if (type == SummonedSkeletonType::Archer) return ArcherTemplate;
  // Any kind other than Archer and Mage gets the melee template.
  return type == SummonedSkeletonType::Mage ? MageTemplate : MeleeTemplate;
}

void SpiritSkeleton::Prepare(AsyncObjectSpawner& spawner, SceneObject& hero, SummonedSkeletonType type) {
  const ISummonSkeletonMasterySkillData& node = NodeOf(type);
  const int level = NodeLevel(node);
  const bool isSkilled = level >= SkilledNodeLevel;
  const int heroLevel = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();

  spawner.TemplateAddress = TemplateOf(type);
  SpawnOverrides& overrides = spawner.Overrides;
  overrides.Set({.Name = "faction", .PlainObject = Faction::Humans});
  // These overrides carry only a name and no value.
  for (const char* flag : {"summoned", "skeleton-appear-from-ground", "_showHpBarOnDamage"})
    overrides.Set({.Name = flag});
  overrides.Set({.Name = "follow", .Object = &hero});
  overrides.Set({.Name = "level", .Int = std::max(heroLevel, 1)});
  overrides.Set({.Name = "can-parry", .Bool = isSkilled});
  overrides.Set({.Name = "can-intercept", .Bool = isSkilled});
  if (const auto preset = node.PresetAt(level)) overrides.Set({.Name = "preset", .Object = preset});
}

SpiritSkeleton& SpiritSkeleton::Apply(AI& ai, SummonedSkeletonType type) {
  const ISummonSkeletonMasterySkillData& node = NodeOf(type);
  const float share = node.DamageShareAt(NodeLevel(node));
  // The share is fixed when the skeleton is raised, but the hero's damage is read at each call, so
  // changes to his stats reach skeletons that already stand.
  ai.FixedHitAmount = {&ai, [share] { return HitAmount(share); }};
  ai.HitReactionImmunity.Activate("Skill_SummonSkeleton");
  ai.TargetFinder()->PicksGhostsByDamage = true;
  if (ai.Animator()) ai.Animator()->Animator().SetFloat("movement-speed", RunSpeed);

  auto& skeleton = ai.Object().Add<SpiritSkeleton>();
  // Must be set before the first frame: WatchForLoss() ends at once if there is no AI.
  skeleton._ai = &ai;
  return skeleton;
}

Vec3 SpiritSkeleton::CorpsePosition(const AI& corpse) {
  // The ragdoll may have come to rest away from the AI's own transform, so its centre is
  // preferred.
  const Ref<SceneObject> center = corpse.RagdollCenter();
  return center ? center->Tf().Position() : corpse.Tf().Position();
}

int SpiritSkeleton::HitAmount(float share) {
  // With an average damage of 40 and a share of 0.3 this gives 12; without a player, 0.
  return Facade::Player ? RoundToInt(Facade::Player->Stats().CalculateAverageDamage(DamageType::Any) * share) : 0;
}

Task<> SpiritSkeleton::WatchForLoss() {
  while (_ai && _ai->Health()->IsAlive()) {
    co_await Wait::Seconds(LostCheckInterval, this);
    BringBackIfLost();
  }
}

bool SpiritSkeleton::BringBackIfLost() {
  // Tested again although the loop has just done so: the skeleton or the player may have gone
  // during the wait.
  if (!_ai || !_ai->Health()->IsAlive() || !Facade::Player) return false;
  const Vec3 hero = Facade::Player->Tf().Position();
  // IsStuck() also records progress, and it is reached only within FarDistance. Beyond that the
  // skeleton is lost anyway.
  if (Distance(hero, Tf().Position()) <= FarDistance && !IsStuck(hero)) return false;

  // The old mark belongs to the place it leaves. Without the reset, the time spent stuck there
  // would count on.
  _lastMove = std::nullopt;
  // Normalized, so the skeleton appears at a fixed distance in a random direction, not somewhere
  // within the circle.
  const Vec2 side = Normalized(Random::InCircle()) * ClimbOutDistance;
  _ai->AppearAt(Skill_SummonBase::GroundNear(hero + Vec3(side.X, 0, side.Y), hero));
  return true;
}

bool SpiritSkeleton::IsStuck(Vec3 hero) {
  const Vec3 position = Tf().Position();
  const bool shouldCome = Distance(position, hero) > StuckDistance && !_ai->IsFrozenOrPetrified();
  // The mark stays while the skeleton hardly moves, so slow steps add up against it. With a mark
  // set at second 10, it counts as stuck from second 13 on, unless it has got 1 away by then.
  if (shouldCome && _lastMove && Distance(position, _lastMove->Position) < StuckMoveDistance)
    return Time::Now() - _lastMove->Time >= StuckSeconds;
  // A new mark starts the time afresh: after real movement, near the hero, or while frozen or
  // petrified.
  _lastMove = {position, Time::Now()};
  return false;
}
