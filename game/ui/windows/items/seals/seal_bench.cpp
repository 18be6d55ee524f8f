/*
 * Holds a seal and a piece of equipment, lets the player pick them from one shared overlay, and
 * spends the seal. SetSeal and SetEquipment store what was picked and redraw the slot, while each
 * choice accepts only items that suit what the other slot holds. Apply checks the pair once more,
 * takes the seal out of the current character's bag, empties the seal slot and raises SealSpent.
 * The change to the piece is left to the listener of that event.
 */
#include "game/ui/windows/items/seals/seal_bench.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/bench/item_choice_overlay.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"

REGISTER_TYPE(SealBench);

namespace {
// With both flags, a cell of a stack shows the control that empties it.
Ptr<UIInventoryItemAdapter> AsSlotContent(const Ptr<IInventoryItem>& item) {
  const auto adapter = Make<UIInventoryItemAdapter>(item);
  // A null item leaves both flags false, which is how an empty slot is presented.
  adapter->MultiSelectionEnabled = item && item->SelectedCount();
  adapter->IsSelected = bool(item);
  return adapter;
}
}  // namespace

void SealBench::Describe(Fields& f) {
  f("sealSlot", _sealSlot, Fill::Required);
  f("equipmentSlot", _equipmentSlot);
  f("selectedSealDescriptionLabel", _selectedSealDescriptionLabel, Fill::Required);
  f("corruptionChanceLabel", _corruptionChanceLabel);
  f("apply", _apply, Fill::Required);
  f("tooltip", _tooltip, Fill::Required);
  f("sealDescription", _description, Fill::Required);
  f("selectionOverlay", _selectionOverlay, Fill::Required);
  f("applySealSfx", _applySealSfx);
}

void SealBench::OnCreated() {
  _apply->Clicked.Add(this, &SealBench::Apply);
  _selectionOverlay->Hidden.Add(this, &SealBench::FocusNextStep);
  SetSeal(nullptr);
  // Presents whatever _item holds already instead of clearing it, so a piece that was set earlier
  // stays.
  SetEquipment(_item);
}

bool SealBench::Back() { return _selectionOverlay->Back(); }

Ref<SealData> SealBench::Seal() const { return _shownSeal ? _shownSeal->Data<SealData>() : nullptr; }

void SealBench::SetSeal(Ptr<IInventoryItem> seal) {
  _shownSeal = StoreItemAsInventoryItem::OneOf(seal);
  // Seal() reads _shownSeal, so this has to follow the assignment above.
  const auto data = Seal();
  _tooltip->SetActive(!data);
  _description->SetActive(bool(data));
  // With an equipment slot the button stays visible even without a seal; Apply then returns early.
  _apply->Object().SetActive(data || _equipmentSlot);
  if (data) {
    _selectedSealDescriptionLabel->Subscribe(data->UsageTooltip());
    if (_corruptionChanceLabel) ShowCorruptionChance(*data);
  }
  _sealSlot->Present(AsSlotContent(_shownSeal), {this, [this](const auto&) { ChooseSeal(); }},
                     {this, [this](const auto&) { SetSeal(nullptr); }});
}

void SealBench::SetEquipment(Ptr<IInventoryItem> equipment) {
  _item = std::move(equipment);
  if (_equipmentSlot) _equipmentSlot->Present(AsSlotContent(_item), {this, [this](const auto&) { ChooseEquipment(); }});
}

// The label is optional and isn't checked here, so the caller has to.
void SealBench::ShowCorruptionChance(const SealData& seal) {
  const float corruption = _item && _item->Corruption() ? _item->Corruption()->Value() : 0;
  // The item's corruption adds to the seal's own chance, but only if the seal has one: 0.1 with
  // corruption 0.25 gives 0.35, 0.8 with 0.5 is capped at 1, and 0 with 0.25 stays 0, which hides
  // the label.
  const float chance = seal.CorruptionChance() > 0 ? Clamp01(seal.CorruptionChance() + corruption) : 0;
  _corruptionChanceLabel->Object().SetActive(chance > 0);
  _corruptionChanceLabel->Subscribe(
      MasterText("n-stat-negative", MasterText("Chance To Corrupt an Item"), NumberText(chance, "0%")));
}

void SealBench::ChooseSeal() {
  auto fits = [this](IInventoryItem& seal) { return !_item || seal.Data<SealData>()->IsApplicableTo(*_item); };
  // Both slots use the same overlay, so each choice sets its own handler before Show. Otherwise a
  // seal could end up in SetEquipment.
  _selectionOverlay->Chosen.Set(this, &SealBench::SetSeal);
  _selectionOverlay->Show({.Lists = [](IInventoryItem& item) { return bool(item.Data<SealData>()); },
                           .Accepts = {this, fits},
                           .InSlot = _shownSeal,
                           .ChooseLabel = "Confirm",
                           .HasTab = [](ItemCategory tab) { return tab.Is(ItemCategory::Consumables); }});
}

void SealBench::ChooseEquipment() {
  auto fits = [this](IInventoryItem& piece) { return !Seal() || Seal()->IsApplicableTo(piece); };
  _selectionOverlay->Chosen.Set(this, &SealBench::SetEquipment);
  _selectionOverlay->Show({.Lists = [](IInventoryItem& item) { return bool(item.Data<EquipmentData>()); },
                           .Accepts = {this, fits},
                           .InSlot = _item,
                           .ChooseLabel = "Confirm",
                           .HasTab = [](ItemCategory tab) { return tab.IsEquipment(); }});
}

void SealBench::FocusNextStep() {
  SceneObject* next = Seal() ? &_apply->Object() : &_sealSlot->Object();
  // Checked last so that it wins: an empty equipment slot gets the focus first, then an empty seal
  // slot, then the button.
  if (_equipmentSlot && !_item) next = &_equipmentSlot->Object();
  WindowFocus::Offer(next);
}

void SealBench::Apply() {
  // Taken now because the event below still needs the seal after SetSeal(nullptr), when Seal()
  // gives null.
  const Ptr<SealData> seal(Seal().Get());
  if (!seal || !_item || !_item->Data<EquipmentData>() || !seal->IsApplicableTo(*_item)) return;
  // Needs _shownSeal, so the removal comes before the slot is emptied.
  InventoryExtensions::RemoveConcreteItems(Facade::Storage->CurrentCharacterStorage().Inventory, *_shownSeal);
  SoundManager::PlaySfx2D(_applySealSfx);
  SetSeal(nullptr);
  FocusNextStep();
  SealSpent.Raise(seal, _item);
}
