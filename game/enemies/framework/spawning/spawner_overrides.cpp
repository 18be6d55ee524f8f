/*
 * Registers the override components and works out the values that take more than copying a field.
 * Drop sets become one override each, the initial position depends on predicates, and the tunic
 * may be drawn at random from a list.
 */
#include "game/enemies/framework/spawning/spawner_overrides.hpp"

#include <fmt/format.h>

#include "engine/animation/animator_controller.hpp"
#include "engine/data/types.hpp"
#include "engine/render/material.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/items/drops/item_drop_set.hpp"

REGISTER_TYPE(SpawnerOverride_Animator);
REGISTER_TYPE(SpawnerOverride_Boss);
REGISTER_TYPE(SpawnerOverride_CanIntercept);
REGISTER_TYPE(SpawnerOverride_DistanceCheckerDisabler);
REGISTER_TYPE(SpawnerOverride_DropSet);
REGISTER_TYPE(SpawnerOverride_Health);
REGISTER_TYPE(SpawnerOverride_HealthScale);
REGISTER_TYPE(SpawnerOverride_Immortal);
REGISTER_TYPE(SpawnerOverride_InitialPosition);
REGISTER_TYPE(SpawnerOverride_Level);
REGISTER_TYPE(SpawnerOverride_OpenedGatesPosition);
REGISTER_TYPE(SpawnerOverride_Preset);
REGISTER_TYPE(SpawnerOverride_Quest);
REGISTER_TYPE(SpawnerOverride_SkeletonAppearFromGround);
REGISTER_TYPE(SpawnerOverride_StayInPlace);
REGISTER_TYPE(SpawnerOverride_Target);
REGISTER_TYPE(SpawnerOverride_TargetFinderRange);
REGISTER_TYPE(SpawnerOverride_TargetPlayer);
REGISTER_TYPE(SpawnerOverride_TunicMaterial);
REGISTER_TYPE(SpawnerOverride_Tutorial);

namespace {
// Folds the four words of the GUID into one, reading its first three groups as numbers, and adds a salt.
int32_t TunicSeed(const Guid& guid) {
  constexpr int32_t Salt = -1324198676;
  // The first three groups, of four, two and two bytes, are reversed; the last eight bytes keep
  // their order.
  constexpr size_t ByteOfWords[]{3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15};
  uint32_t folded = 0;
  // The shift goes 0, 8, 16, 24 and starts again, so four bytes make a word: bytes 12 34 56 78
  // (hex) at the start give 0x12345678.
  for (size_t i = 0; i < std::size(ByteOfWords); ++i) folded ^= uint32_t(guid.Bytes()[ByteOfWords[i]]) << i % 4 * 8;
  // Added as unsigned, where the sum may wrap; signed overflow would be undefined.
  return int32_t(folded + uint32_t(Salt));
}
}  // namespace

std::optional<SpawnOverride> SpawnerOverride_Animator::Override() const {
  return SpawnOverride{.Name = "animator-controller", .Object = Controller};
}

std::vector<SpawnOverride> SpawnerOverride_DropSet::Overrides() const {
  std::vector<SpawnOverride> all;
  // The name keeps the position in the list, gaps included: if the second of three is null,
  // drop-set/0 and drop-set/2 remain.
  for (size_t i = 0; i < DropSets.size(); ++i)
    if (DropSets[i]) all.push_back({.Name = fmt::format("drop-set/{}", i), .Object = DropSets[i]});
  return all;
}

std::vector<SpawnOverride> SpawnerOverride_InitialPosition::Overrides() const {
  // One active predicate is enough. With none, or none active, no override is set.
  for (auto predicate : FindAll<IInitialPositionPredicate>())
    if (predicate->IsActive()) return {{.Name = "initial-position", .Object = Position}};
  return {};
}

std::optional<SpawnOverride> SpawnerOverride_TunicMaterial::Override() const {
  const Ref<AsyncObjectSpawner> spawner = Find<AsyncObjectSpawner>();
  // With a spawner the seed depends only on its Guid, so equal Guids start equal streams.
  RandomStream own(spawner ? TunicSeed(spawner->Guid) : int32_t(Id()));
  const Ptr<Material> tunic =
      TunicMaterial ? TunicMaterial : RandomOrDefault(RandomMaterial, DeterministicRandom ? &own : nullptr);
  return SpawnOverride{.Name = "tunic", .Object = tunic};
}
