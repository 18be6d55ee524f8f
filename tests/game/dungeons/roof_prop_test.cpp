// The beam that holds up a piece of the roof: who can break it, and with what.
#include "game/combat/health/health.hpp"
#include "game/dungeons/traps/dungeon_roof_fall.hpp"
#include "game/dungeons/traps/dungeon_roof_prop.hpp"
#include "tests/game/dungeons/placed_block.hpp"

struct RoofProps : DungeonHeroTest {};

// Each case gets a fresh beam and must leave it either whole with its roof up, or gone with all
// its roof pieces fallen.
TEST_F(RoofProps, BreakUnderThreeBlowsOfTheHeroOrOneShot) {
  SceneObject& stranger = Scenes::Active().Create("stranger");
  SceneObject& arrow = Scenes::Active().Create("arrow");
  // The sword hangs below the hero while the arrow stands free in the scene. Both name the hero as
  // second object, so this is what sets a blow apart from a shot.
  const Ref<SceneObject> hero = &Hero().Object(), sword = &Scenes::Active().Create("sword", &Hero().Tf());
  const struct {
    std::string_view Name;
    DamageSource Source;
    int HitsAFrame, Frames;
    bool Breaks;
  } cases[]{
      {"two blows", {sword, hero}, 1, 2, false},
      {"one swing that meets many parts", {sword, hero}, 5, 1, false},
      {"three blows", {sword, hero}, 1, 3, true},
      {"an arrow", {&arrow, hero}, 1, 1, true},
      {"an enemy", {&stranger, &stranger}, 1, 9, false},
      {"a fall", nullptr, 1, 9, false},
  };
  DungeonBlock& block = PlaceBlock();
  for (const auto& hit : cases) {
    SceneObject& placed = Clone(Load<Template>("Crypt-RoofProp")->Root(), Place::At({20, 0, 0}));
    const auto falls = placed.FindAllBelow<DungeonRoofFall>();
    for (const auto& fall : falls)
      fall->Initialize({.Block = &block, .BlockGuid = Guid::New()});  // a new GUID, since fallen roofs are remembered
    // The reference becomes null when the beam is destroyed, which is how the test sees that it
    // broke.
    const Ref<Health> health = placed.FindBelow<DungeonRoofProp>()->Find<Health>();
    // The step comes after the inner loop, so its hits share one frame. Five of them count as a
    // single blow, while three in separate frames break the beam.
    for (int frame = 0; frame < hit.Frames; ++frame, Step())
      for (int i = 0; i < hit.HitsAFrame; ++i) health->TakeDamage(1000, hit.Source);
    EXPECT_EQ(!health, hit.Breaks) << hit.Name;
    for (const auto& fall : falls) EXPECT_EQ(fall->IsFallen(), hit.Breaks) << hit.Name;
    placed.DestroyNow();
  }
}
