// Quests and their steps as the player reads them. Presenters never change a state.
#pragma once
#include <optional>
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "game/save/schema/quests/quest.hpp"

enum class QuestStatus { None = 0, Any = -1, Active = 1, Completed = 2, Failed = 4 };
constexpr QuestStatus operator|(QuestStatus a, QuestStatus b) { return QuestStatus(int(a) | int(b)); }
constexpr bool Matches(QuestStatus status, QuestStatus filter) { return (int(status) & int(filter)) != 0; }

// What a quest and a step have in common.
class IQuestData : public Shared {
 public:
  virtual ::Quest& Quest() const = 0;  // in the save
  virtual LocString Title() const = 0;
  QuestStatus Status() const;
};

class SubQuestData : public IQuestData {
 public:
  SubQuestData(::Quest& subQuest, LocString title, LocString description = {})
      : Description(std::move(description)), _subQuest(&subQuest), _title(std::move(title)) {}

  LocString Description;
  Callback<void()> Locate;     // shows it on the map
  Callback<bool()> CanLocate;  // none: whenever there is a way to

  ::Quest& Quest() const override { return *_subQuest; }
  LocString Title() const override { return _title; }
  bool CanLocateOnMap() const { return Locate && (!CanLocate || CanLocate()); }
  void LocateOnMap() const { Locate(); }

 private:
  Ref<::Quest> _subQuest;
  LocString _title;
};

class QuestData : public IQuestData {
 public:
  using QuestStatus = ::QuestStatus;
  enum class Group { World, MerchantOrder, DungeonDaily };  // under which title the log lists it

  ::Quest& Quest() const final { return Store(); }
  virtual Group ListedUnder() const { return Group::World; }
  virtual bool KeepsStepOrder() const { return false; }  // else completed steps are shown last
  const std::vector<Ptr<SubQuestData>>& SubQuests();     // made when they are first asked for

 protected:
  virtual ::Quest& Store() const = 0;
  virtual std::vector<Ptr<SubQuestData>> InternalSubQuests() = 0;

 private:
  std::optional<std::vector<Ptr<SubQuestData>>> _subQuests;
};
