// A popup for each quest that has changed. They wait until all windows have closed.
#pragma once
#include <vector>

#include "game/ui/kit/overlays/popup_overlay.hpp"

class UiRect;

// Beside the `PopupOverlay`, through which it is called.
class QuestNews : public Component, public IQuestNews {
 public:
  void Show(const Ptr<IQuestData>& quest) override;
  bool IsShowing(const Quest& quest) const override;

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct QuestPopup {
    Ref<Popup> Shown;
    Ref<const Quest> Of;
  };
  Ref<Popup> ModelFor(const IQuestData& quest) const;
  Task<> ShowQuest(Ptr<IQuestData> quest);
  void HoldWhatHasToWait();

  Ref<UiRect> _questPopupsHolder;
  Ref<Popup> _questUpdated, _questCompleted, _questFailed;  // models
  std::vector<QuestPopup> _questPopups;
};
