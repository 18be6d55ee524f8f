// A plan predicts the enemies, chests, traps and urns of a room's scene: both make the same rolls.
#include "engine/assets/late_content.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_metadata.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_scene.hpp"
#include "game/dungeons/chests/dungeon_champion_arena.hpp"
#include "game/dungeons/chests/dungeon_loot_chest.hpp"
#include "game/dungeons/chests/dungeon_loot_chest_trap.hpp"
#include "game/dungeons/logic/plan/stage_predictor.hpp"
#include "game/dungeons/run/dungeon_destructible_kinds.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_enemy_async_spawner.hpp"
#include "game/dungeons/traps/dungeon_trap_spot.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/world/breakables/destructible.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/traps_that_work.hpp"

namespace {
// What a room contains, according to its plan or to its scene.
struct RoomContent {
  std::set<Guid> Enemies, Chests, TrappedCoffins;
  int Traps = 0, Urns = 0;
  // Test failures depend on this comparison: the sets must match guid by guid and the two counts
  // by number, so a room with the right number of enemies in the wrong slots still differs.
  bool operator==(const RoomContent&) const = default;
};
// GoogleTest finds this function by its name and argument type when an expectation fails. It
// prints sizes only, so two contents that differ just in their guids look alike in the message.
void PrintTo(const RoomContent& content, std::ostream* out) {
  *out << fmt::format("{} enemies, {} chests, {} trapped coffins, {} traps, {} urns", content.Enemies.size(),
                      content.Chests.size(), content.TrappedCoffins.size(), content.Traps, content.Urns);
}

// The layout holds this one block, so the urn count, which the prediction gives for the whole
// stage, is the count of this room.
RoomContent Foretold(const BlockMetadata& metadata, const Guid& guid) {
  auto layout = std::make_shared<Layout>();
  // The layout keeps a pointer to the metadata, not a copy, so the caller's object must live until
  // the prediction is made.
  layout->Blocks.push_back({.Block = &metadata, .Guid = guid, .Role = metadata.Role});
  const PredictedStage stage = StagePredictor::Predict(layout, {});
  const PredictedBlock& block = stage.Blocks.front();
  RoomContent content{.Traps = block.ActiveTrapDevices, .Urns = stage.Facts.Urns};
  content.Enemies = {block.ActiveSlotGuids.begin(), block.ActiveSlotGuids.end()};
  content.Chests = {block.LootChestGuids.begin(), block.LootChestGuids.end()};
  // Coffins without a trap are left out, because the scene's side also lists only the trapped
  // ones.
  for (const PredictedCoffin& coffin : block.Coffins)
    if (coffin.Trapped) content.TrappedCoffins.insert(coffin.ChestGuid);
  return content;
}

class ForeseenRooms : public DungeonTest {
 public:
  void SetUp() override {
    DungeonTest::SetUp();
    Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Crypt-Dead");
  }

  // Loads the room's real scene, initializes its pieces for a block with the given guid and
  // collects what is kept. The guid must be the one given to Foretold, since it decides the rolls
  // on both sides.
  RoomContent Found(const std::string& room, const Guid& guid) const {
    auto loading = Assets::LoadScene("Scene-" + room, SceneMode::Added);
    EXPECT_TRUE(StepUntil([&] { return loading.IsDone(); }));
    Scene& scene = *loading.Result();
    DungeonBlock& block = PlaceBlock(guid.ToString());
    // The pieces must be initialized before the collecting below, which reads the state that they
    // have afterwards.
    for (auto root : scene.Roots())
      if (auto pieces = root->Find<DungeonBlockScene>()) pieces->Initialize(block, nullptr);

    RoomContent content;
    ForAllKept<DungeonEnemyAsyncSpawner>(scene, guid, [&](DungeonEnemyAsyncSpawner& slot) {
      // Slots of a champion arena are not among the enemies that the plan lists, and neither are
      // slots without a template.
      const bool isChampion = bool(slot.FindAbove<DungeonChampionArena>(true));
      if (slot.Spawner()->Template.IsSet() && !isChampion) content.Enemies.insert(slot.Spawner()->Guid);
    });
    ForAllKept<DungeonLootChest>(scene, guid,
                                 [&](DungeonLootChest& chest) { content.Chests.insert(chest.Chest().Guid()); });
    ForAllKept<DungeonLootChestTrap>(scene, guid, [&](DungeonLootChestTrap& trap) {
      // The trap has no guid in the comparison: it is known by the chest above it, as the plan
      // names a coffin by its ChestGuid.
      if (trap.IsTrapped()) content.TrappedCoffins.insert(trap.FindAbove<LootChest>(true)->Guid());
    });
    ForAllKept<DungeonTrapMarker>(scene, guid,
                                  [&](DungeonTrapMarker& trap) { content.Traps += IsTrapThatWorks(trap); });
    ForAllKept<Destructible>(scene, guid, [&](Destructible& prop) {
      // A prop of no known kind gives an empty result, which never equals Urn, so it adds 0.
      content.Urns += DungeonDestructibleKinds::Of(prop) == DestructibleKind::Urn;
    });
    // Scenes are added to what is already loaded, so without this the rooms would pile up from one
    // comparison to the next.
    Finish(Assets::UnloadScene(loading));
    return content;
  }

 private:
  // Visits the pieces of one type that the guid's rolls keep. A piece must pass both the
  // probability check and the check of its trap spot; one refusal is enough to leave it out.
  template <class T, class F> static void ForAllKept(Scene& scene, const Guid& guid, F visit) {
    for (auto root : scene.Roots())
      for (auto piece : root->FindAllBelow<T>(true))
        if (DungeonDeactivateProbability::KeptInBlock(piece->Tf(), guid) && DungeonTrapSpot::Allows(*piece, guid))
          visit(*piece);
  }
};
}  // namespace

TEST_F(ForeseenRooms, HoldWhatPlansSay) {
  int rooms = 0;
  LateContent::ReadRest();
  for (const auto& entry : Assets::All()) {
    const auto model = entry->Object.As<Template>();
    // Assets that are not templates give a null model, and the conditional turns that into null
    // metadata, which the next line skips.
    const auto metadata = model ? model->Root().Find<DungeonBlockMetadata>() : nullptr;
    if (!metadata || !metadata->ToLogic().HasBlockScene) continue;
    ++rooms;
    // Each room is rolled twice with different guids, so that a plan that agrees by luck in one
    // place has to agree in another too. The guids come from fixed text, so a failure repeats
    // itself.
    for (const char* place : {"here", "there"}) {
      const Guid guid = Guid::FromText(entry->Address + place);
      EXPECT_EQ(Found(entry->Address, guid), Foretold(metadata->ToLogic(), guid)) << entry->Address << " " << place;
    }
  }
  // Without this, a walk that finds no rooms would compare nothing and pass. At least 41 rooms are
  // needed.
  EXPECT_GT(rooms, 40);
}
