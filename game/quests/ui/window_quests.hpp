// The quest log: filters by status, the list, and the steps of the quest that is selected.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"

class IQuestData;
class UIQuestDetails;
class UIQuestStatusToggle;
class UIQuestsScroll;

class Window_Quests : public KorvaneWindow {
 public:
  void Initialize(Ptr<IQuestData> quest) { _quest = std::move(quest); }  // a quest or a step; call it before opening

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void OnOpening(WindowBase&);

  Ref<UIQuestsScroll> _scroll;
  Ref<UIQuestDetails> _details;
  std::vector<Ref<UIQuestStatusToggle>> _toggles;
  Ptr<IQuestData> _quest;
};
