// The crypt of the bone tide: decoys outside, chests within, and statues that come alive when the hero goes for the
// treasure.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/enemies/framework/boss_overlay_data.hpp"
#include "game/enemies/framework/spawning/encounter_watch.hpp"

class AchievementIdData;
class BossAreaTrigger;
class Gates;
class GenericPlayerTrigger;
class LootChest;
class MarbleStatueEnemyActivator;
class SceneObject;
struct TheBoneTide;

// When all decoys are dead, the hero can go for the reward. The statues wake when he then touches a gate or a chest, or
// at his next visit. Together they count as one boss.
class MarbleStatueTempleActivator : public Component, public IBossOverlayData {
 public:
  LocString Title() const override { return {"Master", "The Marble Phalanx"}; }
  LocString SubTitle() const override { return {"Master", "Stone Sentinels"}; }
  bool IsAlive() const override;
  Ref<::Health> Health() const override { return nullptr; }
  std::span<const Ref<::Health>> AdditionalHealths() const override { return _sentinels.Spawned(); }

  void OnCreated() override { Begin().Detach(); }
  void Describe(Fields& f) override;

 private:
  static TheBoneTide& Quest();

  Task<> Begin();
  bool AreDecoysPast() const;
  void WatchFights();

  void TryCompletePayment();
  void TryActivateRewardQuest();
  Task<> TryActivateStatues();
  void TryCompleteSentinelsQuest();
  void TargetPlayerWithSentinels();

  std::vector<Ref<Gates>> _gates;
  std::vector<Ref<LootChest>> _chests;
  std::vector<Ref<MarbleStatueEnemyActivator>> _activators;
  Ref<SceneObject> _decoyEnemies;
  Ref<GenericPlayerTrigger> _statuesTrigger;
  Ref<BossAreaTrigger> _bossAreaTrigger;
  std::vector<Ref<SceneObject>> _toDeactivate;
  Ptr<AchievementIdData> _achievement;

  EncounterWatch _decoys{this}, _sentinels{this};
};
