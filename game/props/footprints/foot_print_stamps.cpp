/*
 * Turns contacts with the ground into particles that look like prints and patches. A caller gets a
 * Ground from GroundAt or GroundBelow, which rule out steep and unknown ground, and hands it to
 * AddPrint or AddPatch. Both end in Emit, which picks one of five particle systems, places a
 * particle and packs the shape of the mark into its custom data. Marks on a platform or a body are
 * also listed in _carried, and Carry moves them along until their particle or their carrier is
 * gone.
 */
#include "game/props/footprints/foot_print_stamps.hpp"

#include "engine/particles/particle_renderer.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene.hpp"
#include "game/props/moving_platform.hpp"

namespace {
constexpr float SoleShare = 0.8f, WidthToLength = 0.5f;
constexpr float Lift = 0.01f, HeelToCenter = 0.06f, FitTolerance = 0.04f;  // metres
constexpr float MaxSlope = 40, SpinJitter = 4;                             // degrees
constexpr float SizeJitter = 0.04f, DotSizeJitter = 0.25f, StrengthJitter = 0.1f;

// The print of a left foot is the print of a right foot, turned upside down.
Vec3 RotationOf(Vec3 normal, Vec3 forward, bool mirrored) {
  // Seen from the other side, left and right swap, while forward still points to the toes.
  return Quat::Look(mirrored ? normal : -normal, forward).ToEuler();
}

// A platform above the collider comes before the collider's own body. Null means that the mark
// needs no carrying.
Ref<Transform> CarrierOf(const Collider& ground) {
  if (const auto platform = ground.FindAbove<MovingPlatform>()) return &platform->Tf();
  const auto body = ground.Body();
  return body ? &body->Tf() : nullptr;
}

// The kind of mark decides first: a push goes to Scuffs, and the end of a roll or a fall to
// Impacts, even on mud. Prints alone are sorted by surface.
FootPrintStamps::Buffer BufferOf(FootPrintStampKind kind, FootPrintKind surface) {
  if (kind == FootPrintStampKind::Push) return FootPrintStamps::Scuffs;
  if (kind != FootPrintStampKind::Print) return FootPrintStamps::Impacts;
  if (surface == FootPrintKind::Mud) return FootPrintStamps::Muds;
  return surface == FootPrintKind::Stain ? FootPrintStamps::Stains : FootPrintStamps::Pits;
}

Gradient FadingOut() {
  constexpr float FadesFrom = 0.6f;  // of its life
  Gradient fading(Color::White);
  // Opaque up to 0.6 of its life, then down to nothing: a mark that lasts 10 seconds starts to
  // fade after 6.
  fading.Alphas = {{0, 1}, {FadesFrom, 1}, {1, 0}};
  return fading;
}
}  // namespace

// The systems must stand in the order of Buffer, which is their index. CreateSystem reads
// _settings, so that member has to be declared before _systems.
FootPrintStamps::FootPrintStamps(Ptr<FootPrintsSettings> settings, const Layout& layout)
    : _settings(std::move(settings)),
      _systems{CreateSystem(layout, Pits, layout.Pit), CreateSystem(layout, Stains, layout.Stain),
               CreateSystem(layout, Scuffs, layout.Scuff), CreateSystem(layout, Impacts, layout.Crater),
               CreateSystem(layout, Muds, layout.Mud)} {}

Ref<ParticleSystem> FootPrintStamps::CreateSystem(const Layout& layout, Buffer buffer,
                                                  const Layout::Marks& marks) const {
  constexpr std::string_view Suffixes[] = {"Pits", "Stains", "Scuffs", "Impacts", "Mud"};
  // The slot stays null, and Emit, Clear and Dispose check for that.
  if (!marks.HeightMap) return nullptr;

  // A copy, because the values set below differ from buffer to buffer and must not reach the
  // shared material.
  const Ptr<Material> look = _settings->Material->Copy(marks.HeightMap->AssetName());
  look->Set("_HeightMap", marks.HeightMap);
  look->Set("_Stain", buffer == Stains ? 1.f : 0.f);
  look->Set("_Wet", buffer == Muds ? 1.f : 0.f);
  look->Set("_ViewBias", buffer == Muds ? _settings->MudDepthBias : 0.f);
  if (layout.Frames > 1) {
    Color bitsScale = look->Get<Color>("_BitsScale");
    bitsScale.R *= float(layout.Frames);
    look->Set("_BitsScale", bitsScale);
    look->Set("_Frames", float(layout.Frames));
  }

  Scene& scene = layout.Parent ? *layout.Parent->Object().InScene() : Scenes::Active();
  SceneObject& object = scene.Create(fmt::format("{}-{}", layout.Name, Suffixes[buffer]), layout.Parent, false);
  auto& system = object.Add<ParticleSystem>();
  // Marks must stay where they were made, even when the parent of the system moves.
  system.Main.Space = ParticleSpace::World;
  system.Main.MaxParticles = marks.Cap;
  // Nothing may appear by itself; particles come from the calls in Emit.
  system.Emission.Enabled = false;
  system.ColorOverLifetime = FadingOut();
  auto& renderer = object.Add<ParticleRenderer>();
  renderer.Facing = ParticleFacing::World;
  renderer.HasFrames = layout.Frames > 1;
  renderer.Shadows = ShadowCasting::Off;
  renderer.SetMaterial(look);
  // Switched on last, when both components are set up.
  object.SetActive(true);
  return &system;
}

LayerMask FootPrintStamps::GroundMask() { return Layers::Mask({"Default", "destructible", "skip-navmesh"}); }

bool FootPrintStamps::IsFlat(Vec3 normal) { return Angle(normal, Vec3::Up) <= MaxSlope; }

bool FootPrintStamps::IsSoft(const Ground& ground) const {
  return KindOf(ground) == FootPrintKind::Pit || KindOf(ground) == FootPrintKind::Mud;
}

const FootPrintsSettings::Surface& FootPrintStamps::SurfaceAt(const Ground& ground) const {
  return _settings->Surfaces[size_t(ground.Surface)];
}

int FootPrintStamps::SurfaceOf(Collider& ground) {
  if (const int* known = _surfaceByCollider.Find(&ground)) return *known;
  _surfaceByCollider.Prune();  // drops the colliders of unloaded squares of the world
  // Unknown ground is stored as -1, so that it isn't looked up again at the next contact.
  return _surfaceByCollider[&ground] = _settings->SurfaceIndex(_settings->SurfaceName(ground));
}

std::optional<FootPrintStamps::Ground> FootPrintStamps::GroundAt(const CastHit& hit) {
  const int surface = SurfaceOf(*hit.Collider);
  if (surface < 0 || !IsFlat(hit.Normal)) return std::nullopt;
  return Ground{hit, surface};
}

std::optional<FootPrintStamps::Ground> FootPrintStamps::GroundBelow(Vec3 position) {
  constexpr float Above = 0.4f, Reach = 1;
  // The ray starts 0.4 above the position and is 1 long, so it finds ground down to 0.6 below it.
  // The start above helps when a foot has sunk a little into the ground.
  const auto hit = Physics::Ray(position + Vec3::Up * Above, -Vec3::Up, Reach, _groundMask, Triggers::Ignore);
  return hit ? GroundAt(*hit) : std::nullopt;
}

// Lays the facing along the slope, moves the center from the heel towards the toes, and tests for
// room before anything is made. The small random changes come last, so the test uses the plain
// size.
bool FootPrintStamps::AddPrint(const Ground& ground, Foot foot) {
  constexpr float CenterToEnd = 0.45f;
  if (KindOf(ground) == FootPrintKind::None) return false;
  const Vec3 normal = ground.Hit.Normal, facing = Normalized(ProjectOnPlane(foot.Facing, normal));
  const Vec3 center = ground.Hit.Point + facing * (foot.Round ? 0 : HeelToCenter);
  // With a Length of 0.3 and a Size of 1, the tested ends lie 0.3 * 0.8 * 0.45 = 0.108 metres from
  // the center.
  if (!Fits(center, normal, facing * (SurfaceAt(ground).Length * SoleShare * foot.Size * CenterToEnd))) return false;

  // A round tip has no direction to keep, so it may turn freely; a foot strays by 4 degrees at
  // most.
  const float turn = foot.Round ? _random.Between(0, 360) : _random.Between(-SpinJitter, SpinJitter);
  foot.Facing = Quat::AngleAxis(turn, normal) * facing;
  foot.Size = Jittered(foot.Size, foot.Round ? DotSizeJitter : SizeJitter);
  foot.Strength = Jittered(foot.Strength, StrengthJitter);
  return Emit(FootPrintStampKind::Print, ground, center, foot);
}

// Whether there is ground below both ends: over an edge, half of the print would hang in the air.
bool FootPrintStamps::Fits(Vec3 center, Vec3 normal, Vec3 halfLength) const {
  constexpr float Above = 0.3f;
  auto isOnSurface = [&](Vec3 point) {
    // Looks from 0.3 above the surface to 0.3 below it. The height is then compared along the
    // normal, so a slope passes, but a step of 5 cm is over the tolerance.
    const auto hit = Physics::Ray(point + normal * Above, -normal, 2 * Above, _groundMask, Triggers::Ignore);
    return hit && std::abs(Dot(normal, hit->Point - center)) < FitTolerance;
  };
  return isOnSurface(center + halfLength) && isOnSurface(center - halfLength);
}

bool FootPrintStamps::AddPatch(FootPrintStampKind kind, const Ground& ground, Vec3 facing, bool jitter) {
  if (KindOf(ground) == FootPrintKind::None) return false;
  return Emit(kind, ground, ground.Hit.Point, {.Facing = facing, .Strength = jitter ? Jittered(1, StrengthJitter) : 1});
}

bool FootPrintStamps::Emit(FootPrintStampKind kind, const Ground& ground, Vec3 point, const Foot& foot) {
  const FootPrintsSettings::Surface& surface = SurfaceAt(ground);
  const Vec3 normal = ground.Hit.Normal, forward = Normalized(ProjectOnPlane(foot.Facing, normal));
  const Ref<ParticleSystem> system = _systems[BufferOf(kind, surface.Kind)];
  // The projected facing is zero when it points straight along the normal, and then the print has
  // no direction to lie in.
  if (!system || forward == Vec3::Zero) return false;

  const EmitOptions mark{.Position = point + normal * Lift,
                         .Velocity = Vec3::Zero,
                         .Size = SizeOf(kind, surface, foot),
                         .Rotation = RotationOf(normal, forward, foot.Mirrored),
                         .Tint = (surface.Tint * 0.5f).WithAlpha(surface.Opacity),
                         .Lifetime = surface.Lifetime * foot.Lifetime,
                         .Seed = ++_lastSeed};
  // Must come before Live().back(): if no particle was added, the last one belongs to an older
  // mark and would get this one's shape.
  if (system->Emit(1, mark) == 0) return false;
  const float searchDepth = _settings->MaskDepth + (surface.Kind == FootPrintKind::Mud ? _settings->MudDepthBias : 0);
  system->Live().back().Custom1 = ShapeOf(kind, surface, foot.Strength);
  system->Live().back().Custom2 = {searchDepth, float(foot.Frame), 0, 0};

  // The pose is kept in the carrier's space, so Follow can rebuild it wherever the carrier has
  // gone. Marks on still ground aren't listed and cost nothing in Carry.
  if (const auto carrier = CarrierOf(*ground.Hit.Collider))
    _carried.push_back({system, _lastSeed, carrier, carrier->ToLocal(*mark.Position), carrier->DirectionToLocal(normal),
                        carrier->DirectionToLocal(forward), foot.Mirrored});
  return true;
}

Vec3 FootPrintStamps::SizeOf(FootPrintStampKind kind, const FootPrintsSettings::Surface& surface,
                             const Foot& foot) const {
  switch (kind) {
    case FootPrintStampKind::Impact: return {_settings->ImpactSize, _settings->ImpactSize, 1};
    case FootPrintStampKind::RollEnd: return {_settings->RollEndSize, _settings->RollEndSize, 1};
    case FootPrintStampKind::Push: return {_settings->PushSize.X, _settings->PushSize.Y, 1};
    case FootPrintStampKind::Print: break;
  }
  const float scale = foot.Size * (surface.Kind == FootPrintKind::Mud ? _settings->MudSpread : 1);
  // A Length of 0.3 and a Width of 1 give a print 0.15 wide and 0.3 long; on mud both grow by
  // MudSpread. A round print ignores the Width of the surface.
  return Vec3{surface.Length * WidthToLength * (foot.Round ? 1 : surface.Width), surface.Length, 1} * scale;
}

Vec4 FootPrintStamps::ShapeOf(FootPrintStampKind kind, const FootPrintsSettings::Surface& surface,
                              float strength) const {
  if (surface.Kind == FootPrintKind::Stain) return {0, 0, 0, surface.Stain * strength};
  // The rows stand in the order of FootPrintStampKind, which is their index. Prints have factors
  // of 1, so they take depth and rim straight from the surface.
  const Vec2 depthAndRim[] = {{1, 1},
                              {_settings->PushDepth, _settings->PushRim},
                              {_settings->RollEndDepth, _settings->RollEndRim},
                              {_settings->ImpactDepth, _settings->ImpactRim}};
  const Vec2 factors = depthAndRim[size_t(kind)] * strength;
  return {factors.X * surface.Depth, factors.Y * surface.Rim, strength * surface.Packing, surface.Breakup};
}

// Follow both moves a mark and tells whether to keep it, so one pass does the moving and the
// clearing out.
void FootPrintStamps::Carry() { std::erase_if(_carried, std::not_fn(&Follow)); }

bool FootPrintStamps::Follow(const Carried& mark) {
  if (!mark.System) return false;
  const std::span<Particle> live = mark.System->Live();
  const auto particle = std::ranges::find(live, mark.Seed, &Particle::Seed);
  if (particle == live.end()) return false;
  if (!mark.Carrier) {
    // Ends the mark together with its carrier; otherwise it would hang where the carrier last was.
    particle->Age = 1;
    return false;
  }
  const Transform& carrier = *mark.Carrier;
  particle->Position = carrier.ToWorld(mark.Point);
  particle->Rotation =
      RotationOf(carrier.DirectionToWorld(mark.Normal), carrier.DirectionToWorld(mark.Forward), mark.Mirrored);
  return true;
}

// Takes away the marks but keeps the systems, so new marks can follow. Dispose destroys the
// systems as well.
void FootPrintStamps::Clear() {
  for (const auto system : _systems)
    if (system) system->Clear();
  _carried.clear();
}

void FootPrintStamps::Dispose() {
  for (const auto system : _systems)
    if (system) system->Object().Destroy();
  _carried.clear();
}
