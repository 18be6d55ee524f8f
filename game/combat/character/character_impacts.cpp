// Which bone an arrow strikes, and how a character pushes loose objects that he walks into.
#include "engine/core/random.hpp"
#include "engine/physics/contacts.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/damage/head.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/props/pressure_plate.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr float OthersHeadShotChance = 0.05f;
constexpr float BumpImpulse = 5;

bool IsOfHead(const Collider& bone) { return bool(bone.FindAbove<Head>(true)); }

float HeadShotChanceOf(const Projectile& projectile) {
  auto stats = projectile.Owner() ? projectile.Owner()->Find<PlayerStats>() : nullptr;
  return stats ? stats->HeadShotChance() : OthersHeadShotChance;
}

void CreditHeadShot() {
  auto achievements = Facade::AchievementsProvider;
  if (!achievements) return;
  achievements->Unlock("first-head-shot").Detach();
  for (const char* id : {"head-shots-1", "head-shots-2", "head-shots-3"}) achievements->Increment(id, 1).Detach();
}
}  // namespace

// Returns the bone that is nearest to the point. The head counts only with the archer's chance of a head shot, or if
// there is no other bone.
Ref<Collider> CharacterBase::StruckBone(const Projectile& projectile, Vec3 point) const {
  auto nearest = [&](bool mayBeHead) {
    Ref<Collider> best;
    float least = Infinity;
    for (auto bone : _colliders) {
      if (!bone || bone.As<CharacterController>() || (!mayBeHead && IsOfHead(*bone))) continue;
      if (const float distance = Distance(bone->Tf().Position(), point); distance < least) {
        best = bone;
        least = distance;
      }
    }
    return best;
  };
  const Ref<Collider> bone = nearest(true);
  if (!bone || !IsOfHead(*bone) || Random::Value() <= HeadShotChanceOf(projectile)) return bone;
  const Ref<Collider> other = nearest(false);
  return other ? other : bone;
}

void CharacterBase::Hit(Projectile& projectile, const HitInfo& hit) {
  const Ref<Collider> bone = StruckBone(projectile, hit.Point);
  if (!bone) return;
  if (!hit.Blocked && IsOfHead(*bone)) TakeHeadShot(projectile, hit, *bone);

  auto sticking = projectile.Find<ProjEx_Stuckable>();
  if (!bone || !sticking || !sticking->IsStuck || projectile.Tf().Parent() != &Tf()) return;
  projectile.AlignArrowheadTo(ProjectileBoneStick::ClosestPointOnBone(bone->Tf(), hit.Point));
  ProjectileBoneStick::Stick(projectile, bone->Tf(), Tf(), false);
}

void CharacterBase::TakeHeadShot(Projectile& projectile, const HitInfo& hit, const Collider& bone) {
  if (TakesDoubleHeadShotDamage()) {
    auto physical = std::ranges::find_if(projectile.Damage,
                                         [](const DamagePair& pair) { return pair.Type.Is(DamageType::Physical); });
    _health->TakeDamage(physical == projectile.Damage.end() ? 0 : 2 * physical->Value, projectile, {HeadShotTag{}});
  }
  DamagePopup::Spawn(hit.Point, LocString("Master", "Head Shot"), Color{1, 0, 1, 1});
  SoundManager::PlaySfx("AudioEffect-headshot", bone.Tf().Position()).Detach();

  const auto shooter = projectile.Owner() ? projectile.Owner()->Find<CharacterBase>() : nullptr;
  if (IsHero() || !shooter || !shooter->IsHero()) return;
  CreditHeadShot();
  S_PlayerHeadShot.RaiseGuarded(*this);
}

void CharacterBase::OnControllerHit(const ControllerHit& hit) {
  auto body = hit.Collider ? hit.Collider->Body() : nullptr;
  if (!body || body->IsKinematic()) return;
  if (!PressurePlate::Press(*body)) body->AddForceAt(hit.MoveDirection * BumpImpulse, hit.Point, ForceMode::Impulse);
}
