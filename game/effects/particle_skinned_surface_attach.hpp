// Glues the particles that a skin gives off to the bones nearest to them, so that frost and leaves move with the body.
#pragma once
#include <vector>

#include "engine/math/matrix.hpp"
#include "engine/scene/scene_object.hpp"

class ParticleSystem;
class SkinnedRenderer;

// Where the bones of one skin are. It stays on the skin's object for as long as any particle system needs it.
class SkinnedBoneMatrixProvider : public Component {
 public:
  static Ref<SkinnedBoneMatrixProvider> GetOrCreate(SkinnedRenderer& renderer);  // null for a skin without bones
  void Release();

  void SampleThisFrame();             // once a frame, however many call it
  int NearestBone(Vec3 point) const;  // a bone reaches from its joint to that of its first child
  const Mat4& BoneToWorld(int bone) const { return _bones[size_t(bone)].ToWorld; }

 private:
  struct Bone {
    Ref<Transform> Joint;
    int Child = -1;
    Mat4 ToWorld;
  };
  static std::vector<Bone> CollectBones(const SkinnedRenderer& renderer);

  Ref<SkinnedRenderer> _renderer;
  std::vector<Bone> _bones;
  std::optional<uint64_t> _sampledFrame;
  int _refCount = 0;
};

// Belongs on the object of a system whose shape is the surface of a skin. It makes the system simulate in world space,
// and uses `Custom2` of the particles.
class ParticleSkinnedSurfaceAttach : public Component {
 public:
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override { f("zeroVelocity", _zeroVelocity); }

 private:
  bool TryBindProvider(ParticleSystem& particles);
  void Unbind(ParticleSystem& particles);
  void Attach(ParticleSystem& particles);

  bool _zeroVelocity = true;
  Ref<SkinnedRenderer> _boundRenderer;
  Ref<SkinnedBoneMatrixProvider> _provider;
  Subscription _stepped;
};
