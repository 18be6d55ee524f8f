#include "game/player/hero/hero_achievements.hpp"

#include "game/combat/projectiles/projectile.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/hero/attacker_marks.hpp"
#include "game/player/movement/foot_steps.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr float PoisonToSurvive = 500, NearDeathShare = 0.2f;

bool IsOf(const Tags& hit, DamageType kind) { return hit.Has<DamageType>() && hit.Get<DamageType>()->Is(kind); }
}  // namespace

void HeroAchievements::Unlock(std::string_view id) {
  if (Facade::AchievementsProvider) Facade::AchievementsProvider->Unlock(std::string(id)).Detach();
}

void HeroAchievements::Increment(std::string_view id) {
  if (Facade::AchievementsProvider) Facade::AchievementsProvider->Increment(std::string(id), 1).Detach();
}

void HeroAchievements::NoteDamage(const Player& player, const DamageTakenEventArgs& hit) {
  const Health& health = *player.Health();
  if (!health.IsAlive()) return;
  if (IsOf(hit.CustomData(), DamageType::Poison) && (_poisonDamageTaken += hit.Damage) >= PoisonToSurvive)
    Unlock(PoisonSurvived);
  const float shareBefore = (hit.Damage + float(health.Value())) / float(health.MaxValue());
  const auto attacker = hit.Owner ? hit.Owner->Find<INarrowlyEscaped>() : nullptr;
  if (attacker && shareBefore <= NearDeathShare) Unlock(attacker->EscapeAchievementId());
}

void HeroAchievements::NoteDeath(const Player& player, const DamageTakenEventArgs& hit) {
  const Tags& tags = hit.CustomData();
  Reset();
  if (auto killer = hit.Owner ? hit.Owner->Find<IUnlikelyKiller>() : nullptr) Unlock(killer->AchievementId());
  Unlock(Death);
  if (IsOf(tags, DamageType::Fire)) Unlock(DeathByFire);
  if (tags.Has<FallDamageTag>()) {
    Unlock(DeathByFalling);
    Increment(Falls);
  }
  if (tags.Has<IDeadlyPit>() && player.FootSteps().IsInWater()) Unlock(Drowning);
  if (hit.Damager && hit.Damager->Find<Projectile>()) Unlock(DeathByArrow);
}
