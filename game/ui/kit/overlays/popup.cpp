#include "game/ui/kit/overlays/popup.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/tween/ease.hpp"
#include "engine/ui/hit_test.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(Popup);

static constexpr float StartScale = 0.85f;

void Popup::Describe(Fields& f) {
  f("label", _label, Fill::Required);
  f("group", _group, Fill::Self);
  f("appearSeconds", _appearSeconds);
  f("staySeconds", _staySeconds);
  f("vanishSeconds", _vanishSeconds);
}

void Popup::OnCreated() {
  if (!IsPlaying()) Object().SetActive(false);
}

Task<> Popup::Show(LocString message) {
  if (!_finished) _finished.emplace(this);
  _label->Subscribe(std::move(message));
  Object().SetActive(!_held);
  Seek(0);
  return _finished->Task();
}

void Popup::Hold(bool held) {
  if (std::exchange(_held, held) == held) return;
  Object().SetActive(!held && IsPlaying());
  Seek(0);
}

void Popup::Finish() {
  Object().SetActive(false);
  if (auto finished = std::exchange(_finished, std::nullopt)) finished->TrySet();
}

void Popup::OnFrame() {
  const bool isReadable = IsSeen(*Tf().Parent());
  Seek(isReadable ? _time + float(Time::Delta(Clock::Unscaled)) : 0);
  if (_time >= _appearSeconds + _staySeconds + _vanishSeconds) Finish();
}

void Popup::Seek(float time) {
  _time = time;
  const float vanishesAt = _appearSeconds + _staySeconds;
  const float appeared = _appearSeconds > 0 ? Clamp01(time / _appearSeconds) : 1;
  const float vanished = InverseLerp(vanishesAt, vanishesAt + _vanishSeconds, time);
  _group->SetAlpha(appeared * (1 - vanished));
  Tf().SetLocalScale(Vec3::One * LerpUnclamped(StartScale, 1, Eased(Ease::OutBack, appeared)));
}
