// Commands that show a dungeon's room to its author, who needn't look for it in a stage, and that end ambushes.
#include "engine/assets/assets.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/devtools/remote/stage_way.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
// Clones a single room far below the stage and takes the hero there, and can keep ending ambushes
// in the background. The clone borrows the stage that is being played, so a dungeon has to be
// entered first. This reference remembers the last clone, so that the next call can remove it and
// at most one such room stands at a time.
Ref<SceneObject> lookedAt;

Task<std::string> LookAtRoom(std::string name, std::string family) {
  constexpr Vec3 FarFromTheStage{0, 0, -600};
  const Ref<DungeonLevelStageSettings> stage = DungeonHooks::CurrentStage;
  if (!stage) throw std::invalid_argument("enter a dungeon first");
  // The template is loaded and checked before anything is destroyed, so a wrong name leaves the
  // former room standing.
  const auto model = Assets::Load<Template>(name).Result()->Get<DungeonBlock>();
  if (!model) throw std::invalid_argument(name + " is no block");
  // Removed at once and before the next clone is made: looking at the same room twice gives both
  // copies the same Guid, as it is derived from the name.
  if (lookedAt) lookedAt->DestroyNow();

  // Static, so that the group is still held after this coroutine has ended, until the next call
  // replaces it. An empty family gives the block no group.
  static Ptr<DungeonEnemyGroupSettings> inhabitants;
  inhabitants = family.empty() ? nullptr : Assets::Load<DungeonEnemyGroupSettings>(family).Result();
  // The Guid, stage and group are set in the callback, on the copy itself, before Clone returns
  // it.
  Ref<DungeonBlock> block = &Clone(*model, Place::At(FarFromTheStage), [&](DungeonBlock& copy) {
    copy.Guid = Guid::FromText(name);
    copy.DungeonLevelStage = stage;
    copy.SetEnemyGroup(inhabitants);
  });
  lookedAt = &block->Object();
  block->WakeUpScene();
  // The block is woken first and the hero is moved last, so that he arrives after the loading is
  // done.
  co_await DungeonBlock::WaitForLoading();
  Facade::Player->Mover().Warp(StageWay::DoorstepOf(*block));
  co_return name;
}

// Has no end of its own: it ends ambushes four times a second, so one that starts between two
// beats lasts about a quarter of a second. Each wait is tied to the bridge that is passed in.
Task<> KeepTurningStatues(Ref<RemoteCommands> bridge) {
  constexpr double Beat = 0.25;
  for (;;) {
    StageWay::EndAmbushes();
    co_await Wait::Seconds(Beat, bridge);
  }
}

// The first call sets the flag and starts the loop; later calls find it set and do nothing, so two
// loops never run side by side. The task is detached because the command returns at once and
// nobody awaits it.
void KeepWaysOpen() {
  static bool isKept = false;
  if (!std::exchange(isKept, true)) KeepTurningStatues(RemoteCommands::Instance).Detach();
}
}  // namespace

DEBUG_COMMAND(&KeepWaysOpen,
              {.Name = "dungeon.keep-ways-open", .Description = "From now on end every ambush that shuts the hero in"});
DEBUG_COMMAND(&LookAtRoom, {.Name = "dungeon.look-at",
                            .Description = "In a dungeon: go to a <room> such as 'Crypt-Nave', alone and with all that "
                                           "it holds, and the <family> that lives there",
                            .Options = {{"room"}, {"family", ""}}});
