/*
 * Keeps a label of used and total room up to date for one container, along with a button that
 * opens the window for enlarging it. The two subclasses differ in the container that they pass to
 * Follow when created and in the window that OpenAscension opens. Follow subscribes to the
 * container, and from then on its events redraw the label and the button.
 */
#include "game/ui/windows/items/storage/capacity_indicators.hpp"

#include <fmt/format.h>

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/text/short_amount.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_InventoryAscension;
class Window_StorageAscension;

REGISTER_TYPE(InventoryCapacityIndicator);
REGISTER_TYPE(StorageCapacityIndicator);

std::string CapacityIndicator::CapacityText(int used, int total, std::string_view colouredSlash) {
  constexpr float NearlyFull = 0.85f;
  // Tested before the nearly full case, which a full container would satisfy too. It also covers
  // one that holds more than its total.
  if (used >= total) return fmt::format("{}{}</color>{}{}", ShortAmount, used, colouredSlash, total);
  // With a total of 50 the limit is 42.5, so 42 is still plain and 43 is orange.
  if (float(total) * NearlyFull <= float(used))
    return fmt::format("<color=orange>{}</color>{}{}", used, colouredSlash, total);
  return fmt::format("{}/{}", used, total);
}

void CapacityIndicator::Describe(Fields& f) {
  f("label", _label, Fill::Required);
  f("add", _add, Fill::Required);
}

// Call it once, since each call subscribes again. It keeps pointers to the container's parts,
// which must outlive the indicator's use of them; the struct itself may be a temporary.
void CapacityIndicator::Follow(const Container& container) {
  _equipment = &container.Equipment;
  _capacity = &container.Capacity;
  _ascensionLevel = &container.AscensionLevel;

  _capacity->ValueChanged.Add(this, [this](const auto&) { UpdateInventoryCapacityLabel(); });
  for (auto* changed : {&_equipment->PropertyAdded, &_equipment->PropertyRemoved})
    changed->Add(this, [this](PropertiesContainer&, TreeElement&) { UpdateInventoryCapacityLabel(); });
  // The events report only later changes, so the present state is drawn by hand.
  UpdateInventoryCapacityLabel();

  _ascensionLevel->ValueChanged.Add(this, [this](const auto&) { ShowWhetherItCanGrow(); });
  ShowWhetherItCanGrow();
  _add->Clicked.Add(this, [this] { OpenAscension(); });
}

void CapacityIndicator::ShowWhetherItCanGrow() {
  constexpr int LastLevelThatAscends = 4;
  // Level 4 still shows the button; level 5 hides it.
  _add->Object().SetActive(_ascensionLevel->Value() <= LastLevelThatAscends);
}

void CapacityIndicator::UpdateInventoryCapacityLabel() {
  const std::string text = CapacityText(_equipment->Count(), _capacity->Value(), _colouredSlash);
  _label->Subscribe(LocString("Master", Name(_entry), text));
}

void InventoryCapacityIndicator::OnCreated() {
  // Looked up once: the indicator stays with the bag of the character who was current at its
  // creation.
  Inventory& inventory = Facade::Storage->CurrentCharacterStorage().Inventory;
  Follow({inventory.Equipment, inventory.Capacity, inventory.AscensionLevel});
}

void InventoryCapacityIndicator::OpenAscension() {
  WindowManager::OpenWindowAsync(WindowOf<Window_InventoryAscension>).Detach();
}

void StorageCapacityIndicator::OnCreated() {
  StorageMaster& storage = Facade::Storage->SharedStorage->StorageMaster;
  Follow({storage.Equipment, storage.Capacity, storage.AscensionLevel});
}

void StorageCapacityIndicator::OpenAscension() {
  WindowManager::OpenWindowAsync(WindowOf<Window_StorageAscension>).Detach();
}
