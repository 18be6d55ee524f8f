#include "engine/render/camera_drawing.hpp"

namespace {
constexpr float FocusDistance = 9, NearWidth = 18, SkyWidth = 34;  // metres
constexpr float Behind = 80;  // what stands between the sun and the view throws shadows too

ShadowView Look(const Mat4& toLight, Vec3 center, float width, float near, float far, int pixels) {
  float pixel = width / float(pixels);
  center.X = std::floor(center.X / pixel) * pixel;
  center.Y = std::floor(center.Y / pixel) * pixel;
  Mat4 toClip{{{2 / width, 0, 0, 0},
               {0, 2 / width, 0, 0},
               {0, 0, 2 / (far - near), 0},
               {-2 * center.X / width, -2 * center.Y / width, -(far + near) / (far - near), 1}}};
  return {.ToClip = toClip * toLight, .PixelSize = pixel};
}
}  // namespace

void FitShadows(CameraView& view, const LightView* sun, const LightView* lamp, const RenderQuality& quality) {
  const float distance = quality.ShadowDistance;
  const int pixels = quality.SunShadowSize;
  auto map = [&](ShadowMap which) -> ShadowView& { return view.Shadows[size_t(which)]; };

  // The corners of the part of the view that gets shadows.
  Mat4 toWorld = Inverse(view.Projection * view.View);
  Vec3 corners[8], ahead;
  for (int i = 0; i < 4; ++i) {
    auto corner = [&](float depth) {
      Vec4 p = toWorld * Vec4{i & 1 ? 1.f : -1.f, i & 2 ? 1.f : -1.f, depth, 1};
      return Vec3{p.X, p.Y, p.Z} / p.W;
    };
    Vec3 near = corner(-1), far = corner(1);
    float length = Distance(near, far);
    corners[i] = near;
    corners[i + 4] = length > distance ? near + (far - near) * (distance / length) : far;
    ahead += (far - near) / 4;
  }
  Vec3 focus = view.Eye + Normalized(ahead) * FocusDistance;

  if (sun) {
    Vec3 up = std::abs(sun->Direction.Y) > 0.99f ? Vec3::Forward : Vec3::Up;
    Mat4 toSun = Inverse(Mat4::Placed({}, Quat::Look(sun->Direction, up)));
    Bounds box = Bounds::Nothing();
    for (Vec3 corner : corners) box = box.With(toSun.Point(corner));
    float near = box.Min.Z - Behind, far = box.Max.Z + 1;
    float width = std::ceil(std::max(box.Size().X, box.Size().Y));
    map(ShadowMap::Near) = Look(toSun, toSun.Point(focus), std::min(NearWidth, width), near, far, pixels);
    map(ShadowMap::Far) = Look(toSun, box.Center(), width, near, far, pixels);
  }

  Mat4 toSky = Inverse(Mat4::Placed({}, Quat::Look(Vec3::Up * -1.f, Vec3::Forward)));
  Vec3 below = toSky.Point(focus);
  map(ShadowMap::Sky) = Look(toSky, below, SkyWidth, below.Z - 40, below.Z + 40, pixels / 4);

  if (lamp) {
    bool isSpot = lamp->Kind == LightKind::Spot;
    Vec3 direction = isSpot ? lamp->Direction : focus - lamp->Position;
    constexpr float WidePoint = 1.9f;  // of a lamp that shines all around: tangent of half the angle that is looked at
    float wide = isSpot ? std::sqrt(1 - lamp->CosOuter * lamp->CosOuter) / std::max(lamp->CosOuter, 0.1f) : WidePoint;
    float near = 0.2f, far = std::max(lamp->Range, 1.f);
    Mat4 toClip{{{1 / wide, 0, 0, 0},
                 {0, 1 / wide, 0, 0},
                 {0, 0, (far + near) / (far - near), 1},
                 {0, 0, -2 * far * near / (far - near), 0}}};
    Mat4 toLamp = Inverse(Mat4::Placed(lamp->Position, Quat::Look(direction)));
    map(ShadowMap::Lamp) = {.ToClip = toClip * toLamp, .PixelSize = far * wide / float(quality.OtherShadowSize)};
  }
}
