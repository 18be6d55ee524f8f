// The cards on the shop's page of packs. The page initialises each once, and tells it when the page comes and goes.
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

// A pack that is always there. A press shows what it holds.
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
