#include "game/world/traversal/place_ladder_interactable.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/object_spawner.hpp"
#include "game/world/refusal.hpp"
#include "game/world/saved_state.hpp"
#include "game/world/traversal/ladder.hpp"

REGISTER_TYPE(PlaceLadderInteractable);
REGISTER_TYPE(CarryableLadder);

ObservableProperty<Guid>& PlaceLadderInteractable::CurrentLadderGuid() const {
  return Facade::Storage->CurrentCharacterStorage().Progress.PlaceLaddersCache[Guid()].CurrentPlacedLadder;
}

// The ladder becomes a root: below this spot, any solid part of it would count as the spot when the hero looks for
// things to use.
void PlaceLadderInteractable::OnFirstFrame() {
  _ladder->Object().SetActive(Flag());
  _ladder->Tf().SetParent(nullptr);
}

bool PlaceLadderInteractable::Takes(const CarryOverheadIntractable& carried) const {
  return !Flag() && carried.Find<CarryableLadder>();
}

bool PlaceLadderInteractable::CanInteract() const {
  return Mechanism::CanInteract() && Facade::Player && !Facade::Player->Mover().Climber().Ladder();
}

LocString PlaceLadderInteractable::Name() const { return CarryOverheadIntractable::NameFor(!Flag()); }
Task<Ptr<Sprite>> PlaceLadderInteractable::IconProvider() { return GripIcon(!Flag()); }

Task<> PlaceLadderInteractable::PutDown(Ref<Player> hero) {
  const auto carried = CarryOverheadIntractable::CarriedBy(*hero);
  if (!carried || !Takes(*carried)) {
    RefuseWithoutItem({"Master", "Required Ladder"});
    co_return;
  }
  if (!co_await carried->Release(hero)) co_return;
  if (auto spawner = carried->Find<ObjectSpawner>()) {
    spawner->Flag() = true;
    CurrentLadderGuid() = spawner->Guid();
  }
  Flag() = true;
  _ladder->Object().SetActive(true);
  carried->Object().Destroy();
}

// The save changes all at once, when the hero has the ladder in his hands. Otherwise a player who quits in between
// could find it both here and at its original place.
Task<> PlaceLadderInteractable::PickUp(Ref<Player> hero) {
  const auto model = co_await AssetRef<Template>("Carryable-Ladder").LoadSafe(&Object());
  const ::Guid identity = CurrentLadderGuid();
  const Place place = Place::At(_ladder->Tf().Position(), Quat::Euler(0, 90, 0) * _ladder->Tf().Rotation(), &Tf());
  const Ref<CarryOverheadIntractable> carried = &Clone(*model->Get<CarryOverheadIntractable>(), place);
  carried->Tf().SetParent(nullptr);  // a root, but still in this scene
  const auto look = carried->FindBelow<MeshRenderer>();
  const auto spawner = carried->Find<ObjectSpawner>();
  look->SetEnabled(false);
  spawner->SetEnabled(false);  // it would remove the copy, since in the save the ladder still stands here
  spawner->SetGuid(identity);
  spawner->SetPersistent(true);
  carried->SetCanInteract(false);
  carried->Body().SetKinematic(true);  // hidden in the standing ladder, it mustn't be pushed out of the wall

  if (!co_await carried->Grab(hero) || !Alive()) {
    if (carried) carried->Object().Destroy();
    co_return;
  }
  SavedStateOf(identity).State = false;
  CurrentLadderGuid().RestoreToDefaultValue();
  Flag() = false;
  _ladder->Object().SetActive(false);
  look->SetEnabled(true);
  spawner->SetEnabled(true);
  carried->SetCanInteract(true);
}

void PlaceLadderInteractable::Describe(Fields& f) {
  DescribeGuid(f);
  f("ladder", _ladder, Fill::Required);
}
