/*
 * Estimates ambient light and sun visibility at a point by casting physics rays from a world grid
 * of probes. At() blends the four probes around the point, and ProbeIn() measures each on first
 * use and caches it in a fixed table. A result holds until another cell takes its slot or the
 * round advances, which happens at the static reset and whenever a scene is loaded or unloaded.
 */
#include "engine/render/light_probes.hpp"

#include <array>

#include "engine/core/start_up.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/atmosphere.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/scene.hpp"

namespace {
constexpr float ProbeSpacing = 2, ProbeStorey = 1, ProbeSight = 40;  // metres

struct MeasuredProbe {
  std::array<int, 3> Cell{};
  uint32_t Round = 0;
  float Sky = 1, Sun = 1;  // how much of each is seen from there, 0 to 1
};
std::array<MeasuredProbe, 2048> measuredProbes;  // a cache: a probe replaces another with the same hash
uint32_t probeRound = 1;

bool IsOpenTowards(Vec3 from, Vec3 direction) {
  return !Physics::Ray(from, direction, ProbeSight, ProjectSettings::Ground, Triggers::Ignore);
}

MeasuredProbe ProbeIn(std::array<int, 3> cell) {
  // Different cells can share a slot, so the cell is compared as well as the round. Unused slots
  // have round 0, which doesn't match the starting round of 1.
  const uint32_t number = uint32_t(cell[0]) * 73856093u ^ uint32_t(cell[1]) * 19349663u ^ uint32_t(cell[2]) * 83492791u;
  MeasuredProbe& probe = measuredProbes[number % measuredProbes.size()];
  if (probe.Round == probeRound && probe.Cell == cell) return probe;

  constexpr float Out = 0.77f, Up = 0.64f;
  // Straight up and four directions about 40 degrees above the horizon, all roughly of length 1.
  // Sky is thus a multiple of 0.2.
  constexpr Vec3 Sky[]{{0, 1, 0}, {Out, Up, 0}, {-Out, Up, 0}, {0, Up, Out}, {0, Up, -Out}};
  const Vec3 place{float(cell[0]) * ProbeSpacing, float(cell[1]) * ProbeStorey, float(cell[2]) * ProbeSpacing};
  const auto open = std::ranges::count_if(Sky, [&](Vec3 direction) { return IsOpenTowards(place, direction); });
  const Light* sun = Light::Sun();
  // The sun shines along its forward axis, so the ray goes the opposite way. Without a sun the
  // probe counts as sunny.
  const bool isSunny = !sun || IsOpenTowards(place, -sun->Tf().Forward());
  probe = {cell, probeRound, float(open) / float(std::size(Sky)), isSunny ? 1.f : 0.f};
  return probe;
}

// Makes all cached probes stale at once without touching the table.
void ForgetProbes() { ++probeRound; }
void ForgetProbesAfterLoad(Scene&, bool) { ForgetProbes(); }
void ForgetProbesAfterUnload(Scene&) { ForgetProbes(); }
}  // namespace

START_UP(ResetStatics, [] {
  ForgetProbes();
  // Removing first keeps a single registration if this runs again.
  Scenes::Loaded.Remove(&ForgetProbesAfterLoad);
  Scenes::Loaded.Add(&ForgetProbesAfterLoad);
  Scenes::Unloaded.Remove(&ForgetProbesAfterUnload);
  Scenes::Unloaded.Add(&ForgetProbesAfterUnload);
});

AmbientProbe LightProbes::OfOpenSky() {
  const Atmosphere& air = Atmosphere::Current();
  return {air.SkyLight * air.SkyLight * air.Ambient, air.GroundLight * air.GroundLight * air.Ambient};
}

LightProbeSample LightProbes::At(Vec3 point) {
  const Vec2 inGrid = Vec2{point.X, point.Z} / ProbeSpacing;
  const int x = FloorToInt(inGrid.X), z = FloorToInt(inGrid.Y);
  // The probes used lie at least 0.25 and less than 1.25 metres above the point: height 0.1 takes
  // storey 1, height 0.8 storey 2. Storeys aren't blended.
  const int storey = CeilToInt(point.Y / ProbeStorey + 0.25f);  // a probe below the point might be under the ground
  float sky = 0, sun = 0;
  for (int right : {0, 1})
    for (int ahead : {0, 1}) {
      // Bilinear weights, which add up to 1: at 3.3 along X, the columns 3 and 4 get 0.7 and 0.3.
      const float share = (1 - std::abs(inGrid.X - float(x + right))) * (1 - std::abs(inGrid.Y - float(z + ahead)));
      const MeasuredProbe probe = ProbeIn({x + right, storey, z + ahead});
      sky += probe.Sky * share;
      sun += probe.Sun * share;
    }

  constexpr float ThrownBack = 0.35f;  // of the sky's light, reflected by whatever hides the sky
  const AmbientProbe open = OfOpenSky();
  // A fully hidden sky still leaves 0.35, and a sky seen to 0.4 gives 0.61.
  const float brightness = Lerp(ThrownBack, 1, sky);
  const Light* light = Light::Sun();
  // The sun's visibility goes into its own channel and the others stay 1; with channel -1 all four
  // do.
  auto in = [&](int channel) { return light && light->OcclusionChannel == channel ? sun : 1; };
  return {{open.Above * brightness, open.Below * brightness}, {in(0), in(1), in(2), in(3)}};
}
