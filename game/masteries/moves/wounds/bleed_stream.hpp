// The blood that runs from an enemy's wound. It follows the bone that was cut, and goes on for a while after the
// enemy's death.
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

  // Creates a stream as a child of the enemy. Until the first cut, the blood runs from the chest or, if there is none,
  // from the bone nearest to the body's centre. On a body without bones it runs from the centre itself, or from
  // `fallbackHeight` if there is no collider either.
  static BleedStream& Spawn(const Template& drips, AI& enemy, float fallbackHeight);

  void Bleed(float rate);  // drops a second
  void Cut(const AI& enemy, Ref<Collider> struck, Vec3 point, Vec3 normal);
  void Cut(Ref<Transform> bone, Vec3 point, Vec3 outward);
  void Stop(float fadeOut);                              // destroys the stream after `fadeOut` seconds
  void BleedOut(float rate, float time, float fadeOut);  // bleeds for `time` seconds, then calls Stop()
  void StopEmitting();

  Ref<Transform> Anchor() const { return _anchor; }
  Ref<ParticleSystem> Particles() const { return _particles; }
  bool IsBleedingOut() const { return _stopsAt < Infinity; }
  bool IsStopped() const { return _isStopped; }

  static Vec3 OutwardOf(Vec3 normal, Vec3 point, Vec3 centre);
  static float SegmentDistance(Vec3 from, Vec3 to, Vec3 point);
  static bool IsSpineOrChest(std::string_view bone);
  // The bone that the struck collider belongs to or, if there is none, the bone nearest to the point. If several are
  // equally near, the deepest in the hierarchy is returned.
  static Ref<Transform> WoundBoneOf(Ref<Collider> struck, const Transform& root, std::span<const Ref<Transform>> bones,
                                    Vec3 point);

  void OnLateFrame() override;
  void OnDisabled() override;

 private:
  void Follow();
  Ref<Transform> Reference() const { return _anchor ? _anchor : Ref<Transform>(Tf().Parent()); }

  Ref<Transform> _anchor;  // null: the enemy itself
  Ref<ParticleSystem> _particles;
  Vec3 _localPoint, _localAim = Vec3::Forward;  // in the space of the anchor
  float _fadeOut = 0;
  double _stopsAt = Infinity;
  bool _isStopped = false;
};
