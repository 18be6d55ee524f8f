/*
 * Fades the ground ring in and out and keeps it under the hero. Follow creates the ring when it is
 * first to be shown, moves the opacity towards its goal, and calls Place while anything is
 * visible. Remove destroys the ring's object.
 */
#include "game/mechanics/powers/amazons/throw_ring.hpp"

#include "game/mechanics/powers/amazons/amazons_throw.hpp"

void ThrowRing::Follow(const UM_AmazonSagarides_AmazonsThrow& power, Vec3 hero, LayerMask ground, bool isShown) {
  if (isShown && !_ring && power.RingMaterial) {
    _ring = &GroundRing::Create("amazons-throw-ring", power.RingMaterial, power.RingColor, power.RingWidth);
    _ring->Object().SetActive(false);
  }
  if (!_ring) return;
  // With a RingFade of 0.5 s, a frame of 0.1 s changes the opacity by 0.2. A RingFade of zero
  // switches at once.
  const float step = power.RingFade > 0 ? float(Time::Delta()) / power.RingFade : 1;
  const float opacity = MoveTowards(_opacity, isShown ? 1.f : 0.f, step);
  if (opacity > 0) Place(hero, power.Reach, ground);
  if (opacity != std::exchange(_opacity, opacity)) {
    Color color = power.RingColor;
    color.A *= opacity;
    _ring->Tint(color);
  }
  _ring->Object().SetActive(opacity > 0);
}

// Finding the ground is expensive: between two searches, the ring is only moved along with the hero.
void ThrowRing::Place(Vec3 hero, float radius, LayerMask ground) {
  constexpr float ReprobeDistance = 0.3f;
  constexpr double ReprobeInterval = 0.15;
  // A hero who stands still causes no search, however old the last one is.
  const bool isOld = hero != _at && Time::Now() - _plantedTime >= ReprobeInterval;
  // A ring that was hidden is planted anew, as its old place may be far away.
  if (isOld || !_ring->Object().ActiveSelf() || Length(Flat(hero - _plantedAt)) >= ReprobeDistance) {
    _ring->Plant(hero, radius, ground);
    _plantedAt = hero;
    _plantedTime = Time::Now();
  } else {
    _ring->Move(hero - _at);
  }
  _at = hero;
}

void ThrowRing::Remove() {
  if (_ring) _ring->Object().Destroy();
}
