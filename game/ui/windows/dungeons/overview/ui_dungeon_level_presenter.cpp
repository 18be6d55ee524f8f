/*
 * Fills the card of one floor and reports presses on it and on its chest. Initialize takes the
 * floor, sets number, colour and lock at once, and lets the image follow when it has loaded. The
 * bounty can be refreshed on its own later, from the same floor. The static methods answer which
 * stages are open, without needing a card.
 */
#include "game/ui/windows/dungeons/overview/ui_dungeon_level_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"

REGISTER_TYPE(UIDungeonLevelPresenter);

void UIDungeonLevelPresenter::Describe(Fields& f) {
  f("button", _button, Fill::Required);
  f("number", _number, Fill::Required);
  f("mainImage", _mainImage, Fill::Required);
  f("images", _images);
  f("border", _border, Fill::Required);
  f("borderAlpha", _borderAlpha);
  f("pattern", _pattern, Fill::Required);
  f("patternAlpha", _patternAlpha);
  f("locked", _locked);
  f("unlocked", _unlocked);
  f("selection", _selection);
  f("lockedSfx", _lockedSfx);
  f("chestButton", _chestButton);
  f("chestToCollect", _chestToCollect);
  f("chestCollected", _chestCollected);
  f("chestAllCollected", _chestAllCollected);
  f("allCollectedMark", _allCollectedMark);
  f("counterHolder", _counterHolder);
  f("counter", _counter);
}

// Which stages exist and are unlocked

int UIDungeonLevelPresenter::LastStageOf(Ref<DungeonSettings> dungeon, int floor) {
  // The answer whenever a link is missing: no dungeon, no such floor, no stages, or an empty last
  // entry.
  constexpr int Usual = StageKey::StagesPerFloor;
  if (!dungeon) return Usual;
  const auto found =
      std::ranges::find_if(dungeon->Levels, [floor](const auto& level) { return level && level->Level == floor; });
  if (found == dungeon->Levels.end() || (*found)->Stages.empty()) return Usual;
  // Takes the last entry of the list, so the stages must be listed in ascending order.
  const auto& last = (*found)->Stages.back();
  return last ? last->Stage : Usual;
}

bool UIDungeonLevelPresenter::IsStageUnlocked(Ref<DungeonSettings> dungeon, int floor, int stage) {
  constexpr StageKey First{1, 1};
  const StageKey key{floor, stage};
  const auto progress = DungeonServices::Meta ? DungeonServices::Meta->For(dungeon) : std::nullopt;
  // The last stage of the floor before is passed along, since floors may differ in length: for
  // stage 1 of floor 3 it is that of floor 2. Without progress, just stage 1 of floor 1 is open.
  return progress ? progress->IsUnlocked(key, LastStageOf(dungeon, floor - 1)) : key == First;
}

// The card

void UIDungeonLevelPresenter::OnCreated() {
  _button->Clicked.Add(this, &UIDungeonLevelPresenter::Press);
  if (_chestButton)
    _chestButton->Clicked.Add(this, [this] {
      // The chest answers on a locked floor too, but not before the card has a floor.
      if (_dungeonLevelSettings) ChestClicked.Raise(*this);
    });
}

void UIDungeonLevelPresenter::Press() {
  if (_isUnlocked) {
    Clicked.Raise(*this);
    return;
  }
  SoundManager::PlaySfx2D(_lockedSfx);
  LockedClicked.RaiseGuarded(*this);
}

// With a null floor the card becomes locked and its stars show 0, while number and image stay as
// they were.
void UIDungeonLevelPresenter::Initialize(Ref<DungeonLevelSettings> floor) {
  _dungeonLevelSettings = floor;
  if (floor) {
    _number->SetText(std::to_string(floor->Level));
    // Colours the card right away. ShowImage applies the look a second time, with the image, once
    // that has loaded.
    ApplyLook(floor->CardTint, nullptr);
    ShowImage().Detach();
  }
  // A floor counts as open when its first stage is.
  _isUnlocked = floor && IsStageUnlocked(floor->Dungeon, floor->Level, 1);
  for (auto& object : _locked) object->SetActive(!_isUnlocked);
  for (auto& object : _unlocked) object->SetActive(_isUnlocked);
  RefreshBounty();
}

// Border and pattern keep their colour and get just their own alpha. This comes after the loop
// because either may also be among _images, where the tint would overwrite its alpha. A null image
// leaves the present one.
void UIDungeonLevelPresenter::ApplyLook(Color tint, Ptr<Sprite> image) {
  for (auto& part : _images) part->SetTint(tint);
  _border->SetTint(_border->Tint().WithAlpha(_borderAlpha));
  _pattern->SetTint(_pattern->Tint().WithAlpha(_patternAlpha));
  if (image) _mainImage->Show(std::move(image));
}

Task<> UIDungeonLevelPresenter::ShowImage() {
  // Remembers for which floor the image is loaded. If the card is given another floor during the
  // wait, or is destroyed, the late image is dropped instead of replacing the newer one.
  const auto floor = _dungeonLevelSettings;
  const Ptr<Sprite> image = co_await floor->CardImage.LoadSafe(&Object());
  if (Alive() && _dungeonLevelSettings == floor) ApplyLook(floor->CardTint, image);
}

void UIDungeonLevelPresenter::SetSelected(bool selected) {
  for (auto& object : _selection) object->SetActive(selected);
}

// Without a calendar, or with a reading that isn't marked as trusted, no tier is offered for
// collection.
static bool HasTierToCollect(const DungeonProgress& progress, int floor) {
  if (!DungeonServices::Calendar || !DungeonServices::Calendar->Reading().IsTrusted) return false;
  for (int tier = 0; tier < progress.Bounty().TierCount(); ++tier)
    if (progress.GetTierState(floor, tier) == TierState::ToCollect) return true;
  return false;
}

void UIDungeonLevelPresenter::RefreshBounty() {
  // The counter stands for the whole bounty part: a card without it has none, and a card with it
  // needs the chest objects and the marks as well.
  if (!_counter) return;
  const int floor = _dungeonLevelSettings ? _dungeonLevelSettings->Level : 0;
  const Ref<DungeonSettings> dungeon = _dungeonLevelSettings ? _dungeonLevelSettings->Dungeon : nullptr;
  const auto progress = dungeon && DungeonServices::Meta ? DungeonServices::Meta->For(dungeon) : std::nullopt;
  const bool isToCollect = progress && HasTierToCollect(*progress, floor);
  // A bounty without tiers doesn't count as collected.
  const bool isAllCollected = progress && progress->Bounty().TierCount() > 0 && progress->AllTiersCollected(floor);

  constexpr int StarsPerFloor = StageKey::StagesPerFloor * Count(StarMask::All);
  _counter->SetText(fmt::format("{}/{}", progress ? progress->FloorStars(floor) : 0, StarsPerFloor));
  _chestToCollect->SetActive(isToCollect);
  // This chest is for what remains: nothing to collect now, but not everything collected either.
  // It also shows when there is no progress.
  _chestCollected->SetActive(!isToCollect && !isAllCollected);
  _chestAllCollected->SetActive(isAllCollected);
  _allCollectedMark->SetActive(isAllCollected);
  _counterHolder->SetActive(!isAllCollected);
}
