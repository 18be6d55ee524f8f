// One row in the list of the log. A click shows or hides the stack trace of its record.
#pragma once
#include "engine/ui/ui_rect.hpp"
#include "game/devtools/console/log/logs_container.hpp"

class Sprite;
class UiButton;
class UiImage;
class UiText;
class UITheme;

class UILogPresenter : public Component {
 public:
  void Present(LogRecord& log, std::string_view search);
  LogRecord& Log() const { return *_log; }

  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  float Top() const { return Area().AnchoredPosition().Y; }  // Top and Bottom: in units above the list's upper edge
  float Bottom() const { return Top() - Area().Length(Axis::Y); }
  void MoveBy(float up) { Area().SetAnchoredPosition(Area().AnchoredPosition() + Vec2{0, up}); }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override { ShowStackTrace(); }
  void Describe(Fields& f) override;

 private:
  void OnClick();
  void ShowStackTrace();
  void UpdateTheme(const UITheme* theme);
  const Ptr<Sprite>& IconNow() const;

  Ref<UiButton> _button;
  Ref<UiText> _message, _stacktrace, _receivedTime;
  Ref<UiImage> _icon;
  Ptr<Sprite> _iconLog, _iconWarning, _iconError, _iconInput, _iconOutput;
  LogRecord* _log = nullptr;  // owned by LogsContainer; the list releases this row when the container is cleared
  bool _isExpanded = false;
};
