/*
 * Draws a tool's accumulated charge as a bar and a countdown. `Initialize` binds the tool and
 * renders at once; later renders come from the subscription and from `OnFrame`, which picks up the
 * small steps between events. `_shown` holds the value last drawn, so a frame without a change
 * costs only a comparison.
 */
#include "game/ui/windows/items/details/ui_item_details_recharge_progress_bar.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"

REGISTER_TYPE(UIItemDetails_RechargeProgressBar);

void UIItemDetails_RechargeProgressBar::Initialize(IChargeableToolData& chargeableToolData) {
  _tool = &chargeableToolData;
  _following =
      _tool->ChargeableTool().AccumulatedCharge.ValueChanged.Subscribe(this, [this](const auto&) { Render(); });
  Render();
}

// AccumulatedCharge raises ValueChanged only at each tenth of a charge.
void UIItemDetails_RechargeProgressBar::OnFrame() {
  if (_tool && _tool->ChargeableTool().AccumulatedCharge.Value() != _shown) Render();
}

void UIItemDetails_RechargeProgressBar::Render() {
  if (!_tool) return;
  const ChargeableTool& state = _tool->ChargeableTool();
  const auto& settings = _tool->RechargeSettings();
  _shown = state.AccumulatedCharge;
  const float share = Clamp01(_shown);
  // With a recharge time of 300 seconds and a share of 0.25, 225 seconds remain, shown as "03:45".
  // Fractions of a second are cut off.
  const int seconds = int(settings.RechargeTime.TotalSeconds() * double(1 - share));
  _timerLabel->SetText(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
  _fill->SetFill(share);
  // Visibility depends on the number of full charges, not on the share accumulated towards the
  // next one.
  Object().SetActive(state.Charges.Value() < settings.MaxCharges);
}

void UIItemDetails_RechargeProgressBar::Describe(Fields& f) {
  f("timerLabel", _timerLabel, Fill::Required);
  f("fill", _fill, Fill::Required);
}
