/*
 * Keeps a row of pips on screen for each counter of the hero's mechanics that has a positive
 * maximum. A change arrives by key, and the view for that key is cloned from a hidden template,
 * shown again or destroyed. Show stores the colours and the numbers of shown and lit pips in the
 * view, where both the painting and the pulse read them. Bind must run before the first Show,
 * because the start of the string depends on whether the icon is active. Late in the frame the
 * whole group is scaled down if it would pass the right limit.
 */
#include "game/ui/windows/hud/mechanics/ui_mechanic_counters.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/hud/mechanics/ui_mechanic_icon.hpp"

REGISTER_TYPE(UIMechanicPip);
REGISTER_TYPE(UIMechanicCounter);
REGISTER_TYPE(UIMechanicCounters);

namespace {
float HalfWidthOf(const Component& part) { return static_cast<UiRect&>(part.Tf()).Length(Axis::X) / 2; }
}  // namespace

void UIMechanicPip::Describe(Fields& f) {
  f("fill", Fill, ::Fill::Required);
  f("glow", Glow, ::Fill::Required);
}

void UIMechanicCounter::Describe(Fields& f) {
  f("icon", _icon, Fill::Required);
  f("string", _string, Fill::Required);
  f("setFrame", _setFrame, Fill::Required);
  f("pip", _pip, Fill::Required);
  f("maxPips", _maxPips);
  f("onColor", _onColor);
  f("offColor", _offColor);
  f("highlightColor", _highlightColor);
  f("glowColor", _glowColor);
  f("glowPulse", _glowPulse);
  f("pulseDuration", _pulseDuration);
}

void UIMechanicCounter::Bind(const PlayerUniqueMechanics& mechanics, const MechanicCounter& counter) {
  _pip->Object().SetActive(false);
  const MechanicIcon icon = mechanics.IconOf(counter.Source);
  _setFrame->SetActive(icon.Item && mechanics.IsSetMechanic(counter.Source));
  _icon->Object().SetActive(bool(icon.Item));
  // The pictures may load later, but the icon's object is already switched on or off, so Thread
  // can lay out the string at once.
  _icon->Show(icon).Detach();
}

void UIMechanicCounter::Show(const MechanicCounter& counter) {
  _shown = std::min(counter.Max, _maxPips);
  // With a maximum of 12, a current value of 11 and _maxPips at 10, ten pips are shown and all ten
  // are lit.
  _lit = std::min(counter.Current, _shown);
  _litColor = counter.Color.value_or(_onColor);
  // A counter's own glow gives only the colour. The alpha stays that of _glowColor, so counters
  // share one peak brightness.
  _litGlow = counter.Glow.value_or(_glowColor).WithAlpha(_glowColor.A);
  AddPips(_shown);
  // Goes over the surplus pips too, so that those left from a larger maximum are hidden.
  for (int i = 0; i < int(_pips.size()); ++i) ShowPip(i, counter.IsHighlighted);
  Thread();

  // A pulse that is already playing goes on, so that quick changes don't restart the beat. It
  // reads _lit and the colours at each step and so follows the new values.
  if (!counter.IsHighlighted)
    _pulse.Kill();
  else if (!_pulse.Playing())
    _pulse = Tweens::Value(this, 0.f, 1.f, _pulseDuration, [this](float t) { Pulse(t); }).Ease(Ease::InOutSine).Yoyo();
}

void UIMechanicCounter::AddPips(int count) {
  while (int(_pips.size()) < count) _pips.push_back(&Clone(*_pip, Place::Under(Tf())));
}

void UIMechanicCounter::ShowPip(int index, bool isHighlighted) const {
  const UIMechanicPip& pip = *_pips[size_t(index)];
  const bool isLit = index < _lit;
  pip.Object().SetActive(index < _shown);
  pip.Fill->SetTint(isLit ? _litColor : _offColor);
  pip.Glow->SetTint(_litGlow);
  pip.Glow->Object().SetActive(isLit && isHighlighted);
}

// Stretches the string from the middle of the icon, or of the first pip, to the middle of the last pip.
void UIMechanicCounter::Thread() const {
  const bool hasIcon = _icon->Object().ActiveSelf();
  _string->Object().SetActive(_shown > 1 || (_shown == 1 && hasIcon));
  // With an icon 60 wide and pips 20 wide, the offsets are 30 on the left and -10 on the right.
  const float pip = HalfWidthOf(*_pip), first = hasIcon ? HalfWidthOf(*_icon) : pip;
  _string->SetOffsets({first, _string->OffsetMin().Y}, {-pip, _string->OffsetMax().Y});
}

void UIMechanicCounter::Pulse(float strength) const {
  // With the default _glowPulse of 0.5 and a glow alpha of 0.9, the alpha swings between 0.45 and
  // 0.9.
  const float glow = 1 - _glowPulse + _glowPulse * strength;
  for (int i = 0; i < _lit; ++i) {
    const UIMechanicPip& pip = *_pips[size_t(i)];
    pip.Fill->SetTint(Lerp(_litColor, _highlightColor, strength));
    pip.Glow->SetTint(_litGlow.WithAlpha(_litGlow.A * glow));
  }
}

void UIMechanicCounters::Describe(Fields& f) {
  f("counter", _counter, Fill::Required);
  f("rightLimit", _rightLimit);
  f("rightLimitGap", _rightLimitGap);
}

void UIMechanicCounters::OnCreated() {
  _counter->Object().SetActive(false);
  if (!Facade::Player) return;
  _mechanics = &Facade::Player->UniqueMechanics();
  _mechanics->Counters.Changed.Add(this, &UIMechanicCounters::OnCounterChanged);
  // Counters that exist already raise no change, so they are shown by hand.
  for (const auto& [key, counter] : _mechanics->Counters.All()) OnCounterChanged(key);
}

void UIMechanicCounters::OnCounterChanged(std::string_view key) {
  const Ref<UIMechanicCounter>* found = _views.Find(key);
  Ref<UIMechanicCounter> view = found ? *found : nullptr;
  const MechanicCounter* counter = _mechanics->Counters.Find(key);
  if (!counter || counter->Max <= 0) {
    if (view) view->Object().Destroy();
    // The entry must go with its view, so that the key gets a fresh clone if its counter returns.
    _views.Remove(key);
    return;
  }
  if (!view) {
    view = &CreateView(key, *counter);
    _views[key] = view;
  }
  view->Show(*counter);
}

UIMechanicCounter& UIMechanicCounters::CreateView(std::string_view key, const MechanicCounter& counter) const {
  auto& view = Clone(*_counter, Place::Under(*_counter->Tf().Parent()));
  view.Object().Name = key;
  view.Object().SetActive(true);
  view.Bind(*_mechanics, counter);
  return view;
}

void UIMechanicCounters::FitBeforeRightLimit() const {
  if (!_rightLimit) return;
  auto& area = static_cast<UiRect&>(Tf());
  // Stays this large when no child is active, and the scale is then 1.
  float limit = std::numeric_limits<float>::max();
  for (Transform* child : _rightLimit->Children())
    if (child->Object().ActiveSelf()) limit = std::min(limit, static_cast<UiRect*>(child)->In(*Tf().Parent()).Min.X);
  const float room = std::max(limit - _rightLimitGap - Tf().LocalPosition().X, 0.f);
  const float width = area.Length(Axis::X);
  // A width of 400 in a room of 300 gives 0.75. When both are 0 the first branch is not taken, so
  // nothing is divided by zero.
  const float scale = width > room ? room / width : 1;
  if (std::abs(scale - Tf().LocalScale().X) > 1e-4f) Tf().SetLocalScale({scale, scale, 1});
}
