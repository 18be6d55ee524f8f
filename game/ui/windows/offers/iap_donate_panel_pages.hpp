// The pages of the shop panel on which packs lie.
#pragma once
#include "game/ui/windows/shop/panel/donate_panel_page.hpp"

class DonatePack;
class UIIapItemsPackPresenterBase;
class UIIapPresenter;

class IapDonatePanelPage : public DonatePanelPage {  // of money
 public:
  void Describe(Fields& f) override;

 private:
  void Initialize() override;
  std::vector<Ref<UIIapPresenter>> _presenters;
  std::vector<Ptr<DonatePack>> _iaps;  // one for each
};

class IapItemsPackDonatePanelPage : public DonatePanelPage {  // of things, and timed offers
 public:
  void Describe(Fields& f) override;

 private:
  void Initialize() override;
  std::vector<Ref<UIIapItemsPackPresenterBase>> _presenters;
};
