/*
 * Shows the bounty of one floor and claims its tiers. Initialize sets the dungeon and the floor,
 * and Refresh redraws everything from the current progress; a change of the calendar and the end
 * of a claim lead back to it. `_claiming` ties these paths together: it turns away a second claim,
 * and keeps the buttons disabled if a redraw happens while a claim is pending.
 */
#include "game/ui/windows/dungeons/bounty/window_dungeon_bounty.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_calendar.hpp"
#include "game/dungeons/hooks/services/i_dungeon_meta.hpp"
#include "game/dungeons/meta/dungeon_rewards_table.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/dungeons/bounty/ui_dungeon_bounty_tier.hpp"
#include "game/ui/windows/dungeons/dungeon_ui_text.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/settings/settings_navigation.hpp"

REGISTER_TYPE(Window_DungeonBounty);

void Window_DungeonBounty::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("floor", _floor, Fill::Required);
  f("total", _total, Fill::Required);
  f("tierTemplate", _tierTemplate, Fill::Required);
  f("itemTemplate", _itemTemplate, Fill::Required);
  f("unsynced", _unsynced);
  f("dim", _dim);
}

void Window_DungeonBounty::OnCreated() {
  KorvaneWindow::OnCreated();
  // The template serves only as a model for the rows, so it is hidden; Tier switches each clone
  // on.
  _tierTemplate->Object().SetActive(false);
  Opened.Add(this, [this](WindowBase&) { LeadFocus(); });  // by now the controls are laid out
  if (_dim) _dim->Clicked.Add(this, [this] { Close(); });
  if (!DungeonServices::Calendar) return;
  DungeonServices::Calendar->Changed.Add(this, [this] {  // the clock has become trusted, or the date has changed
    // The calendar can change before Initialize has set a dungeon, or while the window is closing,
    // when a redraw would also move the focus.
    if (_dungeon && !IsClosingOrClosed()) Refresh();
  });
}

void Window_DungeonBounty::Initialize(Ref<DungeonSettings> dungeon, int floor) {
  _dungeon = dungeon;
  _floorNumber = floor;
  _floor->Subscribe(DungeonUIText::FloorTitle(floor));
  Refresh();
}

void Window_DungeonBounty::Refresh() {
  constexpr int StarsPerFloor = StageKey::StagesPerFloor * Count(StarMask::All);
  const auto progress = DungeonServices::Meta ? DungeonServices::Meta->For(_dungeon) : std::nullopt;
  // Without a calendar the date counts as untrusted: the tiers are still shown, but none can be
  // claimed.
  const bool isTrusted = DungeonServices::Calendar && DungeonServices::Calendar->Reading().IsTrusted;
  _total->SetText(fmt::format("{}/{}", progress ? progress->FloorStars(_floorNumber) : 0, StarsPerFloor));
  if (_unsynced) _unsynced->SetActive(!isTrusted);

  const int tiers = progress ? progress->Bounty().TierCount() : 0;
  for (int tier = 0; tier < tiers; ++tier) ShowTier(tier, *progress, _dungeon->Rewards, isTrusted && !_claiming);
  // Rows are kept for reuse, so those beyond the current count must be hidden. Without progress
  // the count is 0 and all of them go.
  for (size_t i = size_t(tiers); i < _tiers.size(); ++i) _tiers[i]->Object().SetActive(false);
  LeadFocus();
}

// Links the controls for keys and gamepads. Focuses the first tier that can be claimed, or the close button if there is
// none. The backdrop is a button as well, but never gets the focus.
void Window_DungeonBounty::LeadFocus() {
  std::vector<Ref<UiSelectable>> controls;
  SettingsNavigation::CollectInteractable(*this, controls);
  std::erase_if(controls, [&](auto control) { return &control->Object() == &Object(); });
  SettingsNavigation::Link(controls);
  // The button must be active in the tree, since a row that Refresh has hidden may still hold a
  // button that is itself active and interactable.
  const auto claim = std::ranges::find_if(
      _tiers, [](auto row) { return row->Claim().Object().ActiveInTree() && row->Claim().Interactable(); });
  WindowFocus::Offer(claim != _tiers.end() ? &(*claim)->Claim().Object() : &CloseButton()->Object());
}

void Window_DungeonBounty::ShowTier(int tier, const DungeonProgress& progress, Ref<DungeonRewardsTable> table,
                                    bool canClaim) {
  const BountyTable& bounty = progress.Bounty();
  UIDungeonBountyTier& row = Tier(tier);
  row.Show(tier, bounty.Thresholds[size_t(tier)], progress.FloorStars(_floorNumber),
           progress.GetTierState(_floorNumber, tier), canClaim);
  std::optional<std::vector<Reward>> rewards;
  // The rewards stay empty without a table, without such a tier in the bounty, or if the table
  // yields none. The row then still shows its stars, but no cells.
  if (table && bounty.HasTier(_floorNumber, tier)) rewards = table->TryToRewards(bounty.GetTier(_floorNumber, tier));
  row.ShowRewards(*_itemTemplate, rewards.value_or(std::vector<Reward>()));
}

UIDungeonBountyTier& Window_DungeonBounty::Tier(int index) {
  // Creates the missing rows up to the index, and subscribes to each just once, on creation. A
  // later Refresh finds them here, so a click doesn't start several claims.
  while (int(_tiers.size()) <= index) {
    UIDungeonBountyTier& row = Clone(*_tierTemplate, Place::Under(*_tierTemplate->Tf().Parent()));
    row.ClaimClicked.Add(this, [this](UIDungeonBountyTier& clicked) { OnClaimClicked(&clicked).Detach(); });
    _tiers.push_back(&row);
  }
  _tiers[size_t(index)]->Object().SetActive(true);
  return *_tiers[size_t(index)];
}

Task<> Window_DungeonBounty::OnClaimClicked(Ref<UIDungeonBountyTier> row) {
  // The service is tested before the flag is taken; the other way round, a missing service would
  // leave the flag set and block later claims.
  if (!DungeonServices::Meta || std::exchange(_claiming, true)) co_return;
  for (auto& tier : _tiers) tier->SetClaimInteractable(false);
  try {
    co_await DungeonServices::Meta->ClaimTierAsync(_dungeon, _floorNumber, row->TierIndex());
  } catch (const std::exception& error) { Log::Exception(error); }
  // Must come before Refresh, which reads the flag to decide whether the buttons can be used
  // again. A failed claim gets here too, after its error is logged.
  _claiming = false;
  // The window may have been destroyed during the wait, and then has nothing left to redraw.
  if (!Alive()) co_return;
  Refresh();
  Changed.RaiseGuarded();
}
