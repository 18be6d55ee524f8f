// The button that opens the shop, with the number of new offers, free packs and cards with ads.
#pragma once
#include <vector>

#include "game/core/observable_property.hpp"
#include "game/ui/kit/widgets/ui_alert.hpp"

class DonatePanelShopData;
class UiButton;

class OffersButton : public Component, public IAlertSource {
 public:
  int Count() const override { return _count; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> KeepCounting();
  int CountNow() const;

  Ref<UiButton> _button;
  std::vector<Ptr<DonatePanelShopData>> _donateShops;
  ObservableProperty<int> _count{this};
};
