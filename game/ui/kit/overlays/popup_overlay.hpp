// The messages that anybody may show: `Facade::Popup->ShowWarning(LocString("Master", "close"))`.
#pragma once
#include <vector>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class IQuestData;
class Popup;
class WindowStack;
struct Quest;

// Warnings, errors and the level play over windows. News of quests waits until all windows have closed.
class PopupOverlay : public Component {
 public:
  void ShowWarning(LocString message);
  void ShowError(LocString message);
  void LevelUp(LocString message);
  Popup& Warning() const { return *_warning; }  // to await its Show

  void QuestUpdated(Ptr<IQuestData> quest);
  bool IsShowing(const Quest& quest) const;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct QuestPopup {
    Ref<Popup> Shown;
    Ref<const Quest> Of;
  };
  Ref<Popup> ModelFor(const IQuestData& quest) const;
  Task<> ShowQuest(Ptr<IQuestData> quest);
  void OnWindowsChanged(const WindowStack& windows);

  Ref<Popup> _error, _warning, _levelUp;
  Ref<Transform> _questPopupsHolder;
  Ref<Popup> _questUpdated, _questCompleted, _questFailed;  // models
  std::vector<QuestPopup> _questPopups;
};
