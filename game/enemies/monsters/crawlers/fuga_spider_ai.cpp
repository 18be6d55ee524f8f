/*
 * Fills in what the shared rushing monster leaves open for the spider: a single bite, whose event
 * strikes through the attacker's colliders, and its death.
 */
#include "game/enemies/monsters/crawlers/fuga_spider_ai.hpp"

#include "engine/data/types.hpp"
#include "game/combat/damage/fragile.hpp"
#include "game/enemies/framework/melee_attacker.hpp"

REGISTER_TYPE(FugaSpiderAi);

namespace {
constexpr Name SpiderBites[]{"Attack"};
constexpr RangedFloat ThroesSeconds{0.9f, 1.5f};
}  // namespace

void FugaSpiderAi::Describe(Fields& f) {
  RushingMonster::Describe(f);
  f("attacker", _attacker, Fill::Self);
}

void FugaSpiderAi::OnCreated() {
  RushingMonster::OnCreated();
  if (!Find<Fragile>()) _killAchievement = nullptr;  // the achievement counts only small, fragile spiders
}

AnimationList FugaSpiderAi::Attacks() const { return SpiderBites; }

void FugaSpiderAi::Hit(const AnimationEvent&) { _attacker->HitColliders(); }

void FugaSpiderAi::Collapse(const DamageTakenEventArgs& death) {
  // The fall waits for a random 0.9 to 1.5 seconds of the death clip. The task is detached, so
  // Collapse returns at once.
  FallAfter(PlayDeath("Death")->WaitForTime(ThroesSeconds.GetRandom()), death).Detach();
}
