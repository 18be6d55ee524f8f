/*
 * Connects a SealBench to its two hosts, each of which listens to SealSpent and applies the seal
 * to the piece. The window applies it at once, then shows the piece as received and opens its
 * details. The page applies it through ApplyToAsync and hands over a callback, which opens
 * Window_SealChoice and returns the chosen index. In both, Back goes to the bench first.
 */
#include "game/ui/windows/items/seals/window_seal_imprinting.hpp"

#include "engine/data/types.hpp"
#include "game/app/rewards/window_received_item.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details.hpp"
#include "game/ui/windows/items/seals/seal_bench.hpp"
#include "game/ui/windows/items/seals/window_seal_choice.hpp"

REGISTER_TYPE(Window_SealImprinting);
REGISTER_TYPE(Window_EquipmentDetails_SealImprintingPage);

void Window_SealImprinting::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("bench", _bench, Fill::Child);
}

void Window_SealImprinting::OnCreated() {
  KorvaneWindow::OnCreated();
  _bench->SealSpent.Add(this, &Window_SealImprinting::Imprint);
}

void Window_SealImprinting::InternalBack() {
  // With the bench's list open, the first Back closes just that list and the next one reaches the
  // window.
  if (!_bench->Back()) KorvaneWindow::InternalBack();
}

Task<> Window_SealImprinting::Imprint(Ptr<SealData> seal, Ptr<IInventoryItem> item) {
  // Done before the first co_await, so the piece is already changed when the bench and the two
  // windows show it.
  seal->ApplyTo(*item);
  _bench->SetEquipment(item);
  const auto received = co_await WindowManager::OpenWindowAsync(WindowOf<Window_ReceivedItem>);
  received->Initialize({item});
  co_await Window_ItemDetails::Show(item);
}

void Window_EquipmentDetails_SealImprintingPage::Describe(Fields& f) {
  Window_EquipmentDetails_PageBase::Describe(f);
  f("bench", _bench, Fill::Child);
}

void Window_EquipmentDetails_SealImprintingPage::OnCreated() {
  _bench->SealSpent.Add(this, &Window_EquipmentDetails_SealImprintingPage::Imprint);
}

void Window_EquipmentDetails_SealImprintingPage::Initialize(Ptr<IInventoryItem> item) {
  // The base gets its copy first, because the move below leaves `item` empty.
  Window_EquipmentDetails_PageBase::Initialize(item);
  _bench->SetEquipment(std::move(item));
}

bool Window_EquipmentDetails_SealImprintingPage::Back() { return _bench->Back(); }

Task<> Window_EquipmentDetails_SealImprintingPage::Imprint(Ptr<SealData> seal, Ptr<IInventoryItem> item) {
  // Runs however the coroutine ends, also by an exception. The page may have gone during the wait,
  // hence the Alive() check.
  const Finally showOutcome{[&] {
    if (Alive() && _mainDetails) _mainDetails->Initialize(item);
  }};
  auto ask = [this, seal](Ptr<IInventoryItem> sealed, std::string before, std::vector<std::string> results) {
    return PresentChoice(seal, std::move(sealed), std::move(before), std::move(results));
  };
  co_await seal->ApplyToAsync(item, {this, ask});
}

// The texts are taken by value: Choose gets only views of them, and this coroutine's frame keeps
// them until the answer arrives.
Task<int> Window_EquipmentDetails_SealImprintingPage::PresentChoice(Ptr<SealData> seal, Ptr<IInventoryItem> item,
                                                                    std::string before,
                                                                    std::vector<std::string> results) {
  const auto host = FindAbove<Window_EquipmentDetails>();
  if (host) host->ShowItemName(false);
  // Brings the name back on every way out, even if opening the window throws.
  const Finally showName{[&] {
    if (host) host->ShowItemName(true);
  }};
  const auto window = co_await WindowManager::OpenWindowAsync(WindowOf<Window_SealChoice>);
  co_return co_await window->Choose(item, *seal, before, results);
}
