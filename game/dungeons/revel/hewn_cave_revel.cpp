/*
 * Runs a fight in which pipers speed up and heal the other enemies until the last piper falls, and
 * then a chieftain has to be killed. Fight() holds the phase, Puzzle() changes it, and the methods
 * here spawn enemies and react to the answers. While the revel lasts, PlayOn beats once a second:
 * it drops dead wave enemies, spawns those that are due and heals the buffed. The death of the
 * last piper stops the music and brings the chieftain, whose death raises Updated.
 */
#include "game/dungeons/revel/hewn_cave_revel.hpp"

#include "engine/data/checker.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/tell_hero.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

REGISTER_TYPE(HewnCaveRevel);

namespace {
// Key of the speed factor that enemies get while the pipes play. Spawners with an override of this name are exempt.
constexpr std::string_view PipesScaler = "revel-pipes";
constexpr std::string_view QuestMark = "quest";
LocString ChieftainText() { return {"Master", "Dungeon Revel Chieftain"}; }
}  // namespace

LocString HewnCaveRevel::TaskText() const {
  if (Fight().Phase() == HewnCaveRevelFight::Stage::Chieftain) return ChieftainText();
  return {"Master", "Dungeon Revel Task", Fight().PipersDown(), Fight().Pipers};
}

void HewnCaveRevel::Arrange() { DungeonHooks::EnemySpawned.Add(this, &HewnCaveRevel::OnEnemySpawned); }

// Builds the room from the phase that the fight is in, so a room that is loaded again gets back
// the pipers or the chieftain that the phase calls for.
void HewnCaveRevel::OnAttached() {
  using enum HewnCaveRevelFight::Stage;
  if (Fight().PipesPlay()) SpawnPipers();
  if (Fight().Phase() == Chieftain) SpawnChieftain();
  if (Fight().Phase() == Revel) PlayOn().Detach();  // the hero had begun it before the room was loaded again
  if (!_start) return;
  _start->Activator.Activated.Add(this, &HewnCaveRevel::OnPlayerEntered);
  // The hero may already stand in the trigger, and then there may be no further activation to wait
  // for.
  if (_start->Activator.IsActive()) OnPlayerEntered();
}

void HewnCaveRevel::OnPlayerEntered() {
  // The loop starts only if Begin agrees, so that entering again during the revel doesn't set a
  // second one beating beside the first.
  if (Puzzle().Begin()) PlayOn().Detach();
}

Task<> HewnCaveRevel::PlayOn() {
  while (Fight().Phase() == HewnCaveRevelFight::Stage::Revel) {
    constexpr float Beat = 1;
    co_await Wait::Seconds(Beat, this);
    // Tick gets the number of wave enemies still alive, so the dead must be dropped first.
    std::erase_if(_waves, [](const auto& pool) { return !pool || !pool->IsAlive(); });
    // The counter goes up with each spawn, so no two wave enemies of this loop share an index,
    // which their names, keys, points and kinds depend on.
    for (int due = Puzzle().Tick(Beat, int(_waves.size())); due > 0; --due) SpawnWave(_waveCount++);
    HealBuffed();
  }
}

void HewnCaveRevel::OnPiperDown() {
  const bool wasLast = Puzzle().PiperDown();
  SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), Tf().Position()).Detach();
  if (!wasLast) {
    ShowTask();
    return;
  }
  // Without the pipes the buffed enemies lose their speed and are no longer healed, though they
  // stay in the fight.
  StopMusic();
  ShowChieftainHint().Detach();
  SpawnChieftain();
}

void HewnCaveRevel::OnChieftainDown() {
  // If the puzzle refuses the death, the hero is told nothing and Updated isn't raised.
  if (!Puzzle().ChieftainDown()) return;
  TellHero("Dungeon Revel Open");
  Updated.RaiseLogged();
}

Task<> HewnCaveRevel::ShowChieftainHint() {
  constexpr double HintSeconds = 6;
  if (!Facade::DialogueOverlay) co_return;
  const auto box = Facade::DialogueOverlay->ShowText({"Master", "Dungeon Revel Title"}, ChieftainText());
  // Closes the box after the 6 seconds, and also if the coroutine ends early. The hero may have
  // closed it himself by then, hence the check.
  Finally close{[&] {
    if (box->IsActive()) box->Cancel();
  }};
  co_await Wait::Seconds(HintSeconds, this);
}

// Sets up a spawner at a point without starting it. The id must be unique within the room, as the
// key is made of RollKey and the id, like "piper:0"; callers must expect null.
HewnCaveRevel::Spawner HewnCaveRevel::Ready(const Ptr<DungeonEnemySetting>& enemy, const Ref<Transform>& point,
                                            std::string_view id, BlockSpawn::Death death) const {
  return BlockSpawn::Ready(Tf(), Placed().Block,
                           {.Name = fmt::format("[revel {}]", id),
                            .Key = fmt::format("{}:{}", RollKey(), id),
                            .Enemy = enemy,
                            .Place = BlockSpawn::At(point),
                            .GroundReach = BlockSpawn::BesidePoint},
                           death);
}

// A reveller's death is remembered, unlike that of a wave enemy. The override named after the
// pipes also keeps OnEnemySpawned from buffing the reveller.
HewnCaveRevel::Spawner HewnCaveRevel::ReadyReveller(const Ptr<DungeonEnemySetting>& enemy, const Ref<Transform>& point,
                                                    std::string_view id) const {
  const Spawner spawner = Ready(enemy, point, id, BlockSpawn::Death::Remembered);
  if (!spawner) return nullptr;
  spawner->Overrides.Set({.Name = std::string(PipesScaler)});
  spawner->Overrides.Set({.Name = std::string(QuestMark)});
  return spawner;
}

void HewnCaveRevel::SpawnPipers() {
  // With 3 pipers and 5 points, the first three points are used. The index becomes part of a
  // piper's key, so reordering the points moves the pipers about.
  const int count = std::min(Fight().Pipers, int(_piperPoints.size()));
  for (int i = 0; i < count; ++i) {
    const Spawner spawner = ReadyReveller(_piper, _piperPoints[size_t(i)], fmt::format("piper:{}", i));
    if (!spawner) continue;
    // Subscribed before SpawnAsync, so the event can't be raised before someone listens.
    spawner->Spawned.Add(this, [this, i](SceneObject& piper) { OnPiperSpawned(i, piper); });
    spawner->SpawnAsync();
  }
}

void HewnCaveRevel::SpawnChieftain() {
  const Spawner spawner = ReadyReveller(_chieftain, _chieftainPoint, "chieftain");
  if (!spawner) return;
  spawner->Spawned.Add(this, [this](SceneObject& chieftain) {
    WhenKilled(chieftain, {this, &HewnCaveRevel::OnChieftainDown});
  });
  spawner->SpawnAsync();
}

// Spawns one enemy. Every third is ranged: 0 and 1 are melee, 2 is ranged. The points are taken in
// turn, so with 4 of them index 5 is a ranged enemy at point 1.
void HewnCaveRevel::SpawnWave(int index) {
  if (!_waveGroup || _wavePoints.empty()) return;
  const std::string id = fmt::format("wave:{}", index);
  const auto slot = index % 3 == 2 ? EnemySlotType::Ranged : EnemySlotType::Melee;
  const double unit = DungeonRolls::Unit(Placed().BlockGuid, fmt::format("{}:{}", RollKey(), id), "enemy-pick");
  const auto& point = _wavePoints[size_t(index) % _wavePoints.size()];
  const Spawner spawner = Ready(_waveGroup->PickEnemy(slot, unit), point, id, BlockSpawn::Death::Forgotten);
  if (!spawner) return;
  // Its health is kept so that PlayOn can count who is alive. It has no override for the pipes, so
  // OnEnemySpawned may buff it like other enemies.
  spawner->Spawned.Add(this, [this](SceneObject& enemy) {
    if (const auto character = enemy.Find<CharacterBase>(); character && character->Health())
      _waves.push_back(character->Health());
  });
  spawner->SpawnAsync();
}

// Calls back on the enemy's death, or at once if it is dead already, since its Death event would
// then come too late. An enemy without health never calls back.
void HewnCaveRevel::WhenKilled(const SceneObject& enemy, Callback<void()> tell) {
  const auto character = enemy.Find<CharacterBase>();
  if (!character || !character->Health()) return;
  if (!character->Health()->IsAlive()) {  // killed before this was called
    tell();
    return;
  }
  character->Health()->Death.Add(this, [tell](const DamageTakenEventArgs&) { tell(); });
}

void HewnCaveRevel::OnEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& enemy) {
  // The event also reports enemies of other scenes, which these pipes mustn't reach, and the
  // revellers themselves, who are exempt.
  if (spawner.Object().InScene() != Object().InScene() || spawner.Overrides.Has(PipesScaler)) return;
  if (!Fight().PipesPlay()) return;
  const auto character = enemy.Find<CharacterBase>();
  if (!character || !character->Animator()) return;
  character->Animator()->SpeedScaler.Set(Name(PipesScaler), HewnCaveRevelFight::BuffAttackSpeed);
  // Remembered so that HealBuffed can reach it and StopMusic can take the speed away again.
  _buffed.push_back(character);
}

// Runs once per beat of PlayOn, so RegenFor is an amount for one second. The dead are dropped
// first, and full pools are skipped.
void HewnCaveRevel::HealBuffed() {
  std::erase_if(_buffed, [](const auto& one) { return !one || !one->Health() || !one->Health()->IsAlive(); });
  for (const auto& one : _buffed) {
    HealthBase& pool = *one->Health();
    if (pool.Value() < pool.MaxValue()) pool.Heal(HewnCaveRevelFight::RegenFor(pool.MaxValue()));
  }
}

// Can be called twice, as it is when the room is destroyed after the last piper fell: the second
// time the list is empty.
void HewnCaveRevel::StopMusic() {
  for (const auto& one : _buffed)
    if (one && one->Animator()) one->Animator()->SpeedScaler.Remove(Name(PipesScaler));
  _buffed.clear();
}

// Buffed enemies may outlive this component, so their speed is reset here. EndPart has to take its
// part out of _music, or the loop wouldn't end.
void HewnCaveRevel::OnDestroyed() {
  StopMusic();
  while (!_music.empty()) EndPart(_music.back());
}

void HewnCaveRevel::Describe(Fields& f) {
  RolledDungeonPuzzle::Describe(f);
  f("start", _start);
  f("piperPoints", _piperPoints);
  f("piper", _piper);
  f("piperNotes", _piperNotes);
  f("syrinx", _syrinx);
  f("pipesParts", _pipesParts);
  f("chieftainPoint", _chieftainPoint);
  f("chieftain", _chieftain);
  f("waveGroup", _waveGroup);
  f("wavePoints", _wavePoints);
}

void HewnCaveRevel::Validate(Checker& check) const {
  constexpr int DeepestFloor = 8;
  // Counts the points against the pipers needed on floor 8, so a room that suits only the upper
  // floors is reported too.
  check.Expect(_piper && int(_piperPoints.size()) >= HewnCaveRevelFight::PipersFor(DeepestFloor),
               "has fewer pipers than must fall, so its gates would never open");
  check.Expect(_chieftain && _chieftainPoint, "has no chieftain, so its gates would never open");
}
