#include "game/quests/fields/straw_field_quest_cart.hpp"

#include "engine/core/task_groups.hpp"
#include "engine/data/types.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/player/player.hpp"
#include "game/quests/fields/until_beaten.hpp"
#include "game/quests/scripts/quest_scripts.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/world/saved_state.hpp"

REGISTER_TYPE(StrawFieldQuestCart);

namespace {
constexpr int WheelsNeeded = 2, SheavesNeeded = 12;

TheSavedHarvest& Harvest() { return HeroQuests().TheSavedHarvest; }

void TellProgress(Name text, const SubQuestProgress& step, int needed) {
  Facade::Popup->ShowWarning(LocString("Master", text, step.Progress.Value(), needed));
}
void TellWheels() { TellProgress("Retrieve the two missing wheels", Harvest().MissingWheels, WheelsNeeded); }
void TellSheaves() {
  TellProgress("Collect the wheat sheaves and load them onto the cart", Harvest().GoldenSheaves, SheavesNeeded);
}

template <class T> void ShowAll(const std::vector<Ref<T>>& components, bool isShown) {
  for (const auto component : components)
    if (component) component->Object().SetActive(isShown);
}
}  // namespace

// Steps that end when the hero reaches the field and the cart. The triggers needn't check the steps themselves: marking
// one again does nothing.
struct StrawFieldQuest_FieldOfDanger : QuestTrigger {
  bool IsDue(const Quests& quests) const override { return quests.TheSavedHarvest.IsActive(); }
  void Advance(Quests& quests) override {
    MarkCompleted(quests.TheSavedHarvest.FieldOfDanger);
    MarkActive(quests.TheSavedHarvest.ABrokenCart);
  }
};
REGISTER_TYPE(StrawFieldQuest_FieldOfDanger);

struct StrawFieldQuest_ABrokenCart : QuestTrigger {
  bool IsDue(const Quests& quests) const override { return quests.TheSavedHarvest.IsActive(); }
  void Advance(Quests& quests) override {
    MarkCompleted(quests.TheSavedHarvest.ABrokenCart);
    MarkActive(quests.TheSavedHarvest.MissingWheels);
  }
};
REGISTER_TYPE(StrawFieldQuest_ABrokenCart);

void StrawFieldQuestCart::OnCreated() {
  ShowAll(_allies, false);
  ShowAll(_enemies, false);
}

void StrawFieldQuestCart::OnFirstFrame() {
  UpdateStates();
  const bool isOnItsWay =
      Harvest().PathToSafety.IsCompletedSuccessfully() && Harvest().GoldenSheaves.IsCompletedSuccessfully();
  if (isOnItsWay) MarkActive(Harvest().DefendTheHarvest);
  _nearCart->Activator.StateChanged.Add(this, &StrawFieldQuestCart::PlayerNearCart);
  PlayerNearCart(_nearCart->Activator.IsActive());
}

bool StrawFieldQuestCart::CanInteract() const { return Mechanism::CanInteract() && Harvest().IsActive(); }

bool StrawFieldQuestCart::Takes(const CarryOverheadIntractable& carried) const {
  if (Harvest().MissingWheels.IsActive()) return bool(carried.Find<CarryableWheel>());
  return Harvest().GoldenSheaves.IsActive() && carried.Find<CarryableStrawBundle>();
}

Task<> StrawFieldQuestCart::Use(Ref<Player> hero) {
  if (Harvest().MissingWheels.IsActive())
    co_await MountWheel(hero);
  else if (Harvest().GoldenSheaves.IsActive())
    co_await LoadSheaf(hero);
  else if (Harvest().PathToSafety.IsActive())
    Facade::Popup->ShowWarning({"Master", "Open the northern gates of the village"});
  else if (Harvest().DefendTheHarvest.IsActive())
    Facade::Popup->ShowWarning({"Master", "Protect the harvest"});
}

Task<> StrawFieldQuestCart::MountWheel(Ref<Player> hero) {
  if (!Brings<CarryableWheel>(*hero)) {
    TellWheels();
    co_return;
  }
  if (!co_await Take(hero)) co_return;
  Harvest().MissingWheels.Progress += 1;
  UpdateStates();
  TellWheels();
  if (Harvest().MissingWheels.Progress < WheelsNeeded) co_return;
  MarkCompleted(Harvest().MissingWheels);
  MarkActive(Harvest().GoldenSheaves);
}

Task<> StrawFieldQuestCart::LoadSheaf(Ref<Player> hero) {
  if (!Brings<CarryableStrawBundle>(*hero)) {
    TellSheaves();
    co_return;
  }
  if (!co_await Take(hero)) co_return;
  Harvest().GoldenSheaves.Progress += 1;
  UpdateStates();
  TellSheaves();
  if (Harvest().GoldenSheaves.Progress >= SheavesNeeded) FinishLoading();
}

void StrawFieldQuestCart::FinishLoading() {
  MarkCompleted(Harvest().GoldenSheaves);
  if (!SavedStateOf(_northGatesState).State) {
    MarkActive(Harvest().PathToSafety);
    return;
  }
  MarkActive(Harvest().DefendTheHarvest);
  TryBeginSpawn().Detach();
}

void StrawFieldQuestCart::UpdateStates() const {
  for (int i = 0; i < int(_cartStates.size()); ++i) _cartStates[i]->SetActive(i == Harvest().MissingWheels.Progress);
  for (int i = 0; i < int(_strawStates.size()); ++i) _strawStates[i]->SetActive(i < Harvest().GoldenSheaves.Progress);
}

void StrawFieldQuestCart::PlayerNearCart(bool isOn) {
  if (isOn && Harvest().DefendTheHarvest.IsActive()) TryBeginSpawn().Detach();
}

Task<> StrawFieldQuestCart::TryBeginSpawn() {
  if (std::exchange(_spawnerEnabled, true)) co_return;
  auto waiting = _enemies;
  for (int wave = 1; wave <= _spawnWaves && !waiting.empty(); ++wave) {
    co_await Wait::Until(this, [this] { return _nearCart->Activator.IsActive(); });
    co_await Fight(NextWave(waiting));
  }
  MarkCompleted(Harvest().DefendTheHarvest);
  MarkActive(Harvest().ReportToEleni);
  ShowAll(_allies, true);
}

std::vector<Ref<AsyncObjectSpawner>> StrawFieldQuestCart::NextWave(
    std::vector<Ref<AsyncObjectSpawner>>& waiting) const {
  std::vector<Ref<AsyncObjectSpawner>> wave;
  while (int(wave.size()) < _enemiesInWave && !waiting.empty()) {
    std::swap(waiting[size_t(Random::Int(0, int(waiting.size())))], waiting.back());
    wave.push_back(waiting.back());
    waiting.pop_back();
  }
  return wave;
}

Task<> StrawFieldQuestCart::Fight(std::vector<Ref<AsyncObjectSpawner>> wave) {
  std::vector<Task<>> fights;
  for (const auto spawner : wave) {
    spawner->Overrides.Set({.Name = "initial-place", .Object = &Object()});
    spawner->Spawned.Add(this, [](SceneObject& attacker) {
      const auto senses = attacker.Find<TargetFinder>();
      if (senses && Facade::Player) senses->SetTarget(&Facade::Player->Object());
    });
    fights.push_back(UntilBeaten(spawner));
  }
  co_await WhenAll(std::move(fights));
}

void StrawFieldQuestCart::Describe(Fields& f) {
  f("cartStates", _cartStates);
  f("strawStates", _strawStates);
  f("northGatesState", _northGatesState);
  f("nearCart", _nearCart, Fill::Required);
  f("allies", _allies);
  f("enemies", _enemies);
  f("enemiesInWave", _enemiesInWave);
  f("spawnWaves", _spawnWaves);
}
