// The controls of the commands with the same prefix, below a header that folds them away.
#pragma once
#include "game/devtools/dashboard/command_presenter.hpp"
#include "game/devtools/dashboard/widgets/control_kind.hpp"

class DashboardLayout;
class UiLayoutElement;
class UiToggle;

class DashboardGroup : public Component {
 public:
  Event<const MemberCommand&> InfoRequested;

  void Initialize(const std::string& title, std::span<const std::string> commands, bool showHeader);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Unfold(bool open);
  void AddPresenter(const MemberCommand& command);

  Ref<UiToggle> _toggle;
  Ref<DashboardLayout> _layout;
  Ref<UiText> _title;
  Ref<SceneObject> _header;
  Ref<UiLayoutElement> _element;
  ControlTemplates _presenters;
  Ptr<Sprite> _methodIcon, _fieldIcon, _propertyIcon;
};
