// Shows a node of a mastery tree: whether it is learned, its level, and the lines to the nodes on which it depends.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class MasterySkillData;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiGroup;
class UiImage;
struct MasterySkill;

enum class MasteryWindowMode { Upgrade, Downgrade };  // points are spent, or taken back for gold

class UIMasterySkillPresenter : public Component {
 public:
  Event<UIMasterySkillPresenter&> Clicked;

  // To be called before OnCreated. The lines lead to the node's prerequisites, in their order; some may be null.
  void Initialize(MasterySkillData& mastery, std::vector<Ref<UiGraphic>> lines);

  void SetMode(MasteryWindowMode mode);
  bool IsSelected() const;
  void SetSelected(bool selected);  // in Downgrade mode, a node is selected while it may lose a point
  Ref<MasterySkillData> Mastery() const { return _mastery; }
  const std::vector<Ref<UILocalizedLabel>>& NameLabels() const { return _labels; }

  void OnCreated() override;
  void UpdateUI();
  void Describe(Fields& f) override;

 private:
  void Watch(MasterySkill& record);
  Task<> ShowIcon();
  Color LineColor(const MasterySkillData& prerequisite) const;
  bool MayLosePoint() const;

  std::vector<Ref<UiImage>> _icons;
  std::vector<Ref<UILocalizedLabel>> _labels, _labelsLevel;
  Ref<SceneObject> _default, _active, _selection;
  Color _unavailableLine, _availableLine, _activeLine;
  Ref<UiGroup> _canvasGroup;
  Ref<UiButton> _button;

  Ref<MasterySkillData> _mastery;
  std::vector<Ref<UiGraphic>> _lines;
  MasteryWindowMode _mode = MasteryWindowMode::Upgrade;
};
