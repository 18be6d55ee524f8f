#include "game/dungeons/echoes/echoes_crush.hpp"

#include "engine/physics/physics.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_trap_rules.hpp"
#include "game/dungeons/run/evidence/recent_hits.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/player/player.hpp"

void EchoesCrush::Weight::Describe(Fields& f) {
  f("marker", Marker, Fill::Parent);
  f("enemyDamage", EnemyDamage);
  f("playerShare", PlayerShare);
}

bool EchoesCrush::LastHits::TryHit(Health& health) {
  std::erase_if(_hits, [&](const struct Hit& hit) { return !hit.Victim || Time::Now() - hit.Time >= _pause; });
  if (std::ranges::any_of(_hits, [&](const struct Hit& hit) { return hit.Victim == &health; })) return false;
  _hits.push_back({&health, Time::Now()});
  return true;
}

void EchoesCrush::Victims::Add(Ref<Health> health) {
  if (_count < _all.size() && !Contains(All(), health)) _all[_count++] = health;
}

void EchoesCrush::Collect(const Box& box, Victims& into) {
  constexpr size_t MostColliders = 64;
  std::array<Ref<Collider>, MostColliders> touched;
  const int count =
      Physics::Overlap(Shape::Box(box.HalfSize), {box.Centre, box.Rotation}, touched, Layers::All, Triggers::Ignore);
  for (const Ref<Collider>& collider : std::span(touched).first(size_t(count)))
    if (const auto health = collider->FindAbove<Health>(); health && health->IsAlive()) into.Add(health);
}

bool EchoesCrush::Credit(Ref<DungeonTrapMarker> marker, Health& health, Tags& hit) {
  if (!marker || !DungeonHooks::IsRunActive()) return false;
  DungeonRunEvents::NoteTrapHit(health, marker);
  hit.Add(marker);
  return true;
}

void EchoesCrush::Hit(Ref<Health> health, const Weight& weight, const AnimationTags& tags,
                      const std::optional<DungeonTrapBlockable>& blockable) {
  if (!health || !health->IsAlive()) return;
  const bool isHero = bool(health->FindAbove<Player>());
  const int damage = isHero ? EchoesTrapRules::ShareOfLife(health->MaxValue(), weight.PlayerShare) : weight.EnemyDamage;

  Tags hit{DamageType::Strike};
  const bool countsAsTrap = Credit(weight.Marker, *health, hit);
  hit.Add(tags);
  if (countsAsTrap && blockable) hit.Add(*blockable);
  health->TakeDamage(damage, nullptr, std::move(hit));
}

void EchoesCrush::HitAll(const Box& box, const Weight& weight, const AnimationTags& tags, LastHits* spared,
                         const std::optional<DungeonTrapBlockable>& blockable) {
  Victims found;
  Collect(box, found);
  for (const Ref<Health>& health : found.All())
    if (health && (!spared || spared->TryHit(*health))) Hit(health, weight, tags, blockable);
}
