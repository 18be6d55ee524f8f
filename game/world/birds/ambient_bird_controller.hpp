// A flock that keeps a few birds around the hero. It spawns them out of sight, and chooses where they land.
#pragma once
#include <span>
#include <vector>

#include "engine/scene/scene_object.hpp"

class AmbientBird;
class AmbientBirdGroundTarget;
class AmbientBirdPerchTarget;
class ParticleSystem;

// The birds are created once and reused. The flock checks one target a frame and one bird a second, so its cost doesn't
// grow with their number. Without a main camera no birds appear.
class AmbientBirdController : public Component {
 public:
  static std::span<const Ref<AmbientBirdController>> Instances();  // that are enabled
  static void SetSharedTrackTarget(Ref<Transform> target);         // null: flocks stay near the main camera

  float BirdScale() const { return _birdScale; }
  bool CollidesWithObjects() const { return _collideWithObjects; }
  std::span<const Ref<AmbientBird>> Birds() const { return _birds; }  // including inactive ones
  bool AreThereActiveTargets() const { return !_groundTargets.empty() || !_perchTargets.empty(); }

  void SpawnBird();
  void SpawnAmount(int amount);  // spawns one more than `amount`
  void Unspawn(AmbientBird& bird);
  void BirdFindTarget(AmbientBird& bird);
  void FeatherEmit(Vec3 position) const;

  void AllFlee() const;
  void AllPause();
  void AllUnPause();
  void Pause();  // resumes if the flock is already paused

  void OnEnabled() override;
  void OnFirstFrame() override { MakeBirds().Detach(); }
  void OnFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  Task<> MakeBirds();
  void UpdateTargets();
  void UpdateBirds();
  void ForEachActive(void (AmbientBird::*order)()) const;
  Vec3 TrackedPosition() const;
  static bool BirdOffCamera(Vec3 position);
  static std::optional<Vec3> FindPositionOffCamera();

  int _idealNumberOfBirds = 0, _maximumNumberOfBirds = 0;
  float _unspawnDistance = 10, _birdScale = 1;
  bool _collideWithObjects = true;
  LayerMask _groundLayer;
  std::vector<std::string> _species{"ambient_robin",   "ambient_blueJay",   "ambient_cardinal", "ambient_chickadee",
                                    "ambient_sparrow", "ambient_goldFinch", "ambient_crow"};

  std::vector<Ref<AmbientBird>> _birds;
  std::vector<Ref<AmbientBirdGroundTarget>> _groundTargets;  // those in range
  std::vector<Ref<AmbientBirdPerchTarget>> _perchTargets;
  Ref<ParticleSystem> _featherEmitter;
  int _activeBirds = 0;
  size_t _birdIndex = 0, _targetIndex = 0;  // to check next
  double _nextUpdate = 0;
  bool _pause = false;
};
