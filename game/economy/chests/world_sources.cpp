/*
 * Sources of items and coins that pay out once. A true saved state under the source's GUID means
 * that it is spent, and each source reads it when it is created or in its first frame. They differ
 * in when they set it: the item source when the hero takes the item, the coin sources as soon as
 * they start the drop.
 */
#include "game/economy/chests/world_sources.hpp"

#include "engine/scene/scene.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/drops/drop_coins.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/props/replace_with.hpp"
#include "game/world/saved_state.hpp"

REGISTER_TYPE(DropItem);
REGISTER_TYPE(DropCurrency);
REGISTER_TYPE(KilledCurrencyRewards);

void DropItem::OnCreated() { _canInteract = !SavedStateOf(_guid).State; }

Task<> DropItem::Use() {
  // Comes before the wait, so the source can't be used again while the item is being made.
  _canInteract = false;
  const auto pickUp =
      co_await _item->DropItem(Tf().Position() + Vec3::Up, Object().InScene(), _durability, _applyModifiers);
  // An item that the hero leaves on the ground is unloaded with this object, which throws it out again next time.
  pickUp->Object().MoveTo(*Object().InScene());
  pickUp->Interacted.Add(this, [this] { SavedStateOf(_guid).State = true; });
}

void DropItem::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("item", _item, Fill::Required);
  f("applyModifiers", _applyModifiers);
  f("durability", _durability);
}

void DropCurrency::OnCreated() { SetAvailable(!SavedStateOf(_guid).State); }

void DropCurrency::Interact(IInteraction&, PlayerInteractor&) {
  SetAvailable(false);
  DropCoins::Drop(_currency.Amount, Tf().Position(), _currency.Currency).Detach();
  SavedStateOf(_guid).State = true;
}

void DropCurrency::SetAvailable(bool available) {
  _canInteract = available;
  // The object to hide is optional; without one only the interaction is switched off.
  if (_hide) _hide->SetActive(available);
}

void DropCurrency::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("currency", _currency);
  f("hide", _hide);
}

// If the kill is already saved, the dummy takes its place at once, with no coins and no listener
// for a death.
void KilledCurrencyRewards::OnFirstFrame() {
  if (SavedStateOf(_guid, _persistent).State)
    DestroyAndReplaceWithDummy();
  else
    _health->Death.Add(this, [this](const auto&) { OnKilled(); });
}

// The amount is rolled at death. The replacement comes last, since the drop still reads this
// object's position, and _persistent has to be the same here as in OnFirstFrame's lookup.
void KilledCurrencyRewards::OnKilled() {
  DropCoins::Drop(_amount.GetRandomInt(), Tf().Position() + Vec3::Up, _currency).Detach();
  SavedStateOf(_guid, _persistent).State = true;
  DestroyAndReplaceWithDummy();
}

void KilledCurrencyRewards::DestroyAndReplaceWithDummy() { ReplaceWith(Object(), _killedDummy); }

void KilledCurrencyRewards::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("guid", _guid, Fill::Required);
  f("persistent", _persistent);
  f("currency", _currency);
  f("amount", _amount);
  f("killedDummy", _killedDummy);
}
