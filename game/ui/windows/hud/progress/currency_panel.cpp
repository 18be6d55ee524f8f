/*
 * Ties one wallet amount of the current character to a label, and a refused payment in the same
 * currency to a shake and a sound. The first frame subscribes to the amount and shows its present
 * value by hand, since the event reports only later changes. The sound is loaded in the background
 * meanwhile.
 */
#include "game/ui/windows/hud/progress/currency_panel.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_Donate;

REGISTER_TYPE(CurrencyPanel);

static constexpr float ShakeSeconds = 0.5f, ShakeStrength = 10, ShakeDegrees = 5;

void CurrencyPanel::Describe(Fields& f) {
  f("type", _type);
  f("label", _label, Fill::Required);
  f("button", _button, Fill::Child);
  f("content", _content, Fill::Required);
}

void CurrencyPanel::OnFirstFrame() {
  auto& amount = Facade::Storage->CurrentCharacterStorage().Wallet[_type].Amount;
  amount.ValueChanged.Add(this, &CurrencyPanel::ShowAmount);
  ShowAmount(amount.ToArgs());
  _button->Clicked.Add(this, [] { WindowManager::OpenWindowAsync(WindowOf<Window_Donate>).Detach(); });
  LoadSound().Detach();
  WalletExtensions::NoMoney.Add(this, &CurrencyPanel::OnNoMoney);
}

Task<> CurrencyPanel::LoadSound() {
  _noMoney = co_await AssetRef<AudioEffect>("AudioEffect-no-money").LoadSafe(&Object());
}

void CurrencyPanel::ShowAmount(const ObservablePropertyChangedEventArgs<Decimal>& change) {
  // The string is a field, so its buffer can be used again at the next change.
  _text.clear();
  AppendNumber(_text, change.NewValue.ToDouble(), "n0");
  _label->SetText(_text);
}

void CurrencyPanel::OnNoMoney(const WalletExtensions::NoMoneyEventArgs& refusal) {
  // The refusal names its currency, and the panels of other currencies must stay still.
  if (refusal.RequestedCurrencyAmount.Currency != _type) return;
  // Ends the running shake before a new one begins. A shake started from a displaced position
  // would take that as its centre, and the content would drift.
  _shake.Complete();
  const Tween tremble = Tweens::Shake(
      this, [this] { return _content->AnchoredPosition(); }, Vec2{ShakeStrength, ShakeStrength}, ShakeSeconds,
      [this](Vec2 position) { _content->SetAnchoredPosition(position); });
  _shake = Sequence(this)
               .Append(tremble)
               .Join(Tweens::ShakeRotation(*_content, {0, 0, ShakeDegrees}, ShakeSeconds))
               .On(Clock::Unscaled);  // so that it shakes even while the game is paused
  SoundManager::PlaySfx2D(_noMoney);
}
