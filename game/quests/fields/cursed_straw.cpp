#include "game/quests/fields/cursed_straw.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/items/drops/drop_initializer.hpp"
#include "game/quests/fields/until_beaten.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/world/object_spawner.hpp"

REGISTER_TYPE(CursedStraw);
REGISTER_TYPE(CutPoisonedStrawQuestCompleter_Stage);
REGISTER_TYPE(CutPoisonedStrawQuestCompleter);

using Stage = CutPoisonedStrawQuestCompleter_Stage;
using Completer = CutPoisonedStrawQuestCompleter;

namespace {
constexpr double SecondsToSettle = 1;  // after a scene has begun

CursedStrawField& Curse() { return HeroQuests().CursedStrawField; }
}  // namespace

// Listed by the adamant sickle: the first one that the hero gets ends the step of forging it.
class ItemDataDropInitializer_Sickle_CursedStrawFieldQuestCompleter : public ItemDataDropInitializerBase {
 public:
  void InitializeDrop(IInventoryItem&) override {
    MarkCompleted(Curse().ForgeTheSickle);
    MarkActive(Curse().UseTheSickleToCutTheCursedStraw);
  }
};
REGISTER_TYPE(ItemDataDropInitializer_Sickle_CursedStrawFieldQuestCompleter);

void CursedStraw::OnCreated() {
  _cut = &_spawner->State();
  _strawBundle->SetActive(IsCut());
  CutFlag().ValueChanged.Add(this, [this](const auto& change) {
    if (_strawBundle) _strawBundle->SetActive(change.NewValue);
  });
}

void CursedStraw::CutWithoutASickle() {
  CutFlag() = true;
  if (_spawner) _spawner->Object().SetActive(false);
}

void CursedStraw::LiftCurse() {
  if (_curseParticles) _curseParticles->Stop();
}

void CursedStraw::Describe(Fields& f) {
  f("spawner", _spawner, Fill::Required);
  f("curseParticles", _curseParticles);
  f("strawBundle", _strawBundle, Fill::Required);
}

void Stage::OnCreated() {
  for (const auto spawner : _enemies) spawner->Object().SetActive(false);
}

void Stage::OnFirstFrame() {
  if (Curse().BurnTheCursedStraw.IsCompletedSuccessfully())
    for (const auto straw : _straws) straw->CutWithoutASickle();
  for (const auto straw : _straws)
    straw->CutFlag().ValueChanged.Add(this,
                                      [this](const auto&) { Scheduler::Schedule(this, &Stage::TrySpawnEnemies); });
  Curse().BurnTheCursedStraw.State.ValueChanged.Add(this, [this](const auto&) { StopCurseOnceBurnt(); });
  StopCurseOnceBurnt();
  LookAround().Detach();
}

void Stage::StopCurseOnceBurnt() {
  if (!Curse().BurnTheCursedStraw.IsCompletedSuccessfully()) return;
  for (const auto straw : _straws)
    if (straw) straw->LiftCurse();
}

Task<> Stage::LookAround() {
  co_await Wait::Seconds(SecondsToSettle, this, Clock::Unscaled);
  Scheduler::Schedule(this, &Stage::TrySpawnEnemies);
  Scheduler::Schedule(this, &Stage::TryCompleteQuest);
}

Task<> Stage::TrySpawnEnemies() {
  constexpr double SecondsToNotice = 2;
  const bool isCut = std::ranges::all_of(_straws, [](auto straw) { return straw->IsCut(); });
  if (!isCut || std::exchange(_allCut, true)) co_return;
  AllCut.Raise();
  for (const auto spawner : _enemies) SpawnEnemyWithRandomDelay(spawner).Detach();
  co_await Wait::Seconds(SecondsToNotice, this);
  EnemiesSpawnStart.Raise();
}

Task<> Stage::SpawnEnemyWithRandomDelay(Ref<AsyncObjectSpawner> spawner) {
  constexpr float MostSeconds = 5;
  co_await Wait::Seconds(Random::Float(0, MostSeconds), this);
  if (spawner) co_await UntilBeaten(spawner);
  ++_beaten;
  Scheduler::Schedule(this, &Stage::TryCompleteQuest);
}

void Stage::TryCompleteQuest() {
  if (_beaten < int(_enemies.size()) || std::exchange(_allEnemiesDefeated, true)) return;
  AllEnemiesDefeated.Raise();
}

void Stage::Describe(Fields& f) {
  f("straws", _straws);
  f("enemies", _enemies);
}

void Completer::OnCreated() {
  for (const auto stage : _stages) {
    stage->AllCut.Add(this, [this] { Scheduler::Schedule(this, &Completer::TryCompleteCutQuest); });
    stage->AllEnemiesDefeated.Add(this, [this] { Scheduler::Schedule(this, &Completer::TryCompleteEnemiesQuest); });
    stage->EnemiesSpawnStart.Add(this, [this] { Scheduler::Schedule(this, &Completer::UpdateEnemiesQuest); });
  }
  LookAround().Detach();
}

Task<> Completer::LookAround() {
  co_await Wait::Seconds(SecondsToSettle, this, Clock::Unscaled);
  Scheduler::Schedule(this, &Completer::TryCompleteCutQuest);
  Scheduler::Schedule(this, &Completer::TryCompleteEnemiesQuest);
}

void Completer::TryCompleteCutQuest() {
  if (!std::ranges::all_of(_stages, [](auto stage) { return stage->IsAllCut(); })) return;
  MarkCompleted(Curse().UseTheSickleToCutTheCursedStraw);
  MarkActive(Curse().FindPlaceToBurnTheStraw);
}

void Completer::TryCompleteEnemiesQuest() {
  if (!std::ranges::all_of(_stages, [](auto stage) { return stage->IsAllEnemiesDefeated(); })) return;
  MarkCompleted(Curse().DefeatAllRaisedCorpses);
}

void Completer::UpdateEnemiesQuest() { MarkActive(Curse().DefeatAllRaisedCorpses); }

void Completer::Describe(Fields& f) { f("stages", _stages); }
