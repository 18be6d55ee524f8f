// Dark doubles of the hero in the middle of his swing. Each lunges at one enemy and fades.
#pragma once
#include <memory>
#include <vector>

#include "game/animation/hero_mesh_copy.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/mechanics/effects/ghost_paint.hpp"

class UM_TyrantSlayers_Conspiracy;

// The hero's pose is captured at most once a frame, however many doubles show it. All objects and meshes are reused.
class Accomplices {
 public:
  Accomplices(const UM_TyrantSlayers_Conspiracy& power, SceneObject& hero) : _power(power), _hero(hero) {}
  Accomplices(const Accomplices&) = delete;
  ~Accomplices();

  void Show(AI& enemy);  // starts a double that strikes `enemy`; replaces the oldest if there are too many
  void Animate();        // in every frame

 private:
  struct Snapshot {
    HeroMeshCopy Copy{"conspiracy-pose"};  // hidden: the doubles show its meshes
    Pose Hero;
    uint64_t Frame = 0;
  };
  struct Ghost {
    Ref<SceneObject> Root;
    std::vector<Ref<MeshRenderer>> Parts;
    std::shared_ptr<const Snapshot> Figure;
    Ref<AI> Enemy;
    double BornAt = 0;
    bool TriedSecondPose = false;
    Vec3 LocalSide;  // relative to the enemy's facing
    float Distance = 0;

    bool IsShown() const { return Root && Root->ActiveInTree(); }
  };

  Ghost* GhostFor(AI& enemy);
  std::shared_ptr<const Snapshot> SharedPose();
  void ShowPose(Ghost& ghost, std::shared_ptr<const Snapshot> pose) const;
  MeshRenderer& PartAt(Ghost& ghost, size_t index) const;
  void Animate(Ghost& ghost);
  static void Hide(Ghost& ghost);
  static Quat YawOf(const AI& enemy) { return Quat::AngleAxis(enemy.Tf().Rotation().ToEuler().Y, Vec3::Up); }

  const UM_TyrantSlayers_Conspiracy& _power;
  SceneObject& _hero;
  std::vector<Ghost> _ghosts;
  std::vector<std::shared_ptr<Snapshot>> _poses;
  GhostPaint _paint;
};
