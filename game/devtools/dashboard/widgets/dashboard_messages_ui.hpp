// A strip with the latest line of the log, and the number of the game's messages of each kind.
#pragma once
#include "engine/ui/ui_image.hpp"

class UiText;

class DashboardMessagesUI : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void UpdateUI();
  void ShowLast();
  Ref<UiImage> _lastMessageTypeIcon;
  Ref<UiText> _lastMessage, _infoCount, _warningCount, _errorCount;
  Ptr<Sprite> _logIcon, _warningIcon, _errorIcon;
};
