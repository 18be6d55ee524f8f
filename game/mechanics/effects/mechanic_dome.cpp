/*
 * Creates a sphere and drives its look through property overrides. A FadingDome has two phases,
 * both run by Tick(): it fades in until `_isSteady` stops the repainting, and after Lift() it
 * blends to the other colour, fades out and hides itself.
 */
#include "game/mechanics/effects/mechanic_dome.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/scene.hpp"

namespace {
constexpr Name DomeColorIds[] = {"_ShieldColor", "_FresnelColor2", "_IntersectionColor"},
               DomeOpacityId = "_FresnelScale2";
}

Ref<MeshRenderer> MechanicDome::Create(std::string name, Ptr<Material> material, Vec3 center, float radius) {
  if (!material) return nullptr;
  auto& dome = Scenes::Active().Create(std::move(name)).Add<MeshRenderer>();
  dome.Tf().SetPosition(center);
  // The scale is the diameter: a radius of 5 gives 10, which fits a sphere mesh 1 m wide.
  dome.Tf().SetLocalScale(Vec3::One * (2 * radius));
  dome.SetShape(Meshes::Sphere());
  dome.SetMaterial(std::move(material));
  dome.Shadows = ShadowCasting::Off;
  dome.ReceivesShadows = false;
  return &dome;
}

void MechanicDome::Paint(Ref<MeshRenderer> dome, PropertySet& look, Color color, float opacity) {
  if (!dome) return;
  const Material& material = *dome->Materials().front();
  look.Clear();
  for (Name id : DomeColorIds)
    if (material.Has(id)) look.Set(id, color);
  // The factor applies to the material's own value, not to the last override, so repeated calls
  // don't add up. A material without this property ignores the opacity.
  if (material.Has(DomeOpacityId)) look.Set(DomeOpacityId, material.Get<float>(DomeOpacityId) * opacity);
  dome->Override(look);
}

void FadingDome::Show(std::string name, Ptr<Material> material, Vec3 center, float radius, const Look& look) {
  Hide();
  _dome = MechanicDome::Create(std::move(name), std::move(material), center, radius);
  _look = look;
  _since = Time::Now();
  _isSteady = false;
  Tick();
}

void FadingDome::Lift(Color color, float seconds) {
  if (!_dome) return;
  _liftColor = color;
  _liftTime = seconds;
  _liftsUntil = Time::Now() + seconds;
  _isLifting = true;
  Tick();
}

void FadingDome::MoveTo(Vec3 center) {
  if (_dome) _dome->Tf().SetPosition(center);
}

void FadingDome::Tick() {
  if (!_dome) return;
  if (_isLifting) {
    TickLift();
  } else if (!_isSteady) {
    // With a FadeIn of 2 s and an Opacity of 0.8, the dome has 0.25 * 0.8 = 0.2 after 0.5 s.
    const float shown = _look.FadeIn > 0 ? Clamp01(float(Time::Now() - _since) / _look.FadeIn) : 1;
    MechanicDome::Paint(_dome, _painted, _look.Color, shown * _look.Opacity);
    _isSteady = shown >= 1;
  }
}

void FadingDome::TickLift() {
  // After 0.5 s of a 3 s lift, `gone` is 1/6 and `turned` 0.5: half the colour change is done, and
  // 5/6 of the opacity is left. A time of 0 counts as over, so Lift() itself then hides the dome.
  const float gone = _liftTime > 0 ? 1 - float(_liftsUntil - Time::Now()) / _liftTime : 1;
  if (gone >= 1) {
    Hide();
    return;
  }
  const float turned = Clamp01(3 * gone);  // the new colour is there after a third of the time
  const Color color = Lerp(_look.Color, _liftColor, turned * turned * (3 - 2 * turned));
  MechanicDome::Paint(_dome, _painted, color, _look.Opacity * (1 - Clamp01(gone)));
}

void FadingDome::Hide() {
  if (_dome) _dome->Object().Destroy();
  _dome = nullptr;
  // Otherwise the Tick() in the next Show() would go on with the old lift.
  _isLifting = false;
}
