// One mastery tree, in which the player spends his points or takes them back for gold. Both are tentative until he
// applies them; closing the window discards them.
#pragma once
#include <vector>

#include "game/ui/kit/widgets/ui_alert.hpp"
#include "game/ui/kit/windows/asks_player.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/masteries/tree/ui_mastery_skill_presenter.hpp"

class MasteryData;
class MasteryTreeZoom;
class PointerClickHandler;
class PricePresenter;
class UILocalizedLabel;
class UIMasterySkillsSlotsSelection;
class UiScroll;
class Window_Masteries_ActiveMasterySlotIndicator;
class Window_Mastery_InfoPanel;

class Window_Mastery : public KorvaneWindow, public IAlertSource, public IAsksPlayer {
 public:
  using Mode = MasteryWindowMode;
  static Task<Ref<Window_Mastery>> OpenTree(Ptr<MasteryData> masteryData, Mode mode);

  void Initialize(Ptr<MasteryData> masteryData, Mode mode);  // before it opens
  void RegisterUndo(Callback<void()> action);
  int Count() const override;  // changes that aren't applied
  bool AwaitsAnswer() const override { return Count() > 0; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override { GoBack().Detach(); }

 private:
  void TempValueChangedDelayed();
  void ShowWithAnimations(UiButton& button, bool shown);
  Task<> LoadTree();
  void NodeClicked(UIMasterySkillPresenter& clicked);
  void ToggleSelection(UIMasterySkillPresenter& clicked);
  void TakeBackPoint(UIMasterySkillPresenter& clicked);
  void ClearSelection();
  void HideInfoButton();
  void Apply();
  void UndoOne();
  void UndoAll();
  void RememberTree();
  Task<bool> MayDiscard();  // if there are changes, asks the player; false if he wants to keep them
  Task<> GoBack();
  Task<> SeeAll();

  Ref<UiScroll> _scroll;
  Ref<PointerClickHandler> _sky;  // behind the nodes
  Ref<MasteryTreeZoom> _zoom;
  Ref<Window_Mastery_InfoPanel> _infoPanel;
  Ref<UIMasterySkillsSlotsSelection> _skillSlots;
  std::vector<Ref<Window_Masteries_ActiveMasterySlotIndicator>> _activeMasteries;
  Ref<UiButton> _seeAllMasteries, _apply, _undoOne;
  Ref<UILocalizedLabel> _title, _freePoints;
  Ref<PricePresenter> _downgradePricePresenter;
  Ref<SceneObject> _downgradeBackground;
  Ptr<Template> _downgradeVfx;
  Ptr<AudioEffect> _downgradeSfx, _purchaseSfx;

  Mode _mode = Mode::Upgrade;
  Ptr<MasteryData> _masteryData;
  std::vector<Ref<UIMasterySkillPresenter>> _presenters;
  std::vector<Callback<void()>> _undoActions;  // the latest at the end
};
