// Opens the log at a quest when the player taps the popup with its news.
#pragma once
#include "engine/scene/component.hpp"

class IQuestData;
class Popup;
class UiButton;

class UIQuestPopup : public Component {
 public:
  void Initialize(Ptr<IQuestData> questData) { _questData = std::move(questData); }

  void OnCreated() override;
  void Describe(Fields& f) override {
    f("button", _button, Fill::Child);
    f("popup", _popup, Fill::Parent);
  }

 private:
  Task<> OpenLog();

  Ref<UiButton> _button;
  Ref<Popup> _popup;
  Ptr<IQuestData> _questData;
};
