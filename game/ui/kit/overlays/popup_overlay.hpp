// Shows messages from any part of the game: `Facade::Popup->ShowWarning(LocString("Master", "close"))`.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class IQuestData;
class Popup;
struct Quest;

// The part of the overlay that knows what a quest is.
class IQuestNews {
 public:
  virtual ~IQuestNews() = default;
  virtual void Show(const Ptr<IQuestData>& quest) = 0;
  virtual bool IsShowing(const Quest& quest) const = 0;
};

// While windows are open, warnings, errors and level-ups are shown over them, at the edge of the screen. News of quests
// wait until all windows are closed.
class PopupOverlay : public Component {
 public:
  void ShowWarning(LocString message);
  void ShowError(LocString message);
  void LevelUp(LocString message);
  Popup& Warning() const { return *_warning; }  // its Show returns a task, unlike ShowWarning

  void QuestUpdated(const Ptr<IQuestData>& quest) { Find<IQuestNews>()->Show(quest); }
  bool IsShowing(const Quest& quest) const { return Find<IQuestNews>()->IsShowing(quest); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Popup> _error, _warning, _levelUp;
};
