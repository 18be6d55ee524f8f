/*
 * Draws the surroundings of a point into a panorama, unless a ready-made one is set. Creation
 * starts a task that waits for the main camera to come near, then renders one side of a cube per
 * frame with a temporary camera and copies each into the same panorama. Picture() creates that
 * target at the first request, so a caller may hold it before all sides are drawn.
 */
#include "engine/render/reflection_probe.hpp"

#include "engine/camera/camera.hpp"
#include "engine/core/core.hpp"
#include "engine/data/types.hpp"
#include "engine/render/material.hpp"
#include "engine/render/render_port.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(ReflectionProbe);

Bounds ReflectionProbe::Box() const { return Bounds::Around(Tf().Position(), Size); }

Ptr<Texture> ReflectionProbe::Picture() {
  if (Custom) return Custom;
  if (!_panorama) {
    // Four cube sides fit around the horizon and two from bottom to top, so the panorama keeps
    // about their sharpness: a Resolution of 64 gives 256 by 128 pixels.
    _panorama = Texture::CreateTarget(4 * Resolution, 2 * Resolution, PixelFormat::Rgba8, false);
    _panorama->Mips = false;
  }
  return _panorama;
}

void ReflectionProbe::OnCreated() {
  if (!Custom) DrawWhenNear().Detach();
}

// While the camera is farther away, the land around the probe may not be loaded yet, and the light may be that of
// another region.
bool ReflectionProbe::IsNearTheView() const {
  constexpr float Near = 20;
  const auto view = Camera::Main();
  return view && Box().Grown(Near).Contains(view->Tf().Position());
}

Task<> ReflectionProbe::DrawWhenNear() {
  // Angles in degrees: four turns about the upright axis, then the two views along it.
  constexpr Vec3 Sides[] = {{0, 0, 0}, {0, 90, 0}, {0, 180, 0}, {0, 270, 0}, {90, 0, 0}, {-90, 0, 0}};
  constexpr double SettlingSeconds = 0.5;
  co_await Wait::Until(this, [this] { return IsNearTheView(); });
  co_await Wait::Seconds(SettlingSeconds, this);

  const Ref<Camera> eye = &Object().InScene()->Create("eye", &Tf(), false).Add<Camera>();
  // With 90 degrees and a square target, the six views meet without gaps or overlap.
  eye->FieldOfView = 90;
  eye->Target = Texture::CreateTarget(Resolution, Resolution);
  const Ptr<Material> unfolding = Material::Create("panorama");
  for (const Vec3 side : Sides) {
    // Taken anew for each side, as the main camera may change between frames. Without one, the
    // last mask stays.
    if (const auto view = Camera::Main()) eye->CullingMask = view->CullingMask;
    eye->Tf().SetRotation(Quat::Euler(side));
    eye->Render();
    // Has to follow the rotation and precede the copy, since the shader gets the view matrix of
    // the side just rendered.
    unfolding->Set("_ToSide", eye->ViewMatrix());
    Render::Port().Copy(*eye->Target, *Picture(), unfolding.Get());
    co_await Wait::NextFrame(this);
  }
  eye->Object().Destroy();
}

void ReflectionProbe::Describe(Fields& f) {
  f("size", Size);
  f("resolution", Resolution);
  f("intensity", Intensity);
  f("custom", Custom);
}
