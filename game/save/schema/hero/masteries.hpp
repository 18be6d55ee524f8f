// The trees of skills that the hero learns.
#pragma once
#include "game/core/items_container.hpp"

struct MasterySkill : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<int> Level{this, "Level"};
  // Chosen in the mastery window, not applied yet.
  ObservableProperty<int> TemporaryMasteryPoints{this, "TemporaryMasteryPoints", 0, SkipStorageAll};
  ObservableProperty<int> TemporaryRemoveMasteryPoints{this, "TemporaryRemoveMasteryPoints", 0, SkipStorageAll};
};
struct Mastery : AutoExpandItemsContainer<MasterySkill> {  // keyed by the Guid of the skill
  using AutoExpandItemsContainer::AutoExpandItemsContainer;
};

using MasterySkillsSlots = AutoExpandItemsContainer<ObservableProperty<std::string>>;

struct Masteries : AutoExpandItemsContainer<Mastery> {
  Masteries(PropertiesContainer* parent, MemberKey key);

  ObservableProperty<float> UiZoomMap{this, "UiZoomMap", 1};
  ObservableProperty<int> AvailableMasteriesCount{this, "AvailableMasteriesCount"};  // how many trees may be open
  ObservableProperty<int> FreePoints{this, "FreePoints"};
  ObservableProperty<int> TotalDowngradedPoints{this, "TotalDowngradedPoints"};  // all that were taken back for gold
  MasterySkillsSlots ActiveSkillSlots{this, "ActiveSkillSlots"};                 // skill Guids, or empty; keyed 1 to 3
  ObservableProperty<std::string> LastMasteryOpened{this, "LastMasteryOpened"};

  Mastery& Warfare() { return (*this)["Warfare"]; }
  Mastery& Defense() { return (*this)["Defense"]; }
  Mastery& Hunting() { return (*this)["Hunting"]; }
  Mastery& Spirit() { return (*this)["Spirit"]; }
  Mastery& Rogue() { return (*this)["Rogue"]; }

  // The price in gold of taking back this many more points, and of taking back one point after this many others.
  int GetDowngradePrice(int moveDowngradePoints) const;
  static int GetNextPointPrice(int alreadyRemovedCount);
};
