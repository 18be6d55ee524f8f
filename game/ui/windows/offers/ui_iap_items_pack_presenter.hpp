// The cards on the shop's Offers page. The page calls Initialize once, Opening when it is shown, and Closing when it is
// hidden.
#pragma once
#include "engine/scene/component.hpp"

class DonatePack;
class UILocalizedLabel;
class UiButton;

class UIIapItemsPackPresenterBase : public Component {
 public:
  virtual void Initialize() = 0;
  virtual void Opening() = 0;
  virtual void Closing() = 0;
  void Describe(Fields& f) override;

 protected:
  Ref<UiButton> _button;
  Ref<UILocalizedLabel> _title;
};

// The card of a pack that can be taken once, at any time. A press shows what is in the pack.
class UIIapItemsPackPresenter : public UIIapItemsPackPresenterBase {
 public:
  void Initialize() override;
  void Opening() override {}
  void Closing() override {}
  void Describe(Fields& f) override;

 private:
  Task<> OpenPack();
  Ptr<DonatePack> _pack;
};
