#include "game/ui/windows/offers/iap_donate_panel_pages.hpp"

#include "engine/data/types.hpp"
#include "game/economy/offers/donate_pack.hpp"
#include "game/ui/windows/offers/ui_iap_items_pack_presenter.hpp"
#include "game/ui/windows/offers/ui_iap_presenter.hpp"

REGISTER_TYPE(IapDonatePanelPage);
REGISTER_TYPE(IapItemsPackDonatePanelPage);

void IapDonatePanelPage::Describe(Fields& f) {
  DonatePanelPage::Describe(f);
  f("presenters", _presenters);
  f("iaps", _iaps);
}

void IapDonatePanelPage::Initialize() {
  for (size_t i = 0; i < std::min(_presenters.size(), _iaps.size()); ++i) _presenters[i]->Initialize(_iaps[i]);
}

void IapItemsPackDonatePanelPage::Describe(Fields& f) {
  DonatePanelPage::Describe(f);
  f("presenters", _presenters);
}

void IapItemsPackDonatePanelPage::Initialize() {
  for (auto& card : _presenters) card->Initialize();
  Opening.Add(this, [this] {
    for (auto& card : _presenters) card->Opening();
  });
  Closing.Add(this, [this] {
    for (auto& card : _presenters) card->Closing();
  });
}
