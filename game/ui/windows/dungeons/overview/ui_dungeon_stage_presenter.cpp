/*
 * Shows one stage as a row that can be selected: title, lock, stars, best time and objectives.
 * Initialize binds the stage and must come before SetObjectives, which fills in the texts later.
 * Those texts are kept in _told, because each change of the toggle writes them anew, with the
 * rules while the row is selected and without them otherwise.
 */
#include "game/ui/windows/dungeons/overview/ui_dungeon_stage_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/objectives/dungeon_objective_pool.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/dungeons/overview/ui_dungeon_level_presenter.hpp"
#include "game/ui/windows/dungeons/parts/ui_dungeon_objective_line.hpp"

REGISTER_TYPE(UIDungeonStagePresenter);

static std::optional<DungeonProgress> ProgressOn(const DungeonLevelStageSettings& stage) {
  return DungeonServices::Meta ? DungeonServices::Meta->For(stage.Level->Dungeon) : std::nullopt;
}
static StageKey KeyOfRow(const DungeonLevelStageSettings& stage) { return {stage.Level->Level, stage.Stage}; }

void UIDungeonStagePresenter::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("selection", _selection, Fill::Required);
  f("title", _title, Fill::Required);
  f("stars", _stars);
  f("objectives", _objectives);
  f("record", _record);
  f("locked", _locked);
  f("lockedMark", _lockedMark);
  f("content", _content);
  f("lockedContentAlpha", _lockedContentAlpha);
  f("height", _height);
  f("chosenHeight", _chosenHeight);
}

void UIDungeonStagePresenter::OnCreated() { _toggle->Changed.Add(this, &UIDungeonStagePresenter::SelectionChanged); }

// The toggle reports changes, not the state it starts with, so that is applied here once.
void UIDungeonStagePresenter::OnFirstFrame() { SelectionChanged(_toggle->IsOn()); }

void UIDungeonStagePresenter::SelectionChanged(bool isOn) {
  constexpr float Raised = 1.02f;
  constexpr double Seconds = 0.25;
  // Ends the animation of an earlier change, so that quick switching doesn't leave two tweens
  // pulling at the same row. The fade below starts from the alpha reached so far.
  _scaling.Kill();
  _scaling = Tweens::Scale(Tf(), Vec3::One * (isOn ? Raised : 1), Seconds);
  _fading.Kill();
  const auto fade = [group = _selection](float alpha) { group->SetAlpha(alpha); };
  _fading = Tweens::Value(this, _selection->Alpha(), isOn ? 1.f : 0.f, Seconds, fade);
  // The height changes at once, while scale and highlight take a quarter of a second.
  Find<UiLayoutElement>()->SetPreferred({-1, isOn ? _chosenHeight : _height});
  ShowObjectives();
}

void UIDungeonStagePresenter::ShowObjectives() {
  for (size_t i = 0; i < _objectives.size(); ++i) {
    // Lines without a text get an empty objective, which clears what they showed before.
    const Objective told = i < _told.size() ? _told[i] : Objective();
    _objectives[i]->SetObjective(_toggle->IsOn() ? DungeonUIText::ObjectiveWithRule(told.Title, told.Rule)
                                                 : told.Title);
  }
}

// The stage and its Level must not be null, as both are read without a check.
void UIDungeonStagePresenter::Initialize(Ref<DungeonLevelStageSettings> stage) {
  _stage = stage;
  const StageKey key = KeyOfRow(*stage);
  _title->Subscribe(DungeonUIText::StageTitle(key.Stage));
  SetUnlocked(UIDungeonLevelPresenter::IsStageUnlocked(stage->Level->Dungeon, key.Floor, key.Stage));

  const auto progress = ProgressOn(*stage);
  const int earned = progress ? Count(progress->Stars(key)) : 0;
  // Lights stars by number, not by which were earned: with 2 earned, entries 0 and 1 are active.
  for (int i = 0; i < int(_stars.size()); ++i) _stars[size_t(i)]->SetActive(i < earned);
  if (_record) {
    const auto best = progress ? progress->Record(key).BestSeconds : std::nullopt;
    _record->Object().SetActive(best.has_value());
    if (best) _record->Subscribe(DungeonUIText::Key("Dungeon Record", DungeonUIText::Clock(*best)));
  }
  // The old texts belong to the stage shown before. The lines stay empty until SetObjectives is
  // called.
  _told.clear();
  ShowObjectives();
}

void UIDungeonStagePresenter::SetObjectives(const StageObjectives& objectives, const DungeonObjectivePool& pool) {
  if (!_stage) return;
  const auto progress = ProgressOn(*_stage);
  const StarMask stars = progress ? progress->Stars(KeyOfRow(*_stage)) : StarMask::None;
  _told.clear();
  // The order must match the values of the slots: the stars find their line by the slot's value,
  // the texts by their place in _told.
  for (const ObjectiveSlot slot : {ObjectiveSlot::Clear, ObjectiveSlot::Exploration, ObjectiveSlot::Trial}) {
    const PickedObjective& pick = objectives[slot];
    const auto definition = pick ? pool.Find(pick.Id) : nullptr;
    // A slot without a pick or definition still adds an empty entry, so that the later ones keep
    // their places. Without an Exploration pick, Trial stays at index 2.
    _told.push_back(definition ? Objective{DungeonUIText::Objective(definition->Title, pick),
                                           DungeonUIText::Objective(definition->Rule, pick)}
                               : Objective());
    if (size_t(slot) < _objectives.size()) _objectives[size_t(slot)]->SetStar(Has(stars, slot));
  }
  ShowObjectives();
}

// Locking makes the toggle and the controls unresponsive, and dims the content if there is any.
// Clicks on the row are then answered by OnPointerClick.
void UIDungeonStagePresenter::SetUnlocked(bool unlocked) {
  _isUnlocked = unlocked;
  _toggle->SetInteractable(unlocked);
  for (auto& control : _locked) control->SetInteractable(unlocked);
  if (_lockedMark) _lockedMark->SetActive(!unlocked);
  if (_content) _content->SetAlpha(unlocked ? 1 : _lockedContentAlpha);
}

// A toggle that can't be used gives no response, so the row itself plays the sound and tells its
// owner.
void UIDungeonStagePresenter::OnPointerClick(PointerEvent&) {
  if (_isUnlocked) return;  // the toggle handles it
  SoundManager::PlaySfx2D("sfx-locked-ui").Detach();
  LockedClicked.RaiseGuarded(*this);
}
