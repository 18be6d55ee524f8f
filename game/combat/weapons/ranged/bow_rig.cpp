/*
 * Poses a bow by a single number, the draw read each frame from its own animator: it sets the limb
 * angles and the nock's offset, and the string is then drawn as a ribbon through the tips and the
 * nock. Each pose starts from the rest position saved on creation, so offsets don't add up.
 */
#include "game/combat/weapons/ranged/bow_rig.hpp"

#include "engine/animation/animator.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"

REGISTER_TYPE(BowRig);

void BowRig::Describe(Fields& f) {
  Renderer::Describe(f);
  f("animator", _animator, Fill::Self);
  f("nock", _nock, Fill::Required);
  f("upperLimb", _upperLimb, Fill::Required);
  f("lowerLimb", _lowerLimb, Fill::Required);
  f("upperTip", _upperTip, Fill::Required);
  f("lowerTip", _lowerTip, Fill::Required);
  f("bend", _bend);
  f("pull", _pull);
  f("string", _string);
}

void BowRig::OnCreated() { _nockAtRest = _nock->LocalPosition(); }

void BowRig::OnFrame() {
  const float draw = Clamp01(_animator->Float(WeaponBow::DrawParameter));
  _upperLimb->SetLocalRotation(Quat::AngleAxis(-_bend * draw, Vec3::Right));
  _lowerLimb->SetLocalRotation(Quat::AngleAxis(_bend * draw, Vec3::Right));
  // With the default pull of 0.6, a draw of 0.5 moves the nock 0.3 from rest.
  _nock->SetLocalPosition(_nockAtRest + Vec3::Up * (_pull * draw));
}

void BowRig::Collect(SceneItems& items) {
  const Vec3 points[] = {_upperTip->Position(), _nock->Position(), _lowerTip->Position()};
  AddRibbon(items, *this, points, _string, false);
}
