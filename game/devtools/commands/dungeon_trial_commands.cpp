// Commands that test a piece of a dungeon room without its room, on a floor high above the world, and that enter the
// first stage with a certain room.
#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/dungeons/blocks/block_scoped_guid.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_key_pickup.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/gates/gates.hpp"

namespace {
Ref<SceneObject> yard;

// A stage that consists only of the tested piece, with three keys and three shards.
class TriedStage : public Entity, public IDungeonPlans {
 public:
  explicit TriedStage(int floor) {
    _plan->Key = {floor, 1};
    for (std::string spot : {"1", "2", "3"}) {
      _plan->Keys.push_back({.SpotKey = spot});
      _plan->Fragments.push_back({.SpotKey = spot});
    }
  }
  Task<std::shared_ptr<DayPlan>> GetDayPlanAsync(Ref<DungeonSettings>, DungeonDate, CancelToken) override {
    co_return nullptr;
  }
  std::shared_ptr<DayPlan> TryGetCached(Ref<DungeonSettings>, DungeonDate) const override { return nullptr; }
  const std::shared_ptr<StagePlan>& CurrentStage() const override { return _plan; }
  const PlacedBlock* TryGetPlaced(Ref<DungeonBlock>) const override { return nullptr; }
  StageKey KeyOf(Ref<DungeonLevelStageSettings>) const override { return _plan->Key; }
  Ref<DungeonLevelStageSettings> SettingsOf(Ref<DungeonSettings>, StageKey) const override { return nullptr; }

 private:
  std::shared_ptr<StagePlan> _plan = std::make_shared<StagePlan>();
};

// Sets the Guids that the parts of a piece need, as the baker of rooms does. The root's own may stay empty.
void GiveGuids(SceneObject& piece) {
  piece.Walk([&, number = 0](SceneObject& object) mutable {
    if (&object == &piece) return;
    for (Component* component : object.Components())
      for (const auto& field : component->DescribedFields().All)
        if (field.Ops == &TypeOf<Guid>() && field.Missing == Fill::Required)
          *static_cast<Guid*>(field.In(component)) = Guid::FromText(fmt::format("{} {}", piece.Name, number++));
  });
}

DungeonBlock& AddBlock(SceneObject& piece, const Guid& guid, int floor) {
  auto& block = piece.Add<DungeonBlock>();
  block.Guid = guid;
  block.DungeonLevelStage = Assets::Load<DungeonLevelStageSettings>(fmt::format("Crypt-{}-1", floor)).Result();
  return block;
}

void SetUp(SceneObject& piece, Guid block, int floor, bool isSolved) {
  constexpr bool AlsoInactive = true;
  GiveGuids(piece);
  const Ref<DungeonBlock> placedIn = &AddBlock(piece, block, floor);
  for (auto one : piece.FindAllBelow<IBlockScopedGuid>(AlsoInactive))
    one->UseScopedGuid(BlockGuids::Scoped(block, one->SceneGuid()));
  if (isSolved)
    for (auto one : piece.FindAllBelow<IDungeonEndTrial>(AlsoInactive)) one->StartSolved();
  for (auto one : piece.FindAllBelow<IDungeonBlockInitializable>(AlsoInactive))
    one->Initialize({.Block = placedIn, .BlockGuid = block});
}

void EnterYard(int floor) {
  constexpr float Height = 80;
  Player& hero = RemoteHero::RequireHero();
  yard = &Clone(Assets::Load<Template>("Dungeon-Yard").Result()->Root(),
                Place::At(hero.Tf().Position() + Vec3::Up * Height));
  hero.Mover().Warp(yard->Tf().ToWorld({0, 0.1f, -16}));

  const auto before = DungeonServices::Plans;
  auto stage = new TriedStage(floor);
  DungeonServices::Plans = stage;
  yard->Tf().Undo([before, stage] {
    DungeonServices::Plans = before;
    delete stage;
  });
}

// Puts the piece on the test floor. A piece that was tried before with the same `block` is as the hero left it, as if
// its room were loaded again.
void Try(std::string piece, int floor, std::string block, bool solved) {
  if (!yard) EnterYard(floor);
  Transform& place = *yard->Tf().Children().front();
  while (!place.Children().empty()) place.Children().front()->Object().DestroyNow();
  const SceneObject& model = Assets::Load<Template>(piece).Result()->Root();
  const auto gates = model.FindBelow<Gates>(true);  // a piece with gates is placed so that they stand in the wall
  place.SetLocalPosition(gates ? -gates->Tf().LocalPosition() : Vec3(0, 0, -9));
  Clone(model, Place::Under(place), [&](SceneObject& made) { SetUp(made, Guid::FromText(block), floor, solved); });
}

void Leave() {
  if (yard) yard->DestroyNow();
}

struct SoughtRoom {
  std::string Challenge;  // the name of the challenge in front of the exit
  std::string Name;       // or the beginning of the room's name: rotated copies of a room end in a number

  bool Is(const PlacedBlock& placed) const {
    if (!Name.empty()) return placed.Block->Name.starts_with(Name);
    return placed.Role == BlockRole::End && placed.Block->EndChallenge == Challenge;
  }
};

// Enters the first stage that has such a room, in this week or the next week that has one. Only takes the last stage of
// a floor if there is no other in that week.
Task<> EnterStageWith(SoughtRoom room, std::string dungeon, int fromFloor, int toFloor) {
  Leave();
  auto hasIt = [&](const StagePlan& stage) {
    return stage.Layout() &&
           std::ranges::any_of(stage.Layout()->Blocks, [&](const PlacedBlock& placed) { return room.Is(placed); });
  };
  const auto settings =
      std::ranges::find(Facade::Dungeons, "Dungeon-" + dungeon, [](auto& one) { return one->AssetName(); });
  if (settings == Facade::Dungeons.end()) throw std::invalid_argument("no dungeon '" + dungeon + "'");
  constexpr int WeeksAhead = 52;
  for (int ahead = 0; ahead < WeeksAhead; ++ahead) {
    if (ahead > 0) DungeonPlans::SetDebugDate(true, DungeonPlans::CurrentDate().AddDays(7));
    const auto week = co_await DungeonServices::Plans->GetDayPlanAsync(*settings, DungeonPlans::CurrentDate());
    for (const bool isLast : {false, true})
      for (const FloorPlan& floor : week->Floors)
        for (const StagePlan& stage : floor.Stages) {
          const bool isWanted = stage.Key.Floor >= fromFloor && stage.Key.Floor <= toFloor && hasIt(stage);
          if (!isWanted || (&stage == &floor.Stages.back()) != isLast) continue;
          co_await Facade::DungeonMode->Enter(DungeonServices::Plans->SettingsOf(*settings, stage.Key));
          co_return;
        }
  }
  throw std::invalid_argument("no stage of a year has such a room");
}

Task<> EnterTrial(std::string challenge, std::string dungeon, int fromFloor, int toFloor) {
  return EnterStageWith({.Challenge = challenge}, dungeon, fromFloor, toFloor);
}

Task<> EnterStageOf(std::string room, std::string dungeon, int fromFloor, int toFloor) {
  return EnterStageWith({.Name = room}, dungeon, fromFloor, toFloor);
}

// The doorway of a room in which a key or a shard still lies.
Vec3 RoomWithPickup() {
  auto lies = [](const Guid& block, auto planned, auto isTaken) {
    return std::ranges::any_of(planned, [&](const KeySpot& spot) { return spot.BlockGuid == block && !isTaken(spot); });
  };
  for (const auto& block : DungeonBlock::Instances())
    if (lies(block->Guid, DungeonKeys::Planned(), &DungeonKeys::IsTaken) ||
        lies(block->Guid, DungeonFragments::Planned(), &DungeonFragments::IsTaken))
      return block->Connectors().front()->Tf().Position();
  throw std::invalid_argument("nothing lies about any more");
}

void LayPickup(std::string pickup, std::string spot) {
  const Vec3 beforeHero = RemoteHero::RequireHero().Tf().ToWorld({0, 0, 1});
  Clone(*Assets::Load<Template>(pickup).Result()->Get<DungeonKeyPickup>(), Place::At(beforeHero))
      .Bind({.SpotKey = spot});
}
}  // namespace

DEBUG_COMMAND(&Try,
              {.Name = "dungeon.try",
               .Description = "Place a template as a <piece> of a dungeon's <block>, on a floor high over the hero",
               .Options = {{"piece"}, {"floor", "1"}, {"block", "1"}, {"solved", "false"}}});
DEBUG_COMMAND(&EnterTrial, {.Name = "dungeon.enter-trial",
                            .Description = "Enter the first stage that ends with a <challenge>, such as Plates",
                            .Options = {{"challenge"}, {"dungeon", "Crypt"}, {"fromFloor", "1"}, {"toFloor", "8"}}});
DEBUG_COMMAND(&EnterStageOf, {.Name = "dungeon.enter-stage-of",
                              .Description = "Enter the first stage that has a <room>, such as Crypt-Secret",
                              .Options = {{"room"}, {"dungeon", "Crypt"}, {"fromFloor", "1"}, {"toFloor", "8"}}});
DEBUG_COMMAND(&Leave, {.Name = "dungeon.leave-yard", .Description = "Forget what `dungeon.try` has placed"});
DEBUG_COMMAND(&RoomWithPickup, {.Name = "dungeon.key-room",
                                .Description = "Where a room is in which a key or a shard of a seal still lies"});
DEBUG_COMMAND(&LayPickup, {.Name = "dungeon.lay",
                           .Description = "Lay a dungeon's <pickup> before the hero, as that of <spot> 1, 2 or 3",
                           .Options = {{"pickup"}, {"spot", "1"}}});
