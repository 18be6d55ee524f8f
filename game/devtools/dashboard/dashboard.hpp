// The dashboard in the console's window, which has a control for nearly every command, in groups; and the button that
// opens the console.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/template.hpp"
#include "engine/core/task.hpp"

class CommandInfoPanel;
class FloatingRectTransform;
class UiToggle;
class UiToggleGroup;

class Dashboard : public Component {
 public:
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Category {
    std::string Title;
    std::vector<std::string> Commands;
  };

  void WireFloatingButton();
  void ShowFloatingButton();
  Task<> Start();
  Task<> DeviseOrientationObserver();
  void CreateGroups();
  UiToggle& AddToggle(const std::string& title);
  void Show(std::span<const Category> categories, bool withHeaders);

  Ref<Transform> _content, _categoriesFilterContent;
  Ptr<Template> _groupTemplate, _categoryFilterTemplate;
  Ref<UiToggleGroup> _categoryGroup;
  Ref<FloatingRectTransform> _floatingOpenButton;
  Ref<CommandInfoPanel> _infoPanel;
  std::vector<Category> _categories;
  bool _updateDelayed = false;
};
