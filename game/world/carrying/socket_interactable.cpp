/*
 * Trades the thing that the hero carries for a lasting change of the place. Use tests the thing
 * with Takes, has it put down, sets the flag, switches the look through Activate and then destroys
 * the thing. _isActivated follows the look, while the flag holds the saved result; OnCreated
 * passes the flag to Show, so a restored look comes without the sound.
 */
#include "game/world/carrying/socket_interactable.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/player/player.hpp"
#include "game/world/object_spawner.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(SocketItemData);
REGISTER_TYPE(SocketItem);
REGISTER_TYPE(SocketInteractable);

void SocketInteractable::Show(bool isActivated) {
  _isActivated = isActivated;
  if (_activeFx) _activeFx->SetActive(isActivated);
  for (auto object : _whenActive)
    if (object) object->SetActive(isActivated);
  for (auto object : _whenInactive)
    if (object) object->SetActive(!isActivated);
}

void SocketInteractable::Activate() {
  if (_isActivated) return;
  Show(true);
  SoundManager::PlaySfx(Tf().Position(), _activateSfx);
  Flag() = true;
}

void SocketInteractable::Deactivate() {
  if (!_isActivated) return;
  Show(false);
  Flag() = false;
}

// A thing without a SocketItem is refused. Kinds are compared by the GUID of their data.
bool SocketInteractable::Takes(const CarryOverheadIntractable& carried) const {
  const auto item = carried.Find<SocketItem>();
  return item && item->SocketItemId().Guid() == _socketItem->Guid();
}

Task<> SocketInteractable::Use(Ref<Player> hero) {
  const auto carried = CarryOverheadIntractable::CarriedBy(*hero);
  if (!carried || !Takes(*carried)) {
    RefuseWithoutItem({"Master", "Required Item"});
    co_return;
  }
  if (!co_await carried->Release(hero)) co_return;
  if (auto spawner = carried->Find<ObjectSpawner>()) spawner->Flag() = true;
  // Set here too, because Activate returns early if the look is already on, as after other code
  // has cleared only the flag.
  Flag() = true;
  Activate();
  PlacedAndActivated.RaiseGuarded(*carried->Find<SocketItem>());
  carried->Object().Destroy();
}

void SocketInteractable::Describe(Fields& f) {
  DescribeFlag(f);
  f("socketItem", _socketItem, Fill::Required);
  f("activateSfx", _activateSfx);
  f("activeFx", _activeFx);
  f("whenActive", _whenActive);
  f("whenInactive", _whenInactive);
}
