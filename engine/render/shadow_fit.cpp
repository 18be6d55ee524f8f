/*
 * Works out from where each shadow map looks, and how large its pixels are. PartOf() first cuts
 * the view down to the part that gets shadows. The sun then gets a fine map around a focus near
 * the camera and a coarse one for the whole part, the sky a map from straight above, and a lamp
 * one with perspective. Without a sun or lamp, FitShadows() leaves the views of their maps as they
 * were.
 */
#include "engine/render/camera_drawing.hpp"

namespace {
constexpr float FocusDistance = 9, NearWidth = 18, SkyWidth = 34;  // metres
constexpr float Behind = 80;  // metres towards the sun, where things cast shadows into the view too

struct Shadowed {  // the part of the view that gets shadows
  std::array<Vec3, 8> Corners;
  Vec3 Focus;  // shadows are finest around this point
};

Shadowed PartOf(const CameraView& view, float distance) {
  const Mat4 toWorld = Inverse(view.Projection * view.View);
  Shadowed part;
  Vec3 ahead;
  // The bits of i choose the corner: i = 1 is right and below, i = 2 left and above.
  for (size_t i = 0; i < 4; ++i) {
    auto corner = [&](float depth) {
      const Vec4 p = toWorld * Vec4{i & 1 ? 1.f : -1.f, i & 2 ? 1.f : -1.f, depth, 1};
      return Vec3{p.X, p.Y, p.Z} / p.W;
    };
    const Vec3 near = corner(-1), far = corner(1);
    const float length = Distance(near, far);
    part.Corners[i] = near;
    // Shortens each edge by itself: if it is 500 long and the distance is 60, the corner lies at
    // 0.12 of the edge.
    part.Corners[i + 4] = length > distance ? near + (far - near) * (distance / length) : far;
    ahead += (far - near) / 4;
  }
  part.Focus = view.Eye + Normalized(ahead) * FocusDistance;
  return part;
}

ShadowView Look(const Mat4& toLight, Vec3 center, float width, float near, float far, int pixels) {
  // The center moves in steps of whole pixels, or the edges of shadows would flicker as the camera
  // moves. With a width of 18 and 1800 pixels a step is 0.01, so 1.237 becomes 1.23.
  const float pixel = width / float(pixels);
  center.X = std::floor(center.X / pixel) * pixel;
  center.Y = std::floor(center.Y / pixel) * pixel;
  const Mat4 toClip{{{2 / width, 0, 0, 0},
                     {0, 2 / width, 0, 0},
                     {0, 0, 2 / (far - near), 0},
                     {-2 * center.X / width, -2 * center.Y / width, -(far + near) / (far - near), 1}}};
  return {.ToClip = toClip * toLight, .PixelSize = pixel};
}

void LookFromSun(const LightView& sun, const Shadowed& part, int pixels, ShadowView& near, ShadowView& far) {
  // A sun that is almost vertical would be parallel to Up, which leaves the rotation around its
  // direction undefined.
  const Vec3 up = std::abs(sun.Direction.Y) > 0.99f ? Vec3::Forward : Vec3::Up;
  const Mat4 toSun = Inverse(Mat4::Placed({}, Quat::Look(sun.Direction, up)));
  Bounds box = Bounds::Nothing();
  for (Vec3 corner : part.Corners) box = box.With(toSun.Point(corner));
  // Rounded up to whole metres, so that small changes of the box, say from 41.3 to 41.6, keep the
  // size of the pixels. Z grows away from the sun, so Behind is subtracted.
  const float width = std::ceil(std::max(box.Size().X, box.Size().Y)), from = box.Min.Z - Behind, to = box.Max.Z + 1;
  near = Look(toSun, toSun.Point(part.Focus), std::min(NearWidth, width), from, to, pixels);
  far = Look(toSun, box.Center(), width, from, to, pixels);
}

ShadowView LookFromSky(const Shadowed& part, int pixels) {
  const Mat4 toSky = Inverse(Mat4::Placed({}, Quat::Look(Vec3::Up * -1.f, Vec3::Forward)));
  const Vec3 below = toSky.Point(part.Focus);
  return Look(toSky, below, SkyWidth, below.Z - 40, below.Z + 40, pixels);
}

ShadowView LookFromLamp(const LightView& lamp, const Shadowed& part, int pixels) {
  constexpr float WidePoint = 1.9f;  // for point lights: the tangent of half the map's angle of view
  const bool isSpot = lamp.Kind == LightKind::Spot;
  const Vec3 direction = isSpot ? lamp.Direction : part.Focus - lamp.Position;
  // The tangent of the outer angle, as sine by cosine: CosOuter = 0.8 gives 0.6 / 0.8 = 0.75. The
  // lower limit of 0.1 avoids a division by zero for very wide spots.
  const float wide = isSpot ? std::sqrt(1 - lamp.CosOuter * lamp.CosOuter) / std::max(lamp.CosOuter, 0.1f) : WidePoint;
  const float near = 0.2f, far = std::max(lamp.Range, 1.f);
  const Mat4 toClip{{{1 / wide, 0, 0, 0},
                     {0, 1 / wide, 0, 0},
                     {0, 0, (far + near) / (far - near), 1},
                     {0, 0, -2 * far * near / (far - near), 0}}};
  const Mat4 toLamp = Inverse(Mat4::Placed(lamp.Position, Quat::Look(direction)));
  // The map is 2 * distance * wide across, so this is the size of a pixel at half the range.
  return {.ToClip = toClip * toLamp, .PixelSize = far * wide / float(pixels)};
}
}  // namespace

void FitShadows(CameraView& view, const LightView* sun, const LightView* lamp, const RenderQuality& quality) {
  const Shadowed part = PartOf(view, quality.ShadowDistance);
  auto map = [&](ShadowMap which) -> ShadowView& { return view.Shadows[size_t(which)]; };
  if (sun) LookFromSun(*sun, part, quality.SunShadowSize, map(ShadowMap::Near), map(ShadowMap::Far));
  map(ShadowMap::Sky) = LookFromSky(part, quality.SunShadowSize / 4);
  if (lamp) map(ShadowMap::Lamp) = LookFromLamp(*lamp, part, quality.OtherShadowSize);
}
