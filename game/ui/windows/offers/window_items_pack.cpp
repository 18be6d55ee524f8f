/*
 * Shows the rewards of a pack in one window and a single item of it in another. The first stores
 * its pack in Initialize and fills itself when it opens; its list drives the showcase and opens
 * the details window. Taking the pack blocks the button until the attempt ends, then closes the
 * window.
 */
#include "game/ui/windows/offers/window_items_pack.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/shop/packs/ui_pack_contents.hpp"
#include "game/ui/windows/shop/packs/ui_pack_showcase.hpp"

REGISTER_TYPE(Window_ItemsPack);
REGISTER_TYPE(Window_PackItemDetails);

void Window_ItemsPack::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("subtitle", _subtitle, Fill::Required);
  f("contents", _contents, Fill::Child);
  f("showcase", _showcase, Fill::Child);
  f("take", _take, Fill::Required);
}

Window_ItemsPack& Window_ItemsPack::Initialize(Ptr<DonatePack> pack) {
  _pack = std::move(pack);
  // Present reads _pack only when the window opens, so Initialize must come before Open. Each call
  // adds a handler, so call it once per window.
  Opening.Add(this, [this](WindowBase&) { Present(); });
  return *this;
}

void Window_ItemsPack::OnCreated() {
  KorvaneWindow::OnCreated();
  _contents->SelectedChanged.Add(_showcase.Get(), &UIPackShowcase::Show);
  _contents->ItemClicked.Add(this, &Window_ItemsPack::ShowDetails);
  _take->Clicked.Add(this, &Window_ItemsPack::TakePack);
}

void Window_ItemsPack::Present() {
  _contents->Present(_pack->Rewards(), true);
  _title->Subscribe(_pack->Title());
  // The subtitle comes from the contents list and not from the pack.
  _subtitle->Subscribe(_contents->Subtitle);
  _take->SetInteractable(!_pack->IsTaken());
}

Task<> Window_ItemsPack::ShowDetails(Ptr<IInventoryItem> item) { return Window_PackItemDetails::Show(item, _pack); }

Task<> Window_ItemsPack::TakePack() {
  _take->SetInteractable(false);
  const Finally update{[&] { _take->SetInteractable(!_pack->IsTaken()); }};  // enabled again if taking fails
  co_await Facade::OffersProvider->TakePack(_pack);
  // The player may have closed the window during the wait, so it is closed only if it still
  // exists.
  if (Alive()) Close();
}

void Window_PackItemDetails::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("details", _details, Fill::Child);
  f("packTitle", _packTitle, Fill::Required);
}

Window_PackItemDetails& Window_PackItemDetails::Initialize(Ptr<IInventoryItem> item, Ptr<DonatePack> pack) {
  _details->Initialize(std::move(item));
  _packTitle->Subscribe(pack->Title());
  return *this;
}

Task<> Window_PackItemDetails::Show(Ptr<IInventoryItem> item, Ptr<DonatePack> pack) {
  // The item and the pack are taken by value, so the coroutine keeps its own pointers while the
  // window is being created.
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_PackItemDetails>);
  window->Initialize(std::move(item), std::move(pack)).Open();
}
