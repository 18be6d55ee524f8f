#include "engine/render/camera_drawing.hpp"

ShadowView FitShadow(const CameraView& view, Vec3 lightDirection, float distance, int pixels) {
  // The corners of the part of the view that gets shadows.
  Mat4 toWorld = Inverse(view.Projection * view.View);
  Vec3 corners[8];
  for (int i = 0; i < 4; ++i) {
    auto corner = [&](float depth) {
      Vec4 p = toWorld * Vec4{i & 1 ? 1.f : -1.f, i & 2 ? 1.f : -1.f, depth, 1};
      return Vec3{p.X, p.Y, p.Z} / p.W;
    };
    Vec3 near = corner(-1), far = corner(1);
    float length = Distance(near, far);
    corners[i] = near;
    corners[i + 4] = length > distance ? near + (far - near) * (distance / length) : far;
  }
  Vec3 up = std::abs(lightDirection.Y) > 0.99f ? Vec3::Forward : Vec3::Up;
  Mat4 toLight = Inverse(Mat4::Placed({}, Quat::Look(lightDirection, up)));
  Bounds box = Bounds::Nothing();
  for (Vec3 corner : corners) box = box.With(toLight.Point(corner));

  // Whole metres wide, and in steps of pixels.
  float width = std::ceil(std::max(box.Size().X, box.Size().Y)), texel = width / float(pixels);
  Vec3 center = box.Center();
  center.X = std::floor(center.X / texel) * texel;
  center.Y = std::floor(center.Y / texel) * texel;
  constexpr float Behind = 80;  // what stands between the sun and the view throws shadows too
  float near = box.Min.Z - Behind, far = box.Max.Z + 1;
  Mat4 toClip{{{2 / width, 0, 0, 0},
               {0, 2 / width, 0, 0},
               {0, 0, 2 / (far - near), 0},
               {-2 * center.X / width, -2 * center.Y / width, -(far + near) / (far - near), 1}}};
  return {.ToClip = toClip * toLight, .TexelSize = texel};
}
