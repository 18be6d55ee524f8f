// A badge with the number of things that need the player's attention.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;

class IAlertSource {
 public:
  virtual ~IAlertSource() = default;
  virtual int Count() const = 0;
  Event<> Updated;  // the count may have changed
};

// Shows the count of the nearest alert source above it in the tree: "!" for 1, and nothing for 0.
class UIAlert : public Component {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override {
    f("countLabel", _countLabel);
    f("numberForOne", _numberForOne);
  }

 private:
  void Update();

  Ref<UILocalizedLabel> _countLabel;
  bool _numberForOne = false;
  Ref<IAlertSource> _alertSource;
};
