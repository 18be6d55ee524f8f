// The list of what the hero could do where he stands. Its order and its selection are his interactor's.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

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
  UIInteractionPresenter& TakeRow();
  void CentreSelectedRow();

  Ref<Transform> _interactionsContent;
  Ref<UIInteractionPresenter> _interactionPresenter;  // the model of the rows
  Ref<UiScroll> _scrollRect;
  Ref<SceneObject> _howToChoose;  // told where there is a choice

  Ref<PlayerInteractor> _interactor;
  std::vector<Ref<UIInteractionPresenter>> _presenters, _pool;  // shown, in their order; and hidden
  bool _needsScrollUpdate = false;
};
