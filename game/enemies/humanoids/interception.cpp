/*
 * Decides in each frame whether a fighter should lunge at someone coming into reach. Initialize
 * settles whether this fighter can do so at all; Update then lets Begin check his state, the
 * candidate and the distance, and give him the target if he had none. After a lunge
 * _hasIntercepted blocks further ones until the target is gone.
 */
#include "game/enemies/humanoids/interception.hpp"

#include "engine/physics/rigid_body.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr float FarthestInReaches = 3;

Vec3 VelocityOf(const SceneObject& object) {
  if (auto capsule = object.Find<CharacterController>()) return capsule->Velocity();
  const Ref<RigidBody> body = object.Find<RigidBody>();
  return body ? body->Velocity() : Vec3::Zero;
}

// Returns the enemy's target. A monster without one looks for the hero here, since its finder ticks only once a second.
Ref<SceneObject> CandidateOf(const AI& ai) {
  TargetFinder& finder = *ai.TargetFinder();
  if (finder.Target() || ai.Faction() != Faction::Monsters || !Facade::Player) return finder.Target();
  SceneObject& hero = Facade::Player->Object();
  return Facade::Player->Health()->IsAlive() && finder.CanNotice(hero) && !finder.IsIgnored(&hero) ? &hero : nullptr;
}
}  // namespace

void Interception::Describe(Fields& f) {
  f("canIntercept", _canIntercept);
  f("interceptLeadTime", _interceptLeadTime);
  f("minLevelForIntercept", _minLevelForIntercept);
  f("interceptActivationChance", _interceptActivationChance);
}

void Interception::Initialize(const SpawnOverrides& overrides) {
  if (auto* given = overrides.Find("can-intercept")) {
    _canIntercept = given->Bool;
    return;
  }
  auto* level = overrides.Find("level");
  // A missing level counts as 1, which is below the default minimum of 10, so no chance is rolled.
  // A failed roll leaves _canIntercept unchanged.
  if ((level ? level->Int : 1) >= _minLevelForIntercept && ProbabilitiesUtils::DoExperiment(_interceptActivationChance))
    _canIntercept = true;
}

bool Interception::Update(AI& ai, float reach) {
  if (!_canIntercept) return false;
  const bool lunges = !_hasIntercepted && Begin(ai, reach);
  // The flag survives only while there is a target; once that is lost, the next lunge becomes
  // possible.
  _hasIntercepted = (_hasIntercepted || lunges) && ai.TargetFinder()->Target();
  return lunges;
}

bool Interception::Begin(AI& ai, float reach) {
  TargetFinder& finder = *ai.TargetFinder();
  if (!ai.Health()->IsAlive() || finder.Blindness.IsActive() || ai.IsAttacking()) return false;
  const Ref<SceneObject> candidate = CandidateOf(ai);
  if (!candidate || !IsWithinReach(*candidate, ai.Tf().Position(), reach)) return false;

  const bool isNew = !finder.Target();
  // The notice delay applies to newcomers only. The target is set after this test, so a refused
  // candidate never becomes the target here.
  if ((isNew && finder.DelaysNotice(candidate)) || !ai.MayAttack(*candidate)) return false;
  if (isNew) finder.SetTarget(candidate);
  return true;
}

bool Interception::IsWithinReach(const SceneObject& candidate, Vec3 position, float reach) const {
  const Vec3 now = candidate.Tf().Position();
  const float distance = Distance(position, now);
  if (distance > FarthestInReaches * reach) return false;
  // With reach 2.9 and lead 0.3, a target 4 metres off that runs straight in at 5 a second is
  // expected at 2.5, so the lunge starts.
  return distance <= reach || Distance(position, now + VelocityOf(candidate) * _interceptLeadTime) <= reach;
}
