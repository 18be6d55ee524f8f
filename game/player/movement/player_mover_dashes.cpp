// Dashes, which last for a given time whatever animation plays, and the shadow that covers the hero meanwhile.
#include "engine/particles/particle_system.hpp"
#include "engine/physics/character_controller.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/player/movement/player_mover.hpp"

void PlayerMover::BeginDash() {
  _gravity = false;
  _isDashing = true;
}

void PlayerMover::EndDash() {
  _gravity = true;
  _isDashing = false;
  LastDashTime = Time::Now();
}

Task<> PlayerMover::Dash(Vec3 displacement, float duration) {
  BeginDash();
  Finally end{[&] { EndDash(); }};
  for (float left = duration; left > 0;) {
    const float step = std::min(float(Time::Delta()), left);  // so that the last frame doesn't carry the hero too far
    _mover->Move(displacement * (step / duration));
    left -= step;
    co_await Wait::NextFrame(this);
  }
}

Task<> PlayerMover::DashAlong(Callback<Vec3(float)> pointAt, float duration) {
  BeginDash();
  Finally end{[&] { EndDash(); }};
  for (float elapsed = 0; elapsed < duration && pointAt;) {
    elapsed = std::min(elapsed + float(Time::Delta()), duration);
    _mover->Move(pointAt(elapsed / duration) - Tf().Position());
    co_await Wait::NextFrame(this);
  }
}

Task<> PlayerMover::InShadow(AssetRef<Material> dashMaterial, Callback<Task<>()> dash) {
  if (_shadows++ == 0) _excludedOutsideShadow = _mover->ExcludeLayers();
  const int invulnerability = BeginInvulnerability();
  Finally leave{[&] {
    EndInvulnerability(invulnerability);
    if (--_shadows > 0) return;
    _mover->SetExcludeLayers(_excludedOutsideShadow);
    if (_dashVfx) _dashVfx->Stop();
    RestoreMaterials();
  }};
  if (_dashVfx) _dashVfx->Play();
  ReplaceAllMaterialsToDashMaterials(dashMaterial).Detach();
  _mover->SetExcludeLayers(_excludedOutsideShadow | _charactersCollisionLayers);
  if (dash) co_await dash();
}

Task<> PlayerMover::ShadowDash(AssetRef<Material> dashMaterial, Callback<Vec3(float)> pointAt, float duration) {
  return InShadow(dashMaterial, {this, [this, pointAt, duration] { return DashAlong(pointAt, duration); }});
}

Task<> PlayerMover::ReplaceAllMaterialsToDashMaterials(AssetRef<Material> dashMaterial) {
  const Ptr<Material> shadow = co_await dashMaterial.LoadSafe(&Object());
  if (!shadow || _shadows == 0) co_return;
  for (auto renderer : FindAllBelow<Renderer>()) {
    const bool isBody = renderer.As<MeshRenderer>() || renderer.As<SkinnedRenderer>();
    if (!isBody || !renderer->Enabled() || renderer->Object().Name == "direction") continue;
    if (_originalDashMaterials.Add(renderer, renderer->Materials()))
      renderer->SetMaterials(MaterialList(renderer->Materials().size(), shadow));
  }
}

void PlayerMover::RestoreMaterials() {
  for (auto& [renderer, materials] : _originalDashMaterials)
    if (renderer) renderer->SetMaterials(materials);
  _originalDashMaterials.Clear();
}
