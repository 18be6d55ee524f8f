// Tells the player what he has just received: a line for each.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;

class Window_ReceivedItem : public KorvaneWindow {
 public:
  void Initialize(const std::vector<Ptr<IInventoryItem>>& rewards);
  void ShowPreRegisterThanks(bool shown) { _preRegisterThanks->SetActive(shown); }
  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> _presenter;  // the model of a line, with "icon", "title" and "count"; inactive
  Ref<SceneObject> _preRegisterThanks;
};
