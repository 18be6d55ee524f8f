// Achievements for what the hero does in certain places.
#include "engine/core/start_up.hpp"
#include "game/app/gameplay/gameplay.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/enemies/framework/spawning/encounter_watch.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/scripts/quest_scripts.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"

// For a crossing: the hero enters all of _activateTriggers, in any order, and none of _resetTriggers meanwhile.
class TheFirstToCrossAchievementUnlocker : public Component {
 public:
  void OnCreated() override {
    for (auto trigger : _activateTriggers)
      trigger->Activator.Activated.Add(this, [this, trigger] {
        AddUnique(_activated, trigger);
        UpdateAchievement();
      });
    for (auto trigger : _resetTriggers) trigger->Activator.Activated.Add(this, [this] { _activated.clear(); });
  }
  void Describe(Fields& f) override {
    f("activateTriggers", _activateTriggers, Fill::Required);
    f("resetTriggers", _resetTriggers);
    f("achievement", _achievement, Fill::Required);
  }

 private:
  void UpdateAchievement() const {
    const bool hasCrossed = _activated.size() >= _activateTriggers.size();
    if (hasCrossed) Facade::AchievementsProvider->Unlock(_achievement->ApiId()).Detach();
  }

  std::vector<Ref<GenericPlayerTrigger>> _activateTriggers, _resetTriggers, _activated;
  Ptr<AchievementIdData> _achievement;
};
REGISTER_TYPE(TheFirstToCrossAchievementUnlocker);

// Unlocks an achievement once all enemies of three groups of undead are dead at the same time.
class LetTheDeadRestAchievementUnlocker : public Component {
 public:
  static constexpr size_t GroupsNeeded = 3;
  static void Reset() { _cleared.clear(); }

  void OnCreated() override { _group.Counted.Add(this, &LetTheDeadRestAchievementUnlocker::NotifyCompleted); }
  void OnFirstFrame() override { _group.Begin(_spawners).Detach(); }
  void Describe(Fields& f) override {
    f("guid", _guid, Fill::Required);
    f("spawners", _spawners);
    f("achievement", _achievement, Fill::Required);
  }

 private:
  void NotifyCompleted() {
    if (_group.IsCleared())
      AddUnique(_cleared, _guid);
    else
      std::erase(_cleared, _guid);
    if (_cleared.size() >= GroupsNeeded) Facade::AchievementsProvider->Unlock(_achievement->ApiId()).Detach();
  }

  static inline std::vector<Guid> _cleared;  // groups whose enemies were all dead at the last count

  Guid _guid;
  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  EncounterWatch _group{this};
  Ptr<AchievementIdData> _achievement;
};
REGISTER_TYPE(LetTheDeadRestAchievementUnlocker);

static void ForgetGroupsWithTheWorld() {
  LetTheDeadRestAchievementUnlocker::Reset();
  Gameplay::Created.Add([](Gameplay&) { LetTheDeadRestAchievementUnlocker::Reset(); });
}
START_UP(BeforeFirstScene, &ForgetGroupsWithTheWorld);
