// How far the hero has come with a quest or with one of its steps.
#pragma once
#include "game/core/properties_container.hpp"

// A quest has its steps as members. The order of its states isn't checked here, but by the code that advances it.
struct Quest : PropertiesContainer {
  enum class States { None, Active, Completed, Failed };

  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<States> State{this, "State"};
  ObservableProperty<bool> Seen{this, "Seen"};  // in the quest log, since the state changed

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
  ObservableProperty<bool> Rewarded{this, "Rewarded"};  // the player has got it
};
struct SubQuestProgress : SubQuest {
  using SubQuest::SubQuest;
  ObservableProperty<int> Progress{this, "Progress"};  // how many of what the step asks for
};
