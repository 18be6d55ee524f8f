// The pages of the shop panel that offer packs.
#pragma once
#include "game/ui/windows/shop/panel/donate_panel_page.hpp"

class DonatePack;
class UIIapItemsPackPresenterBase;
class UIIapPresenter;

class IapDonatePanelPage : public DonatePanelPage {  // packs of in-game currency
 public:
  void Describe(Fields& f) override;

 private:
  void Initialize() override;
  std::vector<Ref<UIIapPresenter>> _presenters;
  std::vector<Ptr<DonatePack>> _iaps;  // one for each presenter
};

class IapItemsPackDonatePanelPage : public DonatePanelPage {  // packs of items, and timed offers
 public:
  void Describe(Fields& f) override;

 private:
  void Initialize() override;
  std::vector<Ref<UIIapItemsPackPresenterBase>> _presenters;
};
