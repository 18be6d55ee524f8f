/*
 * Holds particles to the bones of the skin that they come from. On each Stepped event, Attach
 * finds the skin through the system's shape, has the provider sample the bones, and then binds new
 * particles to their nearest bone or moves bound ones along with theirs. Systems on the same skin
 * share one provider, which counts its users, so each GetOrCreate that returns one must be matched
 * by the Release in Unbind.
 */
#include "game/effects/particle_skinned_surface_attach.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/skinned_renderer.hpp"

REGISTER_TYPE(ParticleSkinnedSurfaceAttach);

Ref<SkinnedBoneMatrixProvider> SkinnedBoneMatrixProvider::GetOrCreate(SkinnedRenderer& renderer) {
  for (const auto provider : renderer.FindAll<SkinnedBoneMatrixProvider>()) {
    // One object may hold providers for several skins, so the renderer has to match. One that is
    // being destroyed must not be handed out again.
    if (provider->Dying() || provider->_renderer.Get() != &renderer) continue;
    ++provider->_refCount;
    return provider;
  }
  std::vector<Bone> bones = CollectBones(renderer);
  if (bones.empty()) return nullptr;
  auto& made = renderer.Object().Add<SkinnedBoneMatrixProvider>();
  made._renderer = &renderer;
  made._bones = std::move(bones);
  made._refCount = 1;
  return &made;
}

std::vector<SkinnedBoneMatrixProvider::Bone> SkinnedBoneMatrixProvider::CollectBones(const SkinnedRenderer& renderer) {
  std::vector<Bone> bones;
  auto find = [&](Ref<Transform> joint) { return std::ranges::find(bones, joint, &Bone::Joint); };
  for (const Ref<Transform> joint : renderer.Bones)
    if (joint && find(joint) == bones.end()) bones.push_back({.Joint = joint});
  // The links need a second pass, because Child is an index into the finished list. The first
  // child that is itself a bone of the skin wins; a joint without one keeps -1 and is treated as a
  // point.
  for (Bone& bone : bones)
    for (Transform* child : bone.Joint->Children())
      if (const auto found = find(child); bone.Child < 0 && found != bones.end())
        bone.Child = int(found - bones.begin());
  return bones;
}

void SkinnedBoneMatrixProvider::Release() {
  if (--_refCount == 0) Destroy();
}

void SkinnedBoneMatrixProvider::SampleThisFrame() {
  // The exchange stores this frame's number and compares the old one, so the first caller in a
  // frame samples and the others return. A bone whose joint is gone keeps its last matrix.
  if (std::exchange(_sampledFrame, Time::Frame()) == Time::Frame()) return;
  for (Bone& bone : _bones)
    if (bone.Joint) bone.ToWorld = bone.Joint->ToWorldMatrix();
}

int SkinnedBoneMatrixProvider::NearestBone(Vec3 point) const {
  int nearest = 0;
  float least = Infinity;
  for (int i = 0; i < int(_bones.size()); ++i) {
    const int child = _bones[size_t(i)].Child;
    const Vec3 joint = BoneToWorld(i).Point({});
    const Vec3 along = child < 0 ? Vec3::Zero : BoneToWorld(child).Point({}) - joint;
    // How far along the bone its closest place to the point lies. With the joint at 0, the child
    // at 2 and the point at 3 on one line, 3 * 2 / 4 = 1.5 is clamped to 1, the child's end. The
    // floor under the divisor covers bones without length.
    const float share = Clamp01(Dot(point - joint, along) / std::max(LengthSquared(along), 1e-8f));
    if (const float distance = LengthSquared(point - joint - along * share); distance < least) {
      least = distance;
      nearest = i;
    }
  }
  return nearest;
}

void ParticleSkinnedSurfaceAttach::OnEnabled() {
  ParticleSystem& particles = *Find<ParticleSystem>();
  particles.Main.Space = ParticleSpace::World;
  _stepped = particles.Stepped.Subscribe(this, [this](ParticleSystem& stepped, float) { Attach(stepped); });
}

void ParticleSkinnedSurfaceAttach::OnDisabled() {
  _stepped = nullptr;
  if (const auto particles = Find<ParticleSystem>()) Unbind(*particles);
}

void ParticleSkinnedSurfaceAttach::Unbind(ParticleSystem& particles) {
  if (const auto provider = std::exchange(_provider, nullptr)) provider->Release();
  _boundRenderer = nullptr;
  // The stored numbers are indices into the old skin's bones and would pick wrong ones, or none,
  // in another skin's list.
  for (Particle& particle : particles.Live()) particle.Custom2 = {};
}

bool ParticleSkinnedSurfaceAttach::TryBindProvider(ParticleSystem& particles) {
  const auto skin = particles.Shape.Source.As<SkinnedRenderer>();
  if (particles.Shape.Kind != ParticleShapeKind::Surface || !skin) return false;
  if (skin != _boundRenderer) {
    Unbind(particles);
    // Remembered even if no provider comes back, so a skin without bones is not searched again at
    // each step.
    _boundRenderer = skin;
    _provider = SkinnedBoneMatrixProvider::GetOrCreate(*skin);
  }
  return bool(_provider);
}

// A particle carries its own binding: its position in the bone's space, and in W the bone's number, counted from 1.
void ParticleSkinnedSurfaceAttach::Attach(ParticleSystem& particles) {
  if (!TryBindProvider(particles)) return;
  SkinnedBoneMatrixProvider& bones = *_provider;
  bones.SampleThisFrame();
  for (Particle& particle : particles.Live()) {
    Vec4& binding = particle.Custom2;
    // A W of 0 means not yet bound, which is why bone 0 is stored as 1. A new particle stays where
    // it is in this step and follows its bone from the next.
    if (binding.W == 0) {
      const int bone = bones.NearestBone(particle.Position);
      const Vec3 local = Inverse(bones.BoneToWorld(bone)).Point(particle.Position);
      binding = {local.X, local.Y, local.Z, float(bone + 1)};
      continue;
    }
    particle.Position = bones.BoneToWorld(int(binding.W) - 1).Point({binding.X, binding.Y, binding.Z});
    if (_zeroVelocity) particle.Velocity = Vec3::Zero;
  }
}
