// A badge that counts what needs the player.
#pragma once
#include "engine/scene/component.hpp"

class UILocalizedLabel;

class IAlertSource {
 public:
  virtual ~IAlertSource() = default;
  virtual int Count() const = 0;
  Event<> Updated;  // the count may be another one
};

// Shows the count of the nearest source above it, "!" for one, and nothing for none.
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
