#include "engine/camera/camera.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/render/rendering.hpp"

REGISTER_TYPE(Camera);

static std::vector<Camera*>& Switched() {
  static auto& all = *new std::vector<Camera*>;
  return all;
}
const std::vector<Camera*>& Camera::All() {
  auto& all = Switched();  // nearly sorted already: only new and changed cameras are out of order
  for (size_t i = 1; i < all.size(); ++i)
    for (size_t k = i; k > 0 && all[k]->Depth < all[k - 1]->Depth; --k) std::swap(all[k], all[k - 1]);
  return all;
}

void Camera::OnEnabled() { Switched().push_back(this); }
void Camera::OnDisabled() { std::erase(Switched(), this); }

Ref<Camera> Camera::Main() {
  for (Camera* camera : Switched())
    if (camera->IsMain) return camera;
  return nullptr;
}

Vec2 Camera::PixelSize() const {
  return Target ? Vec2{float(Target->Width()), float(Target->Height())} : Screen::Size();
}
float Camera::Aspect() const {
  Vec2 size = PixelSize();
  return size.X / size.Y;
}

Mat4 Camera::ViewMatrix() const {
  if (_view) return *_view;
  Pose toCamera = Inverse(Pose(Tf().Position(), Tf().Rotation()));
  return Mat4::Placed(toCamera.Position, toCamera.Rotation);
}

// Returns half the width and height of what is seen at a distance of 1, or at any distance if the view is orthographic.
Vec2 Camera::HalfView() const {
  float height = Orthographic ? OrthographicSize : std::tan(ToRadians(FieldOfView) / 2);
  return {height * Aspect(), height};
}

Mat4 Camera::ProjectionMatrix() const {
  float n = NearPlane, f = FarPlane, depth = f - n;
  Vec2 half = HalfView();
  if (Orthographic)
    return {{{1 / half.X, 0, 0, 0}, {0, 1 / half.Y, 0, 0}, {0, 0, 2 / depth, 0}, {0, 0, -(f + n) / depth, 1}}};
  return {{{1 / half.X, 0, 0, 0}, {0, 1 / half.Y, 0, 0}, {0, 0, (f + n) / depth, 1}, {0, 0, -2 * f * n / depth, 0}}};
}

Vec3 Camera::ToViewport(Vec3 world) const {
  Vec3 seen = ViewMatrix().Point(world);
  Vec2 half = HalfView();
  float width = Orthographic ? 1 : std::abs(seen.Z) < 1e-6f ? 1e-6f : seen.Z;
  return {(seen.X / half.X / width + 1) / 2, (seen.Y / half.Y / width + 1) / 2, seen.Z};
}
Vec3 Camera::ToScreen(Vec3 world) const {
  Vec3 share = ToViewport(world);
  Vec2 size = PixelSize();
  return {share.X * size.X, share.Y * size.Y, share.Z};
}

Ray Camera::ScreenRay(Vec2 pixel) const {
  Vec2 at = (pixel / PixelSize() * 2 - Vec2{1, 1}) * HalfView();
  Vec3 way = Orthographic ? Vec3::Forward : Vec3{at.X, at.Y, 1};
  Vec3 start = Orthographic ? Vec3{at.X, at.Y, NearPlane} : way * NearPlane;
  Mat4 toWorld = _view ? Inverse(*_view) : Mat4::Placed(Tf().Position(), Tf().Rotation());
  return {toWorld.Point(start), Normalized(toWorld.Direction(way))};
}

void Camera::Render() { Render::Draw(*this); }

void Camera::Describe(Fields& f) {
  f("cullingMask", CullingMask);
  f("fieldOfView", FieldOfView);
  f("nearPlane", NearPlane);
  f("farPlane", FarPlane);
  f("orthographic", Orthographic);
  f("orthographicSize", OrthographicSize);
  f("clear", Clear);
  f("background", Background);
  f("depth", Depth);
  f("target", Target);
  f("isMain", IsMain);
}

void Camera::Validate(Checker& check) const {
  check.Expect(FieldOfView > 0 && FieldOfView < 180, "has a field of view that isn't between 0 and 180 degrees");
  check.Expect(OrthographicSize > 0, "sees an area without size");
  check.Expect(NearPlane < FarPlane && (Orthographic || NearPlane > 0),
               "has a near plane that isn't before its far one");
}
