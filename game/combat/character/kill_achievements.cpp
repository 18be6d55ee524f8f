#include "game/combat/character/kill_achievements.hpp"

#include "engine/core/start_up.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/weapon_tags.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/hero/attacker_marks.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

START_UP(ResetStatics, [] {
  KillAchievements::ManualAimKilled = 0;
  KillAchievements::LastSpearThrowId = 0;
  KillAchievements::KilledBySameSpearThrow = 0;
});

namespace {
constexpr int StreakLength = 3;
constexpr float LastTenth = 0.1f;
constexpr std::pair<DamageType, std::string_view> KillsByElement[] = {{DamageType::Fire, "kills-by-fire"},
                                                                      {DamageType::Cold, "kills-by-cold"},
                                                                      {DamageType::Air, "kills-by-air"},
                                                                      {DamageType::Earth, "kills-by-earth"},
                                                                      {DamageType::Electro, "kills-by-electricity"}};

void UnlockAchievement(std::string_view id) {
  if (Facade::AchievementsProvider) Facade::AchievementsProvider->Unlock(std::string(id)).Detach();
}
void AdvanceAchievement(std::string_view id) {
  if (Facade::AchievementsProvider) Facade::AchievementsProvider->Increment(std::string(id), 1).Detach();
}
}  // namespace

KillAchievements::KillAchievements(CharacterBase& character) : Entity(&character), _character(character) {
  if (character.IsHero()) return;
  character.Health()->DamageTaken.Add(this, &KillAchievements::NoteDamage);
  character.Health()->Death.Add(this, &KillAchievements::NoteDeath);
}

void KillAchievements::NoteDamage(const DamageTakenEventArgs& hit) {
  const Tags& tags = hit.CustomData();
  if (const DamageType* type = tags.Get<DamageType>())
    for (size_t i = 0; i < std::size(KillsByElement); ++i)
      if (type->Is(KillsByElement[i].first)) _elementsTaken.set(i);
  _metKillTrigger |= tags.Has<IDeadlyPit>();
  _wasShot |= hit.Damager && hit.Damager->Find<Projectile>();
  if (tags.Has<BowAimingAttack>()) AdvanceAchievement("aimed-hits");
}

void KillAchievements::NoteDeath(const DamageTakenEventArgs& death) const {
  if (const AI* enemy = As<AI>(&_character); enemy && enemy->IsSummoned) return;
  for (size_t i = 0; i < std::size(KillsByElement); ++i)
    if (_elementsTaken[i]) AdvanceAchievement(KillsByElement[i].second);
  if (_wasShot) AdvanceAchievement("kills-by-projectiles");
  if (_metKillTrigger) UnlockAchievement("kill-by-pit");
  CountAimedKill(death.CustomData().Has<BowAimingAttack>());
  if (const auto* spear = death.CustomData().Get<SpearThrowId>()) CountSpearKill(spear->Id);
}

void KillAchievements::CountAimedKill(bool isAimed) {
  ManualAimKilled = isAimed ? ManualAimKilled + 1 : 0;
  if (isAimed) UnlockAchievement("aimed-kill");
  if (ManualAimKilled >= StreakLength) UnlockAchievement("aimed-kills-in-a-row");
}

void KillAchievements::CountSpearKill(int throwId) {
  AdvanceAchievement("spear-throw-kills");
  if (const Ref<Player> hero = Facade::Player;
      hero && hero->Health()->IsAlive() && hero->Health()->NormalizedValue() < LastTenth)
    UnlockAchievement("spear-kill-at-low-health");
  if (std::exchange(LastSpearThrowId, throwId) != throwId) KilledBySameSpearThrow = 0;
  if (++KilledBySameSpearThrow >= StreakLength) UnlockAchievement("kills-with-one-spear");
}
