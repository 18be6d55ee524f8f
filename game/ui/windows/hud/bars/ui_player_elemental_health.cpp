/*
 * Shows an elemental effect on the player in two phases: how far it has built up, and, once it is
 * active, how long it still runs. OnCreated takes the state from the provider and subscribes to
 * its events, which lead to Refresh; this picks the phase and hides the display when there is
 * nothing to show. While the effect is active, OnFrame keeps the time moving.
 */
#include "game/ui/windows/hud/bars/ui_player_elemental_health.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/number_format.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/ui/windows/hud/bars/ui_player_elemental_health_providers.hpp"

REGISTER_TYPE(UIPlayerElementalHealthBase);

void UIPlayerElementalHealthBase::Describe(Fields& f) {
  f("provider", _provider, Fill::Self);
  f("slider", _slider, Fill::Required);
  f("active", _active, Fill::Required);
  f("inactive", _inactive, Fill::Required);
  f("remainingActiveTime", _remainingActiveTime, Fill::Required);
}

void UIPlayerElementalHealthBase::OnCreated() {
  _state = _provider->ElementalDotBase();
  // Without a state or its pool nothing is subscribed and the display stays off. Refresh relies on
  // both being there.
  if (!_state || !_state->ElementalHpBase()) {
    Object().SetActive(false);
    return;
  }
  // Accepts whatever arguments an event passes, so one handler serves the four of them.
  auto refresh = [this](auto&&...) { Refresh(); };
  _state->ElementalHpBase()->ValueChanged.Add(this, refresh);
  _state->Starts.Add(this, refresh);
  _state->DamageTick.Add(this, refresh);
  _state->Ends.Add(this, refresh);
  Refresh();
}

void UIPlayerElementalHealthBase::OnFrame() {
  if (_state && _state->IsActive()) ShowRemainingTime();  // the time also runs on between the events
}

void UIPlayerElementalHealthBase::Refresh() {
  const HealthBase& pool = *_state->ElementalHpBase();
  const bool runs = _state->IsActive();
  _active->SetActive(runs);
  _inactive->SetActive(!runs);
  if (runs)
    ShowRemainingTime();
  else
    ShowBuildUp();
  // A full pool with no active effect means no build-up, so the display is hidden.
  Object().SetActive(runs || pool.Value() < pool.MaxValue());
}

void UIPlayerElementalHealthBase::ShowBuildUp() {
  const HealthBase& pool = *_state->ElementalHpBase();
  // The pool drains as the effect builds up, so the display is turned round: 70 left of 100 fills
  // 0.3 and reads "30 / 100".
  _slider->SetFill(1 - pool.NormalizedValue());
  _text.clear();
  AppendNumber(_text, pool.MaxValue() - pool.Value());
  _text += " / ";
  AppendNumber(_text, pool.MaxValue());
  _remainingActiveTime->SetText(_text);
}

void UIPlayerElementalHealthBase::ShowRemainingTime() {
  // A time that has run slightly below zero is shown as 0.0. With 2 of 8 seconds left the fill is
  // 0.25.
  const float seconds = std::max(_state->RemainingDuration(), 0.f);
  _slider->SetFill(InverseLerp(0, _state->Duration(), seconds));
  _text.clear();
  AppendNumber(_text, seconds, "0.0");
  if (const float perSecond = _state->DamagePerSecond + _state->ExtraDps(); perSecond > 0) {
    _text += "<size=80%><color=#FFB4A0> x ";  // the damage per second, set apart from the time that is left
    AppendNumber(_text, perSecond, "0.0");
    _text += "</color></size>";
  }
  _remainingActiveTime->SetText(_text);
}
