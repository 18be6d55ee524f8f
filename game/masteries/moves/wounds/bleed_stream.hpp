// The blood that runs from an enemy's wound. It stays at the bone that was cut, and outlives the enemy for a while.
#pragma once
#include <span>

#include "engine/assets/template.hpp"
#include "engine/math/vector.hpp"

class AI;
class Collider;
class ParticleSystem;

class BleedStream : public Component {
 public:
  static constexpr int FrameOrder = 10;  // after whatever bends the bones
  static constexpr float Tie = 0.001f;   // bones whose distances differ by less are equally near

  // A child of the enemy. Until the first cut it runs from the chest, or from whatever comes nearest to one; a body
  // without bones is as high as it is, or as `fallbackHeight` says.
  static BleedStream& Spawn(const Template& drips, AI& enemy, float fallbackHeight);

  void Bleed(float rate);  // drops a second
  void Cut(const AI& enemy, Ref<Collider> struck, Vec3 point, Vec3 normal);
  void Cut(Ref<Transform> bone, Vec3 point, Vec3 outward);
  void Stop(float fadeOut);                              // and it is gone after so many seconds
  void BleedOut(float rate, float time, float fadeOut);  // the same after some time, all by itself
  void StopEmitting();

  Ref<Transform> Anchor() const { return _anchor; }
  Ref<ParticleSystem> Particles() const { return _particles; }
  bool IsBleedingOut() const { return _stopsAt < Infinity; }
  bool IsStopped() const { return _isStopped; }

  static Vec3 OutwardOf(Vec3 normal, Vec3 point, Vec3 centre);
  static float SegmentDistance(Vec3 from, Vec3 to, Vec3 point);
  static bool IsSpineOrChest(std::string_view bone);
  // The bone that carries the struck collider, else the one nearest to the point, the deepest of those equally near.
  static Ref<Transform> WoundBoneOf(Ref<Collider> struck, const Transform& root, std::span<const Ref<Transform>> bones,
                                    Vec3 point);

  void OnLateFrame() override;
  void OnDisabled() override;

 private:
  void Follow();
  Ref<Transform> Reference() const { return _anchor ? _anchor : Ref<Transform>(Tf().Parent()); }

  Ref<Transform> _anchor;  // none: the enemy itself
  Ref<ParticleSystem> _particles;
  Vec3 _localPoint, _localAim = Vec3::Forward;  // in the space of the anchor
  float _fadeOut = 0;
  double _stopsAt = Infinity;
  bool _isStopped = false;
};
