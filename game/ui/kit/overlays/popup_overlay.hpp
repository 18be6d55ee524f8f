// The messages that anybody may show: `Facade::Popup->ShowWarning(LocString("Master", "close"))`.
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

// Warnings, errors and the new level play over windows, at the edge of the screen. News of quests wait until all
// windows have closed.
class PopupOverlay : public Component {
 public:
  void ShowWarning(LocString message);
  void ShowError(LocString message);
  void LevelUp(LocString message);
  Popup& Warning() const { return *_warning; }  // to await its Show

  void QuestUpdated(const Ptr<IQuestData>& quest) { Find<IQuestNews>()->Show(quest); }
  bool IsShowing(const Quest& quest) const { return Find<IQuestNews>()->IsShowing(quest); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<Popup> _error, _warning, _levelUp;
};
