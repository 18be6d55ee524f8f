/*
 * Puts a horn blower in the room and, once the player has entered, brings further enemies out of
 * the tunnels at fixed intervals. Initialize sets this up only if the block's enemy group is the
 * configured family and the block isn't silenced. silencedBlocks ties the parts together: the
 * blower's death adds the block, and CallLoop checks it before each call and ends.
 */
#include "game/dungeons/cave/hewn_cave_horn_alarm.hpp"

#include <set>
#include <stdexcept>

#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(HewnCaveHornAlarm);

// Kept by block and outside the component, so an alarm that is initialized again in the same block
// stays silent.
static PerRunStore<std::set<Guid>> silencedBlocks;

int HewnCaveHornAlarm::CallSize(int alive, int perCall, int maxAlive) {
  // std::clamp is undefined if its upper bound lies below the lower one, so a negative perCall
  // must not reach it.
  if (perCall < 0) throw std::invalid_argument("a call can't bring fewer than none");
  // With 2 per call and 4 allowed, 3 alive give 1 more, and 5 alive give 0 rather than -1.
  return std::clamp(maxAlive - alive, 0, perCall);
}

void HewnCaveHornAlarm::Initialize(const PlacedDungeonBlock& placed) {
  _block = placed.Block;
  _key = _guid.ToDigits();
  if (!_block || !_family || _block->EnemyGroup() != _family || IsSilenced()) return;
  SpawnHornBlower();
  if (_start) _waiting = _start->Activator.Activated.Subscribe(this, &HewnCaveHornAlarm::OnPlayerEntered);
}

// A missing block counts as silenced, so the guid is never read from it.
bool HewnCaveHornAlarm::IsSilenced() const { return !_block || silencedBlocks->contains(_block->Guid); }

void HewnCaveHornAlarm::OnPlayerEntered() {
  // The exchange returns the old value, so only the first entry starts a loop. The flag is never
  // reset.
  if (!std::exchange(_calling, true)) CallLoop().Detach();
}

Task<> HewnCaveHornAlarm::CallLoop() {
  while (!IsSilenced()) {
    if (_horn) SoundManager::PlaySfx(_horn->Position(), _callSfx);
    // The dead must go before the count below, which takes the size of the list for the number of
    // the living.
    std::erase_if(_tunnel, [](const auto& health) { return !health || !health->IsAlive(); });
    for (int n = CallSize(int(_tunnel.size()), _perCall, _maxAlive); n > 0; --n) SpawnTunnelSatyr(_waves++);
    co_await Wait::Seconds(_callSeconds, this);
  }
}

void HewnCaveHornAlarm::SpawnHornBlower() {
  const auto spawner = Ready(_hornBlower, _hornPoint, "horn", BlockSpawn::Death::Remembered);
  if (!spawner) return;
  spawner->Overrides.Set({.Name = std::string(QuestMark)});
  // The guid is copied into the handlers, so the death silences the block that this blower was
  // made for.
  spawner->Spawned.Add(this, [this, block = _block->Guid](SceneObject& instance) {
    const auto blower = instance.Find<CharacterBase>();
    if (!blower || !blower->Health()) return;
    _horn = &instance.Tf();
    blower->Health()->Death.Add(this, [block](const DamageTakenEventArgs&) { silencedBlocks->insert(block); });
  });
  spawner->SpawnAsync();
}

void HewnCaveHornAlarm::SpawnTunnelSatyr(int index) {
  if (_tunnelPoints.empty()) return;
  const std::string id = fmt::format("tunnel:{}", index);
  const double unit = DungeonRolls::Unit(_block->Guid, fmt::format("{}:{}", _key, id), "enemy-pick");
  // The index keeps rising from call to call, so the tunnels take turns: with 3 points, index 4
  // uses point 1. The check for an empty list above also prevents a division by zero here.
  const auto& mouth = _tunnelPoints[size_t(index) % _tunnelPoints.size()];
  const auto spawner = Ready(_family->PickEnemy(EnemySlotType::Melee, unit), mouth, id, BlockSpawn::Death::Forgotten);
  if (!spawner) return;
  spawner->Spawned.Add(this, [this](SceneObject& instance) {
    if (const auto satyr = instance.Find<CharacterBase>(); satyr && satyr->Health()) _tunnel.push_back(satyr->Health());
  });
  spawner->SpawnAsync();
}

Ref<AsyncObjectSpawner> HewnCaveHornAlarm::Ready(const Ptr<DungeonEnemySetting>& enemy, const Ref<Transform>& point,
                                                 const std::string& id, BlockSpawn::Death death) {
  return BlockSpawn::Ready(Tf(), _block,
                           {.Name = fmt::format("[horn alarm {}]", id),
                            .Key = fmt::format("{}:{}", _key, id),
                            .Enemy = enemy,
                            .Place = BlockSpawn::At(point),
                            .GroundReach = BlockSpawn::BesidePoint},
                           death);
}

void HewnCaveHornAlarm::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("start", _start);
  f("family", _family);
  f("hornBlower", _hornBlower);
  f("hornPoint", _hornPoint);
  f("tunnelPoints", _tunnelPoints);
  f("callSeconds", _callSeconds);
  f("perCall", _perCall);
  f("maxAlive", _maxAlive);
  f("callSfx", _callSfx);
}
