// The list of what the hero could do where he stands. His PlayerInteractor determines its order and its selection.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class IInteraction;
class PlayerInteractor;
class UIInteractionPresenter;
class UiScroll;

class UIInteractionsPanel : public Component {
 public:
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateList();
  void UpdateSelection();
  UIInteractionPresenter& TakeRow(Ref<IInteraction> interaction);
  void CentreSelectedRow();

  Ref<Transform> _interactionsContent;
  Ref<UIInteractionPresenter> _interactionPresenter;  // cloned for each row
  Ref<UiScroll> _scrollRect;
  Ref<SceneObject> _howToChoose;  // shown if there is more than one interaction

  Ref<PlayerInteractor> _interactor;
  std::vector<Ref<UIInteractionPresenter>> _presenters, _pool;  // the shown rows in their order, and hidden ones
  bool _needsScrollUpdate = false;
};
