#include "game/ui/windows/progression/ascension/capacity_ascension.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/save_deal.hpp"
#include "game/ui/kit/widgets/ascension_stars.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/alerts/full_bag_alerts.hpp"
#include "game/ui/windows/progression/ascension/ui_ascension_cost.hpp"

REGISTER_TYPE(Window_InventoryAscension);
REGISTER_TYPE(Window_StorageAscension);
REGISTER_TYPE(Window_InventoryAscensionConfirmation);
REGISTER_TYPE(Window_StorageAscensionConfirmation);

static std::vector<Reward> Multiplied(std::vector<Reward> resources, int factor) {
  for (Reward& resource : resources) {
    if (resource.ItemsCount) *resource.ItemsCount *= factor;
    if (resource.Currency) resource.Currency = *resource.Currency * float(factor);
  }
  return resources;
}

AscendingContainer AscendingContainer::Bag() {
  Inventory& bag = Facade::Storage->CurrentCharacterStorage().Inventory;
  return {bag.AscensionLevel, bag.Capacity, bag.TotalCapacity()};
}

AscendingContainer AscendingContainer::Storage() {
  StorageMaster& storage = Facade::Storage->SharedStorage->StorageMaster;
  return {storage.AscensionLevel, storage.Capacity, storage.TotalCapacity()};
}

void CapacityStepWindow::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("ascendingStars", _ascendingStars);
  f("from", _from, Fill::Required);
  f("to", _to, Fill::Required);
}

void CapacityStepWindow::ShowStepFrom(int capacity) {
  _from->SetText(std::to_string(capacity));
  _to->SetText(std::to_string(capacity + SlotsPerLevel));
  Container().AscensionLevel.ValueChanged.Add(this, [this](auto&) { PaintStars(); });
  PaintStars();
}

void CapacityStepWindow::PaintStars() {
  if (_ascendingStars) PaintAscensionStars(*_ascendingStars, Container().AscensionLevel);
}

void CapacityAscensionWindow::Describe(Fields& f) {
  CapacityStepWindow::Describe(f);
  f("ascend", _ascend, Fill::Required);
  f("alreadyMaxAscensionLevel", _alreadyMaxAscensionLevel, Fill::Required);
  f("cost", _cost, Fill::Child);
  f("hideWhenMaxLevel", _hideWhenMaxLevel);
  f("price", _price);
  f("requiredResources", _requiredResources);
}

void CapacityAscensionWindow::OnCreated() {
  CapacityStepWindow::OnCreated();
  const int level = Container().AscensionLevel;
  const bool canGrow = level < MaxLevel;
  _ascend->Object().SetActive(canGrow);
  _alreadyMaxAscensionLevel->SetActive(!canGrow);
  for (auto object : _hideWhenMaxLevel) object->SetActive(canGrow);
  _cost->Present(_price * float(3 * level + 1), Multiplied(_requiredResources, (level + 1) / 2 + 1));
  ShowStepFrom(Container().TotalCapacity);
  _ascend->Clicked.Add(this, &CapacityAscensionWindow::Ascend);
}

void CapacityAscensionWindow::Ascend() {
  if (State() != WindowState::Opened) return;  // a second finger has pressed in the same frame
  bool isPaid = false;
  SaveDeal([&] {
    isPaid = _cost->TryPay();
    if (!isPaid) return;
    Container().AscensionLevel += 1;
    Container().Capacity += SlotsPerLevel;
  });
  if (!isPaid) return;
  Close();
  OpenConfirmation();
}

void CapacityConfirmationWindow::OnCreated() {
  CapacityStepWindow::OnCreated();
  ShowStepFrom(Container().TotalCapacity - SlotsPerLevel);
}

void Window_InventoryAscension::OnCreated() {
  CapacityAscensionWindow::OnCreated();
  Opening.Add([](WindowBase&) { UIInventoryAscensionAlert::MarkSeen(); });
}

void Window_InventoryAscension::OpenConfirmation() const {
  WindowManager::OpenWindowAsync(WindowOf<Window_InventoryAscensionConfirmation>).Detach();
}

void Window_StorageAscension::OpenConfirmation() const {
  WindowManager::OpenWindowAsync(WindowOf<Window_StorageAscensionConfirmation>).Detach();
}
