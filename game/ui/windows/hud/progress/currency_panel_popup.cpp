/*
 * Sums the changes of one wallet amount and shows the total for two seconds. A change restarts the
 * same tween, and the tween's end hides the label and clears the total.
 */
#include "game/ui/windows/hud/progress/currency_panel_popup.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/number_format.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/tween/tweens.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(CurrencyPanelPopup);

namespace {
constexpr float Seconds = 2, SwollenScale = 1.3f;
constexpr float SettledAt = 0.1f, FadesFrom = 0.75f;  // shares of the popup's duration
constexpr Color Loss{1, 0, 0, 1};
}  // namespace

void CurrencyPanelPopup::OnFirstFrame() {
  auto& amount = Facade::Storage->CurrentCharacterStorage().Wallet[_type].Amount;
  amount.ValueChanged.Add(this, &CurrencyPanelPopup::OnChanged);
  _popup = Tweens::Value(this, 0.f, 1.f, Seconds, [this](float progress) { Show(progress); })
               .Ease(Ease::Linear)
               .On(Clock::Unscaled)
               .OnDone(this, &CurrencyPanelPopup::End)
               .Rewind();
  // Hides the label until the first change.
  End();
}

void CurrencyPanelPopup::OnChanged(const ObservablePropertyChangedEventArgs<Decimal>& change) {
  // Earning 50 and then spending 20 before the popup ends reads +30.
  _added = _added + change.NewValue - change.OldValue;
  _text.clear();
  AppendNumber(_text, _added.ToDouble(), "+0;-0;0");
  _label->SetText(_text);
  _label->SetEnabled(true);
  _popup.Rewind().Play();
}

void CurrencyPanelPopup::Show(float progress) {
  _label->Tf().SetLocalScale(Vec3::One * Lerp(SwollenScale, 1, progress / SettledAt));
  // The swelling is over after a tenth of the time, 0.2 seconds. The alpha stays full until 1.5
  // seconds and reaches zero at 2.
  _label->SetTint((_added > 0 ? Color::White : Loss).WithAlpha(InverseLerp(1, FadesFrom, progress)));
}

void CurrencyPanelPopup::End() {
  _label->SetEnabled(false);
  _added = 0;
}
