// On every skeleton that fights for the hero: it deals a share of his damage, and is brought back when it gets lost.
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
  static constexpr int SkilledNodeLevel = 4;  // from which he parries and intercepts
  static constexpr float FarDistance = 25;    // from the hero: he is lost
  static constexpr float StuckDistance = 10;  // beyond it he must make headway
  static constexpr float StuckSeconds = 3, StuckMoveDistance = 1;

  // Whoever raises one prepares its spawner, and applies the rest to what has come.
  static void Prepare(AsyncObjectSpawner& spawner, SceneObject& hero, SummonedSkeletonType type);
  static SpiritSkeleton& Apply(AI& ai, SummonedSkeletonType type);

  static Vec3 CorpsePosition(const AI& corpse);
  static int NodeLevel(const ISummonSkeletonMasterySkillData& node);  // 1 at least
  static std::string_view TemplateOf(SummonedSkeletonType type);
  static int HitAmount(float share);  // of the hero's average damage now

  bool BringBackIfLost();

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
