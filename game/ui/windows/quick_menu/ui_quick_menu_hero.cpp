/*
 * Shows the selected hero's slot, level and progress to the next level. The labels are tied once
 * to stored numbers, which Refresh updates when the card is enabled and when experience changes.
 * The save must be loaded before the card is created, as it is read without a check.
 */
#include "game/ui/windows/quick_menu/ui_quick_menu_hero.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIQuickMenuHero);

static ExperienceLevel& HeroLevel() { return Facade::Storage->CurrentCharacterStorage().Progress.Player.Level; }

void UIQuickMenuHero::Describe(Fields& f) {
  f("character", _character, Fill::Required);
  f("level", _level, Fill::Required);
  f("experience", _experience, Fill::Required);
  f("experienceFill", _experienceFill, Fill::Required);
}

void UIQuickMenuHero::OnCreated() {
  _character->Subscribe(LocString("Master", "quick-menu-character", _slot, _slots));
  _level->Subscribe(LocString("Master", "quick-menu-level", _levelValue));
  HeroLevel().Experience.ValueChanged.Add(this, [this](const ObservablePropertyChangedEventArgs<int>&) { Refresh(); });
}

void UIQuickMenuHero::Refresh() {
  const ExperienceLevel& level = HeroLevel();
  // The index counts from zero, the shown slot from one.
  _slot = Facade::Storage->SelectedIndex() + 1;
  _slots = std::ssize(Facade::Storage->CharacterStorage);
  _levelValue = level.Level();

  // Experience is a running total, so the level's start is subtracted from both numbers. With a
  // total of 1200 in a level that runs from 1000 to 1500, the text is 200 / 500 and the bar is 0.4
  // full.
  const int base = level.CurrentLevelExperience();
  const int into = level.Experience - base, need = level.NextLevelExperience() - base;
  // If there is nothing left to gain, the bar is full, which also avoids a division by zero.
  const float fill = need < 1 ? 1 : Clamp01(float(into) / float(need));
  _experienceFill->SetAnchors(_experienceFill->AnchorMin(), {fill, _experienceFill->AnchorMax().Y});

  _experienceText.clear();
  AppendNumber(_experienceText, std::max(into, 0), "n0");
  _experienceText += " / ";
  AppendNumber(_experienceText, std::max(need, 0), "n0");
  _experience->SetText(_experienceText);
}
