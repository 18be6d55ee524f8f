// Commands that print what a run has counted, and try out the modifiers of a floor.
#include "engine/core/enum_names.hpp"
#include "engine/core/start_up.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/modifiers/dungeon_run_modifiers.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/enemies/dungeon_enemy_guard.hpp"

namespace {
// Turns the events of a dungeon run into short lines of text and keeps them until a command takes
// them. One log is created and subscribed to the event bus after the first scene, and the same
// object is read by the command, so events from before that moment are missing. The remaining
// commands here don't touch the log: they ask the floor's modifiers and the enemy guard directly.
class RunEventLog : public IDungeonRunEventSink {
 public:
  // Oldest first. Add fills it up to its limit, and TakeRunEvents empties it.
  std::vector<std::string> Lines;

  void OnRunStarted(const RunStarted& e) override { Add("started with {} health", e.PlayerMaxHp); }
  void OnBlockEntered(const BlockEntered&) override { Add("entered a room"); }
  void OnClearReached(const ClearReached&) override { Add("reached the exit"); }
  void OnRunEnded(const RunEnded& e) override { Add("ended: {}", EnumName(e.Reason)); }
  void OnEnemyKilled(const EnemyKilled& e) override {
    Add("killed by {}, {}, from {}", EnumName(e.Killer), EnumName(e.Element), EnumName(e.Origin));
  }
  // The two flags add to the text independently: a loss of 12 that was both a tick and blocked
  // starts with "lost 12 to" and ends in ", tick, blocked".
  void OnPlayerDamaged(const PlayerDamaged& e) override {
    Add("lost {} to {}{}{}", e.HpLost, EnumName(e.Source), e.IsDot ? ", tick" : "", e.WasBlocked ? ", blocked" : "");
  }
  void OnPotionUsed(const PotionUsed&) override { Add("drank"); }
  void OnPlayerBlocked(const PlayerBlocked&) override { Add("blocked"); }
  void OnTrapTriggered(const TrapTriggered& e) override {
    Add("{} triggered{}", EnumName(e.Kind), e.ByPlayer ? " by the hero" : "");
  }
  void OnChestOpened(const ChestOpened& e) override { Add("opened a chest: {}", EnumName(e.Kind)); }
  void OnPickupCollected(const PickupCollected& e) override { Add("took {}", e.Kind); }
  void OnSlotResolved(const SlotResolved& e) override { Add("slot resolved: {}", EnumName(e.Reason)); }
  void OnDestructibleBroken(const DestructibleBroken& e) override { Add("broke {}", EnumName(e.Kind)); }
  void OnShrineActivated(const ShrineActivated&) override { Add("lit a shrine"); }
  void OnInscriptionRead(const InscriptionRead& e) override { Add("read line {}", e.LoreLine); }

 private:
  // Keeps the first 200 lines and drops later ones until the log is taken, so a long run can't
  // make it grow without bound. The type of `text` lets fmt check each format against its values
  // at compile time.
  template <class... T> void Add(fmt::format_string<T...> text, T&&... values) {
    constexpr size_t Most = 200;
    if (Lines.size() < Most) Lines.push_back(fmt::format(text, std::forward<T>(values)...));
  }
};
std::shared_ptr<RunEventLog> runEventLog;

// The log is held both here and by whatever the bus keeps of it, so it must stay the same object:
// a new one would have to be subscribed again.
START_UP(AfterFirstScene, [] {
  runEventLog = std::make_shared<RunEventLog>();
  DungeonRunEvents::Bus().Subscribe(runEventLog);
});

// Swaps in an empty list and returns the old one, so each line is told once and there is room for
// 200 more.
std::vector<std::string> TakeRunEvents() { return std::exchange(runEventLog->Lines, {}); }

std::string ActiveModifiers() { return DungeonRunModifiers::Describe(DungeonRunModifiers::Instance->Active()); }
// Answers with the modifiers that are active after the attempt, so the caller sees what is really
// in force.
std::string TryModifier(std::string id) {
  DungeonRunModifiers::Instance->Try(id);
  return ActiveModifiers();
}
// Reads the count without resetting it, unlike the events: two calls in a row can give the same
// number.
int CountRemovedEnemies() { return DungeonEnemyGuard::Removed; }
}  // namespace

DEBUG_COMMAND(&TakeRunEvents,
              {.Name = "dungeon.events", .Description = "Print what the run has counted since this was last asked"});
DEBUG_COMMAND(&ActiveModifiers, {.Name = "dungeon.modifiers", .Description = "Print the modifiers of the floor"});
DEBUG_COMMAND(&TryModifier, {.Name = "dungeon.modify",
                             .Description = "Play one modifier by its <id>, such as 'vigour', in place of the floor's",
                             .Options = {{"id"}}});
DEBUG_COMMAND(&CountRemovedEnemies,
              {.Name = "dungeon.lost-enemies", .Description = "Print how many enemies fell out of the stages"});
