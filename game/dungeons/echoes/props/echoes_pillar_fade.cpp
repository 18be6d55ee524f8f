/*
 * Tests on a timer whether an enabled, solid collider of the pillar crosses a line from the hero
 * to the main camera, and changes the renderers only when the answer does. OnCreated stores their
 * shadow modes index for index, so that Show can give each one its own back.
 */
#include "game/dungeons/echoes/props/echoes_pillar_fade.hpp"

#include "engine/camera/camera.hpp"
#include "engine/physics/collider.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EchoesPillarFade);

void EchoesPillarFade::OnCreated() {
  constexpr bool AlsoInactive = true;
  _colliders = FindAllBelow<Collider>(AlsoInactive);
  for (const auto& renderer : _renderers) _shadows.push_back(renderer->Shadows);
}

void EchoesPillarFade::OnFrame() {
  if (_check.IsFired(_checkSeconds)) Show(Covers());
}

bool EchoesPillarFade::Covers() const {
  const auto hero = Facade::Player;
  const auto camera = Camera::Main();
  if (!hero || !camera) return false;
  return std::ranges::any_of(_eyeHeights, [&](float height) {
    // `way` leads from the hero to the camera, and its length limits the ray, so a collider behind
    // the camera doesn't count.
    const Vec3 eye = hero->Tf().Position() + Vec3::Up * height, way = camera->Tf().Position() - eye;
    return std::ranges::any_of(_colliders, [&](const auto& collider) {
      return collider && collider->Enabled() && !collider->IsTrigger() &&
             collider->Ray(eye, Normalized(way), Length(way));
    });
  });
}

void EchoesPillarFade::Show(bool clear) {
  // OnDisabled calls this too; the early return keeps it from uncovering renderers that weren't
  // covered.
  if (std::exchange(_isClear, clear) == clear) return;
  for (size_t i = 0; i < _renderers.size(); ++i) {
    const auto& renderer = _renderers[i];
    if (!renderer) continue;
    if (clear)
      renderer->Cover(_clear);
    else
      renderer->Uncover(_clear);
    renderer->Shadows = clear ? ShadowCasting::Off : _shadows[i];
  }
}

void EchoesPillarFade::Describe(Fields& f) {
  f("renderers", _renderers);
  f("clear", _clear, Fill::Required);
  f("checkSeconds", _checkSeconds);
  f("eyeHeights", _eyeHeights);
}
