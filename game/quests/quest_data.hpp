// Quests and their steps as the player sees them. These presenters never change the state of a quest.
#pragma once
#include <optional>
#include <vector>

#include "game/items/reward.hpp"
#include "game/save/schema/quests/quest.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"

enum class QuestStatus { None = 0, Any = -1, Active = 1, Completed = 2, Failed = 4 };
constexpr QuestStatus operator|(QuestStatus a, QuestStatus b) { return QuestStatus(int(a) | int(b)); }
constexpr bool Matches(QuestStatus status, QuestStatus filter) { return (int(status) & int(filter)) != 0; }

// What a quest and a step have in common.
class IQuestData : public Shared {
 public:
  virtual ::Quest& Quest() const = 0;  // in the save, except for quests that lead to ascensions
  virtual LocString Title() const = 0;
  QuestStatus Status() const;
};

// A step of a quest. While it is active, its pin is shown on the map, with the texts of the step. Pins are loaded and
// unloaded with their scenes.
class SubQuestData : public IQuestData {
 public:
  SubQuestData(::Quest& subQuest, LocString title, LocString description = {})
      : Description(std::move(description)), _subQuest(&subQuest), _title(std::move(title)) {}

  // Set by the quest that lists it, before `Initialize`.
  LocString Description;
  Callback<LocString()> CurrentDescription;  // replaces Description in the log, for texts that change
  std::string IndicatorName;                 // of its pin; may be empty
  Callback<void()> Locate;                   // LocateOnMap calls this instead of opening the map at the pin
  Callback<bool()> CanLocate;                // empty: counts as true if `Locate` is set
  bool IsUnfinished = false;                 // its part of the story isn't in the game yet

  ::Quest& Quest() const override { return *_subQuest; }
  LocString Title() const override { return _title; }
  LocString ShownDescription() const { return CurrentDescription ? CurrentDescription() : Description; }
  bool IsInDevelopment() const;  // unfinished, and the hero has come to where the story ends for now

  bool CanLocateOnMap() const;
  Task<> LocateOnMap();

  void Initialize();
  void Dispose();  // detaches the step from its pin

 private:
  Ref<GenericMapIndicatorPoint> Indicator() const;
  void SubscribeToIndicator();
  void UpdateIndicator();
  Task<> ShowInQuests();

  Ref<::Quest> _subQuest;
  LocString _title;
  Ptr<GenericMapIndicatorPoint::InfoData> _infoData;
  Ref<GenericMapIndicatorPoint> _subscribedIndicator;
  Subscription _disposer, _endOfWhole;
};

class QuestData : public IQuestData {
 public:
  using QuestStatus = ::QuestStatus;
  enum class Group { World, MerchantOrder, DungeonDaily };  // under which title the log lists it

  ::Quest& Quest() const final { return Store(); }
  virtual Group ListedUnder() const { return Group::World; }
  virtual bool KeepsStepOrder() const { return false; }                   // if false, completed steps are shown last
  virtual Task<std::vector<Reward>> LoadRewardsAsync() { co_return {}; }  // the rewards shown in the log
  Event<> NotesChanged;                               // the texts of its steps have changed, and must be read again
  const std::vector<Ptr<SubQuestData>>& SubQuests();  // created at the first call
  void DisposeSubQuests();

 protected:
  virtual ::Quest& Store() const = 0;
  virtual std::vector<Ptr<SubQuestData>> InternalSubQuests() = 0;

 private:
  std::optional<std::vector<Ptr<SubQuestData>>> _subQuests;
};
