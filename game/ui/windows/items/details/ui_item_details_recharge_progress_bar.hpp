// The row that counts down to a tool's next charge. A full tool hides it.
#pragma once
#include "engine/core/event.hpp"
#include "engine/scene/component.hpp"

class IChargeableToolData;
class UILocalizedLabel;
class UiImage;

class UIItemDetails_RechargeProgressBar : public Component {
 public:
  void Initialize(IChargeableToolData& chargeableToolData);
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Render();

  Ref<UILocalizedLabel> _timerLabel;
  Ref<UiImage> _fill;
  Ref<IChargeableToolData> _tool;
  Subscription _following;
  float _shown = 0;
};
