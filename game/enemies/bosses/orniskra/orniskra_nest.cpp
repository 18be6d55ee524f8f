/*
 * Takes the bell from the hero, lays it in the nest and calls the bird, and restores the scene if
 * that has happened before. Interact starts one task that goes through the choice of the bell, the
 * animation, the handover and, 2 s later, the call. PlaceBell sets the Flag() that OnCreated reads
 * to switch the bell and the spawner on. The two boss areas stay off until OnSpawned gives them
 * the bird.
 */
#include "game/enemies/bosses/orniskra/orniskra_nest.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/bosses/boss_area_trigger.hpp"
#include "game/enemies/bosses/orniskra/orniskra_quests.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/giving/window_give_item_selection.hpp"

REGISTER_TYPE(OrniskraNestIntractable);

void OrniskraNestIntractable::Describe(Fields& f) {
  DescribeGuid(f);
  f("bell", _bell, Fill::Required);
  f("bellObject", _bellObject, Fill::Required);
  f("orniskraAppearPosition", _orniskraAppearPosition, Fill::Required);
  f("orniskraSpawner", _orniskraSpawner, Fill::Required);
  f("bossTrigger", _bossTrigger, Fill::Required);
  f("bossTriggerMoving", _bossTriggerMoving, Fill::Required);
  f("canInteract", _canInteract);
}

void OrniskraNestIntractable::OnCreated() {
  const bool isPlaced = Flag();
  _bossTrigger->Object().SetActive(false);
  _bossTriggerMoving->Object().SetActive(false);
  // If the bell already lies there, the spawner is switched on without going through CallBird and
  // its overrides.
  _orniskraSpawner->Object().SetActive(isPlaced);
  _orniskraSpawner->Spawned.Add(this, &OrniskraNestIntractable::OnSpawned);
  _bellObject->SetActive(isPlaced);
  // A player who left the game right after the kill has missed the steps of quests that follow it.
  if (isPlaced && _orniskraSpawner->IsSpawnConsumed()) OrniskraQuests::Complete(Facade::QuestsManager->Quests());
}

void OrniskraNestIntractable::OnSpawned(SceneObject& bird) {
  _bossTrigger->Boss = _bossTriggerMoving->Boss = bird.Find<AI>();
  _bossTrigger->Object().SetActive(true);
  _bossTriggerMoving->Object().SetActive(true);
  // This area travels with the bird, while the other stays where it is. The parent comes first,
  // because the local position is measured from it.
  _bossTriggerMoving->Tf().SetParent(&bird.Tf());
  _bossTriggerMoving->Tf().SetLocalPosition(Vec3::Zero);
}

void OrniskraNestIntractable::Interact(IInteraction&, PlayerInteractor& interactor) { OfferBell(&interactor).Detach(); }

Task<> OrniskraNestIntractable::BeOfferedAgain() {
  co_await Wait::Seconds(1, this);
  _canInteract = true;
}

Task<> OrniskraNestIntractable::OfferBell(Ref<PlayerInteractor> interactor) {
  constexpr float ArrivalSeconds = 2;
  // Switched off before the first wait, so that the nest isn't offered again while the window is
  // open.
  _canInteract = false;
  // Runs at each co_return below as well as at the end, so a cancelled choice doesn't leave the
  // nest locked. The nest is offered again a second later.
  const Finally rest{[this] { BeOfferedAgain().Detach(); }};
  const Ptr<IInventoryItem> bell = co_await ChooseBell();
  if (!bell) co_return;
  co_await PlaceAnimation(interactor);
  if (!Alive() || Dying()) co_return;  // the player has left the game: the bell stays with the hero
  PlaceBell(*bell);
  co_await Wait::Seconds(ArrivalSeconds, this);
  CallBird();
}

Task<Ptr<IInventoryItem>> OrniskraNestIntractable::ChooseBell() {
  using Window = Window_GiveItemSelection;
  const Ref<Window> window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_GiveItemSelection>);
  auto isBell = [this](IInventoryItem& item) {
    const auto data = item.Data<ItemData>();
    // An item without ItemData is turned away, and the others are compared by Guid, not by object.
    return data && data->Guid() == _bell->Guid();
  };
  window->Initialize({{.Filter = {this, isBell}}}, "give-bell");
  window->Open();
  const Window::ResultsArgs answer = co_await window->WaitForResult();
  // Null stands for each answer but Success; OfferBell then ends with the bag and the quest
  // untouched.
  co_return answer.Result == Window::Results::Success ? answer.Selection.at(0) : nullptr;
}

// The animation is only for show. Without a hero, or if it can't start, the task ends early and
// OfferBell goes on to lay the bell.
Task<> OrniskraNestIntractable::PlaceAnimation(Ref<PlayerInteractor> interactor) {
  const Ref<Player> hero = interactor ? interactor->FindAbove<Player>() : nullptr;
  if (!hero) co_return;
  const Ptr<ITransitionResult> putdown = hero->Animator()->PlayLocked("Carry-Putdown");
  if (!putdown->EntranceSuccess()) co_return;
  hero->Mover().RotateToTarget(&Tf());
  // If the wait for "Hit" fails, there is no wait for the exit either.
  if (co_await putdown->WaitForEvent("Hit")) co_await putdown->WaitForExit();
}

// The bell leaves the bag and is laid into the nest in one step: a game that ended in between would have lost it.
void OrniskraNestIntractable::PlaceBell(const IInventoryItem& bell) {
  // Nothing here awaits, so no frame can pass between the removal and the flag.
  InventoryExtensions::RemoveConcreteItems(Facade::Storage->CurrentCharacterStorage().Inventory, bell);
  Flag() = true;
  _bellObject->SetActive(true);
  TheFlyingHorror& quest = Facade::QuestsManager->Quests().TheFlyingHorror;
  Facade::QuestsManager->UpdateQuest(quest.FindTheRitualBell, Quest::States::Completed);
  Facade::QuestsManager->UpdateQuest(quest.PlaceTheBellInTheNest, Quest::States::Completed);
  Facade::QuestsManager->UpdateQuest(quest.BattleTheOraclesFury, Quest::States::Active);
}

// The bird comes flying from afar with the hero as its target, and has the nest as its home.
void OrniskraNestIntractable::CallBird() {
  // Place, rotation, overrides and handler are all set before the spawner is switched on, so that
  // they are ready when the bird is made.
  _orniskraSpawner->Tf().SetPosition(_orniskraAppearPosition->Position());
  _orniskraSpawner->Tf().SetRotation(_orniskraAppearPosition->Rotation());
  _orniskraSpawner->Overrides.Set({.Name = "appear"});
  _orniskraSpawner->Overrides.Set({.Name = "initial-place", .Object = &Object()});
  // This handler comes on top of OnSpawned and is added only on a call, so a bird restored by
  // OnCreated isn't given the hero as its target here.
  _orniskraSpawner->Spawned.Add(this, [](SceneObject& bird) {
    const Ref<TargetFinder> eyes = bird.Find<TargetFinder>();
    if (eyes && Facade::Player) eyes->SetTarget(&Facade::Player->Object());
  });
  _orniskraSpawner->Object().SetActive(true);
}
