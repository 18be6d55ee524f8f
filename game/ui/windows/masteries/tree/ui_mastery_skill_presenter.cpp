/*
 * Presents one mastery node and recomputes its whole look on every change instead of applying
 * differences. Initialize supplies the mastery and the lines, OnCreated subscribes to the saved
 * records that matter, and each change of theirs runs UpdateUI. The icon takes a separate path,
 * through a task that may finish later.
 */
#include "game/ui/windows/masteries/tree/ui_mastery_skill_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/masteries/mastery_skill_data.hpp"

REGISTER_TYPE(UIMasterySkillPresenter);

void UIMasterySkillPresenter::Describe(Fields& f) {
  f("icons", _icons);
  f("labels", _labels);
  f("labelsLevel", _labelsLevel);
  f("default", _default, Fill::Required);
  f("active", _active, Fill::Required);
  f("selection", _selection, Fill::Required);
  f("unavailableLine", _unavailableLine);
  f("availableLine", _availableLine);
  f("activeLine", _activeLine);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("button", _button, Fill::Self);
}

void UIMasterySkillPresenter::Initialize(MasterySkillData& mastery, std::vector<Ref<UiGraphic>> lines) {
  _mastery = &mastery;
  _lines = std::move(lines);
}

void UIMasterySkillPresenter::OnCreated() {
  _button->Clicked.Add(this, [this] { Clicked.Raise(*this); });
  if (!_mastery) return;
  SetSelected(false);
  for (auto label : _labels) label->Subscribe(_mastery->Name);
  ShowIcon().Detach();

  Watch(_mastery->StoreMasterySkill());
  // The neighbours' records matter too: a prerequisite decides the colour of its line, and a
  // dependant decides whether this node may lose a point.
  for (auto prerequisite : _mastery->DependsOn()) Watch(prerequisite->StoreMasterySkill());
  for (auto dependant : _mastery->IsDependencyOf()) Watch(dependant->StoreMasterySkill());
  UpdateUI();
}

void UIMasterySkillPresenter::Watch(MasterySkill& record) {
  for (auto* value : {&record.Level, &record.TemporaryMasteryPoints, &record.TemporaryRemoveMasteryPoints})
    value->ValueChanged.Add(this, [this](const auto&) { UpdateUI(); });
}

Task<> UIMasterySkillPresenter::ShowIcon() {
  const Ptr<Sprite> icon = co_await _mastery->Icon.LoadSafe(&Object());
  // The presenter may be destroyed while the icon loads, so its members are off limits until this
  // check.
  if (!Alive()) co_return;
  for (auto image : _icons) image->Show(icon);
}

void UIMasterySkillPresenter::SetMode(MasteryWindowMode mode) {
  _mode = mode;
  UpdateUI();
}

bool UIMasterySkillPresenter::IsSelected() const { return _selection->ActiveSelf(); }
void UIMasterySkillPresenter::SetSelected(bool selected) { _selection->SetActive(selected); }

void UIMasterySkillPresenter::UpdateUI() {
  if (!_mastery) return;
  constexpr float WhileUnavailable = 0.7f;
  const int level = _mastery->CurrentLevel();
  _active->SetActive(level > 0);
  _default->SetActive(level < 1);
  for (auto label : _labelsLevel) label->SetText(fmt::format("{}/{}", level, _mastery->MaxLevel()));
  // Line i belongs to prerequisite i. The smaller of both sizes is the limit, so a node that was
  // given fewer lines still works.
  for (size_t i = 0; i < std::min(_lines.size(), _mastery->DependsOn().size()); ++i)
    if (_lines[i]) _lines[i]->SetTint(LineColor(*_mastery->DependsOn()[i]));
  _canvasGroup->SetAlpha(_mastery->IsAvailable() ? 1 : WhileUnavailable);
  // Only Downgrade mode derives the selection from the data. In Upgrade mode it stays as
  // SetSelected left it.
  if (_mode == MasteryWindowMode::Downgrade) SetSelected(MayLosePoint());
}

Color UIMasterySkillPresenter::LineColor(const MasterySkillData& prerequisite) const {
  // The prerequisite is checked first: if it is not active, the state of this node makes no
  // difference to the line.
  if (!prerequisite.IsActive()) return _unavailableLine;
  return _mastery->IsActive() ? _activeLine : _availableLine;
}

// An active node with no dependants passes, because none_of is true for an empty list. One learned
// dependant is enough to block it.
bool UIMasterySkillPresenter::MayLosePoint() const {
  return _mastery->IsActive() && std::ranges::none_of(_mastery->IsDependencyOf(), &IsLearned<MasterySkillData>);
}
