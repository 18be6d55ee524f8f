/*
 * Keeps a caption, a bar and stars in step with one ExperienceLevel. Follow stores the level and
 * subscribes to its experience and its ascension. A change of either leads to the virtual
 * ShowExperience, where derived classes add their pair of numbers and choose the ascend buttons.
 * Follow must come before whatever uses Shown, which dereferences the stored level.
 */
#include "game/ui/windows/hud/progress/experience_view.hpp"

#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/save/schema/hero/experience_level.hpp"
#include "game/ui/kit/overlays/tooltip.hpp"
#include "game/ui/kit/widgets/ascension_stars.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_Ascending;

void ExperienceView::Describe(Fields& f) {
  f("level", _level);
  f("slider", _slider);
  f("expPercent", _expPercent);
  f("ascendingStars", _ascendingStars);
  f("ascend", _ascend);
  f("ascendPreview", _ascendPreview);
  f("tooltip", _tooltip);
}

void ExperienceView::OnCreated() {
  for (auto button : {_ascend, _ascendPreview})
    if (button) button->Clicked.Add(this, &ExperienceView::Ascend);
}

void ExperienceView::Follow(ExperienceLevel& level) {
  using Change = ObservablePropertyChangedEventArgs<int>;
  _experienceLevel = &level;
  // The watches are kept in fields, so that following another level replaces them.
  _experienceWatch = level.Experience.ValueChanged.Subscribe(this, [this](const Change&) { ShowExperience(); });
  _ascensionWatch = level.AscendingLevel.ValueChanged.Subscribe(this, [this](const Change&) { ShowAscension(); });
  ShowAscension();
}

float ExperienceView::ShareOfLevel(int experience) const {
  // For a level that runs from 100 to 300, an experience of 150 gives 0.25.
  return InverseLerp(float(Shown().CurrentLevelExperience()), float(Shown().NextLevelExperience()), float(experience));
}

void ExperienceView::ShowExperience() {
  if (_slider) _slider->SetFill(ShareOfLevel(Shown().Experience));
  if (_level)
    _level->Subscribe(LocString("Master", "player-level", Shown().Level(), Shown().MaxLevelInCurrentAscending()));
}

void ExperienceView::ShowPair(int have, int need) {
  if (!_expPercent) return;
  _expText.clear();
  AppendNumber(_expText, have, "n0");
  _expText += '/';
  AppendNumber(_expText, need, "n0");
  _expPercent->SetText(_expText);
}

void ExperienceView::ShowAscendButtons(bool ascend, bool preview) {
  if (_ascend) _ascend->Object().SetActive(ascend);
  if (_ascendPreview) _ascendPreview->Object().SetActive(preview);
}

void ExperienceView::ShowAscension() {
  ShowExperience();  // it shows the level cap, too
  if (_ascendingStars) PaintAscensionStars(*_ascendingStars, Shown().AscendingLevel);
}

void ExperienceView::Ascend() {
  // The buttons are bound on creation, so a click can come before a level is followed.
  if (!_experienceLevel) return;
  // With two ascensions, a hero at 0 or 1 gets the window, and one at 2 gets the tooltip.
  if (Shown().AscendingLevel < _ascensions)
    WindowManager::OpenWindowAsync(WindowOf<Window_Ascending>).Detach();
  else
    ShowInDevTooltip().Detach();
}

Task<> ExperienceView::ShowInDevTooltip() {
  if (_tooltip) _tooltip->Show(LocString("Master", "2nd Ascending in dev"));
  co_await SoundManager::PlaySfx2D(std::string("sfx-locked-ui"));
}
