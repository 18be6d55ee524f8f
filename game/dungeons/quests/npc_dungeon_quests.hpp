// Belongs to a person whom a dungeon's quests lead to. Adds an entry to his list of interactions for as long as he has
// something to say about the dungeon. Each use is one line, and with the last one the quest goes on.
#pragma once
#include "game/dungeons/quests/dungeon_quest_line.hpp"
#include "game/npcs/additional_interaction.hpp"
#include "game/ui/windows/dialogue/dialogue_token.hpp"

class NpcInteractableBase;

class NpcDungeonQuests : public Component, public IAdditionalInteraction {
 public:
  enum class Branch { None, Ask, Key, Daily };
  Branch CurrentBranch() const;

  Ref<IInteractable> Interactable() override;
  LocString Name() const override;
  Task<Ptr<Sprite>> IconProvider() override;
  int SortingOrder() const override { return 1; }
  void Interact(PlayerInteractor&) override { Talk().Detach(); }

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  const DungeonQuestLine* Line() const { return DungeonQuestLine::Of(_dungeon); }
  int LineCount(Branch branch) const;
  ObservableProperty<int>& Heard(Branch branch) const;
  std::string KeyOf(Branch branch, int index) const;

  void Refresh();
  Task<> Talk();
  Task<> Finish(Branch branch);
  void StopTalking();
  void OnPlayerDetected(PlayerInteractor&);
  Task<> OnPlayerLost(PlayerInteractor&);
  void OnQuestUpdated(Quest&) { Refresh(); }

  Ref<NpcInteractableBase> _npc;
  Ptr<DungeonSettings> _dungeon;
  CancelSource _talk;
};
