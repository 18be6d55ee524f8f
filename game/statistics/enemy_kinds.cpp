/*
 * Finds the statistics name of an enemy or boss from the class of its states builder. Two tables
 * pair a name with a test, and NameAmong walks one of them from the top and takes the first entry
 * whose test passes. The order of entries therefore matters wherever two tests fit the same
 * object. An enemy that has no states builder, or fits no entry, is called "other". The names are
 * views of string literals, so callers may keep them.
 */
#include "game/statistics/enemy_kinds.hpp"

#include "game/enemies/beasts/mushroom_monster_ai.hpp"
#include "game/enemies/beasts/plant_monster_ai.hpp"
#include "game/enemies/beasts/scorpion/scorpion_ai.hpp"
#include "game/enemies/beasts/snake_cobra_ai.hpp"
#include "game/enemies/beasts/turtle_ai.hpp"
#include "game/enemies/beasts/zombie/zombie_ai.hpp"
#include "game/enemies/bosses/boss_rewards.hpp"
#include "game/enemies/bosses/cyclops/cyclops_ai.hpp"
#include "game/enemies/bosses/general/skeleton_ai_general.hpp"
#include "game/enemies/bosses/golem/rock_monster_ai.hpp"
#include "game/enemies/bosses/hydra/hydra_ai.hpp"
#include "game/enemies/bosses/medusa/medusa_ai.hpp"
#include "game/enemies/bosses/minotaur/minotaur_ai.hpp"
#include "game/enemies/bosses/orniskra/orniskra_ai.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/ghosts/weeper_ai.hpp"
#include "game/enemies/ghosts/wraith_ai.hpp"
#include "game/enemies/giants/limos_ai.hpp"
#include "game/enemies/giants/marble_statue_ai.hpp"
#include "game/enemies/giants/minotaur_ai_legacy.hpp"
#include "game/enemies/humanoids/archers/satyr_ai_archer.hpp"
#include "game/enemies/humanoids/fishmen/fishmen_ai_archer.hpp"
#include "game/enemies/humanoids/fishmen/fishmen_ai_melee.hpp"
#include "game/enemies/humanoids/satyr_ai_melee.hpp"
#include "game/enemies/humanoids/skeletons/skeleton_ai_archer.hpp"
#include "game/enemies/humanoids/skeletons/skeleton_ai_melee.hpp"
#include "game/enemies/monsters/boar_ai.hpp"
#include "game/enemies/monsters/crawlers/fuga_spider_ai.hpp"
#include "game/enemies/monsters/crawlers/mantis_ai.hpp"
#include "game/enemies/monsters/demon_dog_ai.hpp"
#include "game/enemies/monsters/fliers/flying_bat_ai.hpp"
#include "game/enemies/monsters/fliers/flying_wasp_ai.hpp"
#include "game/enemies/monsters/generic_ai.hpp"
#include "game/enemies/monsters/giant_worm_ai.hpp"
#include "game/enemies/monsters/half_slider_ai.hpp"
#include "game/enemies/monsters/harpy_ai.hpp"
#include "game/world/crypt/marble_statue_temple_activator.hpp"

namespace {
// Tries the casts from left to right and stops at the first that succeeds. Classes derived from a
// listed one fit too, which is why the order of the tables matters.
template <class... Kinds> bool IsAnyOf(const IAIStatesBuilder& enemy) { return (As<const Kinds>(&enemy) || ...); }

// The test is a plain function pointer, so the tables can be constexpr, and a template instance
// such as IsAnyOf<BoarAI> fits as well as a handwritten function.
struct NamedKind {
  std::string_view Name;
  bool (*Has)(const IAIStatesBuilder&);
};

// The first that fits counts: a wraith is a kind of zombie.
constexpr NamedKind Families[] = {
    {"satyr", &IsAnyOf<SatyrAI_Melee, SatyrAI_Archer>},
    {"skeleton", &IsAnyOf<SkeletonAi_Melee, SkeletonAi_Archer, SkeletonAi_General>},
    {"fishman", &IsAnyOf<FishmenAI_Melee, FishmenAI_Archer>},
    {"boar", &IsAnyOf<BoarAI>},
    {"spider", &IsAnyOf<HalfSliderAi, FugaSpiderAi>},
    {"scorpion", &IsAnyOf<ScorpionAi>},
    {"wraith", &IsAnyOf<WraithAi>},
    {"zombie", &IsAnyOf<ZombieAi>},
    {"demon_dog", &IsAnyOf<DemonDogAi>},
    {"harpy", &IsAnyOf<HarpyAI>},
    {"turtle", &IsAnyOf<TurtleAI>},
    {"plant_monster", &IsAnyOf<PlantMonsterAi>},
    {"mushroom_monster", &IsAnyOf<MushroomMonsterAi>},
    {"giant_worm", &IsAnyOf<GiantWormAi>},
    {"mantis", &IsAnyOf<MantisAi>},
    {"bat", &IsAnyOf<FlyingBatAi>},
    {"wasp", &IsAnyOf<FlyingWaspAi>},
    {"cobra", &IsAnyOf<SnakeCobraAI>},
    {"weeper", &IsAnyOf<WeeperAi>},
    {"marble_statue", &IsAnyOf<MarbleStatueAI>},
    {"centaur", &IsAnyOf<GenericAI>},
    {"cyclops", &IsAnyOf<CyclopsAi>},
    {"golem", &IsAnyOf<RockMonsterAI>},
    {"hydra", &IsAnyOf<HydraAi>},
    {"limos", &IsAnyOf<LimosAI>},
    {"medusa", &IsAnyOf<MedusaAi>},
    {"minotaur", &IsAnyOf<MinotaurAI, MinotaurAI_Legacy>},
    {"orniskra", &IsAnyOf<OrniskraAI>},
};

// Both hydras share the class HydraAi, so a cast can't tell them apart and the object itself is
// asked. Anything but a hydra gives false.
bool IsWhiteHydra(const IAIStatesBuilder& boss) {
  const auto* hydra = As<const HydraAi>(&boss);
  return hydra && hydra->IsWhite();
}

constexpr NamedKind Bosses[] = {
    {"cyclops", &IsAnyOf<CyclopsAi>},         {"golem", &IsAnyOf<RockMonsterAI>},
    {"hydra_white", &IsWhiteHydra},           {"hydra_black", &IsAnyOf<HydraAi>},
    {"laurel", &IsAnyOf<SkeletonAi_General>}, {"limos", &IsAnyOf<LimosAI>},
    {"medusa", &IsAnyOf<MedusaAi>},           {"minotaur", &IsAnyOf<MinotaurAI, MinotaurAI_Legacy>},
    {"orniskra", &IsAnyOf<OrniskraAI>},
};

// A null enemy fails each test without being dereferenced, and so ends as "other".
std::string_view NameAmong(std::span<const NamedKind> kinds, Ref<IAIStatesBuilder> enemy) {
  const auto kind = std::ranges::find_if(kinds, [&](const NamedKind& each) { return enemy && each.Has(*enemy); });
  return kind == kinds.end() ? "other" : kind->Name;
}
}  // namespace

// Bosses get a family as well, which can differ from their boss name: SkeletonAi_General is
// "skeleton" here and "laurel" in BossId.
std::string_view EnemyKinds::EnemyFamily(const AI& enemy) {
  return NameAmong(Families, enemy.Find<IAIStatesBuilder>());
}

// The statues are recognised by their activator and not by a states builder. This comes first
// because the table of bosses has no entry for them.
std::string_view EnemyKinds::BossId(const BossRewards& boss) {
  if (boss.Find<MarbleStatueTempleActivator>()) return "marble_statues";
  return NameAmong(Bosses, boss.Find<IAIStatesBuilder>());
}
