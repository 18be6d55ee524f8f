// Builds a stage from its plan: places a template for each block, joins their doorways, and gives each block its
// identity and its enemies. It loads no block's scene.
#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/logic/layout/block_catalog.hpp"
#include "game/dungeons/logic/plan/day_plan.hpp"

class DungeonBlock;
class DungeonBlockCatalog;
class DungeonGenerationSettings;
class DungeonLevelStageSettings;

class DungeonGenerator : public Component {
 public:
  // For testing: all side branches get the enemy group whose name contains this text. Empty: they get their own.
  static inline std::string ForcedBranchFamily;

  // `StageLoading` is raised before a stage is placed. `StageLoadingEnded` is raised at once if that fails, and also
  // when the stage is destroyed.
  static inline Event<Ref<DungeonLevelStageSettings>> StageLoading;
  static inline Event<> StageLoadingEnded;

  Task<> GenerateAsync(Ref<DungeonLevelStageSettings> stage);

  // If the stage can't be laid out, tries up to eight other seeds.
  static StagePlan BuildEndless(StageKey key, uint64_t seed, const GenerationRules& rules, const IBlockCatalog& catalog,
                                const Layout* stageBefore);

  Ref<DungeonBlock> StartBlock() const { return _startBlock; }
  const std::shared_ptr<StagePlan>& Plan() const { return _plan; }
  const std::vector<Ref<DungeonBlock>>& Instances() const { return _instances; }  // in the order of the layout

  void OnDestroyed() override { StageLoadingEnded.RaiseLogged(); }

 private:
  Task<> GenerateDaily();
  Task<> GenerateEndless();
  void Place(std::shared_ptr<StagePlan> plan, const DungeonBlockCatalog& catalog);
  void Clear();
  std::vector<int> FamiliesOf(const Layout& layout) const;
  std::set<Guid> CommandersOf(const Layout& layout, const std::vector<int>& families) const;
  void JoinToParent(const PlacedBlock& placed);

  Ref<DungeonLevelStageSettings> _stage;
  Ptr<DungeonGenerationSettings> _generationSettings;
  std::shared_ptr<StagePlan> _plan;
  std::vector<Ref<DungeonBlock>> _instances;
  Ref<DungeonBlock> _startBlock;
};
