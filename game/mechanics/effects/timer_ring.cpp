/*
 * Spawns the ring in the background and keeps its arc in step with `_share`. Load() starts in the
 * constructor. Until it is done, Set() only stores the share, which Dress() applies later, and
 * Hide() only leaves a flag, which Load() checks.
 */
#include "game/mechanics/effects/timer_ring.hpp"

#include "engine/assets/assets.hpp"
#include "engine/render/renderer.hpp"
#include "game/effects/ring_gauge.hpp"
#include "game/player/input/target_health_bar.hpp"
#include "game/player/interaction/interactable_indicator.hpp"

Task<> TimerRing::Load() {
  const Vec3 at = _target ? _target->Position() : Vec3::Zero;
  const Ref<SceneObject> ring = co_await Assets::Spawn(std::string(TemplateKey), Place::At(at));
  if (!ring) co_return;
  // Alive() comes first because the members must not be read once the object is gone. A ring that
  // arrives too late is destroyed here, as `_ring` doesn't refer to it yet.
  if (!Alive() || _isHidden || !_target) {
    ring->Destroy();
  } else {
    Dress(*ring);
  }
}

// Elsewhere the same template shows a target's health. That bar is hidden here, and the ring is shown instead.
void TimerRing::Dress(SceneObject& ring) {
  _ring = &ring;
  if (const auto health = ring.FindBelow<TargetHealthBar>()) health->Object().SetActive(false);
  _bar = ring.FindBelow<RingGauge>(true);
  _bar->Object().SetActive(true);
  _bar->ShrinkTime = _look.ShrinkTime;
  _bar->SetColor(_look.Color);
  _bar->SetValue(_share);
  for (const auto renderer : ring.FindAllBelow<Renderer>()) --renderer->SortingOrder;  // beneath other markers

  const auto marker = ring.Find<InteractableIndicator>();
  marker->ScaleMultiplier = _look.Scale;
  marker->Initialize(*_target);
}

void TimerRing::Set(float share) {
  _share = Clamp01(share);
  if (_bar) _bar->SetValue(_share);
}

void TimerRing::Hide() {
  _isHidden = true;
  if (_ring) _ring->Destroy();
  _bar = nullptr;
}
