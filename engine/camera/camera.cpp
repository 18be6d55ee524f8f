#include "engine/camera/camera.hpp"

#include "engine/data/types.hpp"
#include "engine/render/rendering.hpp"

REGISTER_TYPE(Camera);

static std::vector<Camera*>& Switched() {
  static auto& all = *new std::vector<Camera*>;
  return all;
}
const std::vector<Camera*>& Camera::All() {
  auto& all = Switched();  // in order already, but for what changed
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

Mat4 Camera::ViewMatrix() const { return Inverse(Mat4::Placed(Tf().Position(), Tf().Rotation())); }

Mat4 Camera::ProjectionMatrix() const {
  float n = NearPlane, f = FarPlane, depth = f - n;
  if (Orthographic) {
    float height = OrthographicSize, width = height * Aspect();
    return {{{1 / width, 0, 0, 0}, {0, 1 / height, 0, 0}, {0, 0, 2 / depth, 0}, {0, 0, -(f + n) / depth, 1}}};
  }
  float scale = 1 / std::tan(ToRadians(FieldOfView) / 2);
  return {{{scale / Aspect(), 0, 0, 0}, {0, scale, 0, 0}, {0, 0, (f + n) / depth, 1}, {0, 0, -2 * f * n / depth, 0}}};
}

Vec3 Camera::ToViewport(Vec3 world) const {
  Vec3 seen = ViewMatrix().Point(world);
  Vec4 clip = ProjectionMatrix() * Vec4{seen.X, seen.Y, seen.Z, 1};
  float w = std::abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
  return {clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, seen.Z};
}
Vec3 Camera::ToScreen(Vec3 world) const {
  Vec3 share = ToViewport(world);
  Vec2 size = PixelSize();
  return {share.X * size.X, share.Y * size.Y, share.Z};
}

Ray Camera::ScreenRay(Vec2 pixel) const {
  Vec2 share = pixel / PixelSize() * 2 - Vec2{1, 1};
  Mat4 toWorld = Inverse(ProjectionMatrix() * ViewMatrix());
  auto at = [&](float depth) {
    Vec4 p = toWorld * Vec4{share.X, share.Y, depth, 1};
    return Vec3{p.X, p.Y, p.Z} / p.W;
  };
  Vec3 near = at(-1);
  return {near, Normalized(at(1) - near)};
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
