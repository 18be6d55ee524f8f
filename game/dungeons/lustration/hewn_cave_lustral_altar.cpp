/*
 * Shows one altar and passes the hero's offering on to its `HewnCaveLustration`, which decides the
 * outcome and calls `Kindle` on success. `Bind` has to come first: until then `_rite` is null and
 * the altar can't be used.
 */
#include "game/dungeons/lustration/hewn_cave_lustral_altar.hpp"

#include "engine/tween/transform_tweens.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/lustration/hewn_cave_lustration.hpp"

REGISTER_TYPE(HewnCaveLustralAltar);

void HewnCaveLustralAltar::Bind(HewnCaveLustration& rite, int index, bool isLit) {
  _rite = &rite;
  _index = index;
  Show(isLit);
}

void HewnCaveLustralAltar::Show(bool isLit) {
  if (_lit) _lit->SetActive(isLit);
}

void HewnCaveLustralAltar::Kindle() {
  constexpr float bowlHeight = 1.1f, spark = 0.2f;
  constexpr double steamSeconds = 4, growthSeconds = 0.8;
  Show(true);
  Effects::Play(_steam, {Tf().Position() + Vec3::Up * bowlHeight, {}}, steamSeconds);
  if (!_flame) return;
  _growth.Kill();
  const Vec3 full = _flame->LocalScale();
  // The flame drops to a fifth of its scale and grows back within 0.8 seconds; `OutBack`
  // overshoots slightly before it settles.
  _flame->SetLocalScale(full * spark);
  _growth = Tweens::Scale(*_flame, full, growthSeconds).Ease(Ease::OutBack);
}

bool HewnCaveLustralAltar::CanInteract() const { return _rite && _rite->CanOffer(_index); }

void HewnCaveLustralAltar::Interact(IInteraction&, PlayerInteractor& interactor) {
  // Asks again, which also guards against a null `_rite`.
  if (CanInteract()) _rite->TryOffer(_index, interactor);
}

void HewnCaveLustralAltar::Describe(Fields& f) {
  f("lit", _lit);
  f("flame", _flame);
  f("steam", _steam);
}
