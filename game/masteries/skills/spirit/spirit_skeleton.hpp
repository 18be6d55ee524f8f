// A component of skeletons that fight for the hero. They deal a share of his damage, and are brought back when lost.
#pragma once
#include <optional>
#include <string_view>

#include "engine/math/vector.hpp"
#include "engine/scene/component.hpp"
#include "game/masteries/spirit/spirit_summon_nodes.hpp"

class AI;
class AsyncObjectSpawner;
class SceneObject;

class SpiritSkeleton : public Component {
 public:
  static constexpr int SkilledNodeLevel = 4;  // from this level on, skeletons parry and intercept
  static constexpr float FarDistance = 25;    // from the hero: a skeleton beyond it is lost
  // A skeleton farther from the hero than StuckDistance is lost, too, if it moves less than StuckMoveDistance in
  // StuckSeconds.
  static constexpr float StuckDistance = 10;
  static constexpr float StuckSeconds = 3, StuckMoveDistance = 1;

  // To raise a skeleton, call Prepare() with its spawner, then Apply() with the AI that was spawned.
  static void Prepare(AsyncObjectSpawner& spawner, SceneObject& hero, SummonedSkeletonType type);
  static SpiritSkeleton& Apply(AI& ai, SummonedSkeletonType type);

  static Vec3 CorpsePosition(const AI& corpse);
  static int NodeLevel(const ISummonSkeletonMasterySkillData& node);  // 1 at least
  static std::string_view TemplateOf(SummonedSkeletonType type);
  static int HitAmount(float share);  // this share of the hero's average damage

  bool BringBackIfLost();  // returns whether the skeleton was lost

  void OnFirstFrame() override { WatchForLoss().Detach(); }

 private:
  struct Headway {
    Vec3 Position;
    double Time;
  };
  Task<> WatchForLoss();
  bool IsStuck(Vec3 hero);

  Ref<AI> _ai;
  std::optional<Headway> _lastMove;
};
