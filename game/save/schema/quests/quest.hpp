// How far the hero has come with a quest or with one of its steps.
#pragma once
#include "game/core/properties_container.hpp"

// A quest's steps are its members. QuestsManager::UpdateQuest checks the order of the states; this class doesn't.
struct Quest : PropertiesContainer {
  enum class States { None, Active, Completed, Failed };

  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<States> State{this, "State"};
  ObservableProperty<bool> Seen{this, "Seen"};  // the player has seen the quest in the log since it or a step changed

  bool IsActive() const { return State == States::Active; }
  bool IsCompletedSuccessfully() const { return State == States::Completed; }
  bool IsFailed() const { return State == States::Failed; }
  bool IsEnded() const { return IsCompletedSuccessfully() || IsFailed(); }
};

struct SubQuest : Quest {
  using Quest::Quest;
};
struct SubQuestWithReward : SubQuest {
  using SubQuest::SubQuest;
  ObservableProperty<bool> Rewarded{this, "Rewarded"};  // the player has received the reward
};
struct SubQuestProgress : SubQuest {
  using SubQuest::SubQuest;
  ObservableProperty<int> Progress{this, "Progress"};  // how many of the required things are done
};
