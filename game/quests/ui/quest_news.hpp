// A popup for each quest that has changed, two at once where there is room. They wait until all windows have closed.
#pragma once
#include <vector>

#include "game/ui/kit/overlays/popup_overlay.hpp"

class HudPlace;

// Belongs on the object of the `PopupOverlay`, which calls it.
class QuestNews : public Component, public IQuestNews {
 public:
  void Show(const Ptr<IQuestData>& quest) override;
  bool IsShowing(const Quest& quest) const override;

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  struct QuestPopup {
    Ref<Popup> Shown;
    Ref<const Quest> Of;
  };
  Ref<Popup> ModelFor(const IQuestData& quest) const;
  Task<> ShowQuest(Ptr<IQuestData> quest);
  void HoldWhatHasToWait();

  Ref<HudPlace> _questPopupsHolder;
  Ref<Popup> _questUpdated, _questCompleted, _questFailed;  // cloned for each popup
  std::vector<QuestPopup> _questPopups;
  static constexpr int MostAtOnce = 2;  // more would reach the list of interactions
  int _atOnce = MostAtOnce;
};
