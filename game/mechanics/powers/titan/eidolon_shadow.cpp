/*
 * Keeps a still copy of the hero's mesh in the scene, with a body that can be hit, and fades it in
 * and out by the clock. The first Stand builds the object through Create; later ones move it,
 * capture the pose anew and restart the times that Fade reads. Fade and Hide work on the copy made
 * there, so a Stand must have come first. Running out of time hides nothing by itself: the owner
 * asks IsOver and calls Hide.
 */
#include "game/mechanics/powers/titan/eidolon_shadow.hpp"

#include "engine/physics/character_controller.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/player.hpp"

void ShadowLook::Describe(Fields& f) {
  f("bodyRadius", BodyRadius);
  f("bodyHeight", BodyHeight);
  f("skippedRenderer", SkippedRenderer);
  f("shadowMaterial", Material);
  f("shadowColor", Body);
  f("shadowRimColor", Rim);
  f("shadowEmission", Emission);
  f("fadeIn", FadeIn);
  f("fadeOut", FadeOut);
  f("feathersTemplate", Feathers);
}

// The smaller share wins. With the default fades and a stay of 1 second, 0.06 s after the start
// gives min(0.5, 1) = 0.5, and 0.1 s before the end gives 0.5 again. A stay shorter than both
// fades together never reaches 1, and a fade time of 0 counts as done.
float ShadowLook::OpacityAt(double now, double shownAt, double until) const {
  auto share = [](double seconds, float of) { return of > 0 ? Clamp01(float(seconds) / of) : 1; };
  return std::min(share(now - shownAt, FadeIn), share(until - now, FadeOut));
}

void EidolonShadow::Create() {
  _object = &_hero.Object().InScene()->Create("eidolon-shadow", nullptr, false);
  _object->SetLayer(Layers::Index("player-controller"));
  auto& body = _object->Add<CapsuleCollider>();
  body.SetRadius(_look.BodyRadius);
  body.SetHeight(_look.BodyHeight);
  // Raised by half its height (0.7 for 1.4), so that the capsule stands on the object's origin.
  body.SetCenter(Vec3::Up * (_look.BodyHeight / 2));
  for (const Ref<Collider>& own : _hero.FindAll<Collider>()) Physics::IgnorePair(body, *own);

  auto& health = _object->Add<Health>();
  health.SetShowDamagePopups(false);
  health.SetImmortal(true);
  health.DamageValidation.Set(DamageValidationId::LastSelf, &health,
                              [](DamageValidationEventArgs& hit) { hit.ModifiedDamage = 0; });
  if (_look.Feathers) Clone(_look.Feathers->Root(), Place::Under(_object->Tf()));
  _copy = std::make_unique<HeroMeshCopy>("eidolon-shadow-body", &_object->Tf());
}

EidolonShadow::~EidolonShadow() {
  // The copy hangs on the object's transform, so it goes first.
  _copy.reset();
  if (_object) _object->Destroy();
}

void EidolonShadow::Stand(const Pose& at, double seconds) {
  if (!_object) Create();
  _object->Tf().SetPose(at.Position, at.Rotation);
  if (_look.Material) _copy->Capture(&_hero.Object(), _look.Material, _look.SkippedRenderer);
  _object->SetActive(true);
  _stands = true;
  _spot = at.Position;
  _shownAt = Time::Now();
  _until = _shownAt + seconds;
  // Sets the opacity for age 0 at once, so the copy doesn't appear with the paint of its last
  // stay.
  Fade();
}

void EidolonShadow::Fade() {
  _paint.Apply(_copy->Renderers(), _look.Body, _look.Rim, _look.Emission,
               _look.OpacityAt(Time::Now(), _shownAt, _until));
}

void EidolonShadow::Hide() {
  _stands = false;
  _copy->Hide();
  if (_object) _object->SetActive(false);
}
