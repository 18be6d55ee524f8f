// The texts of the stats panel, and keeping them up to date.
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/progression/stats/hero_stat_row.hpp"
#include "game/ui/windows/progression/stats/hero_stats.hpp"
#include "game/ui/windows/progression/stats/stat_inputs.hpp"
#include "game/ui/windows/progression/stats/ui_stat_carry_weight.hpp"

// Differences and values smaller than this are treated as zero, so float noise doesn't show up as
// a preview.
static constexpr float AsGoodAsZero = 0.0001f;

// Needs a player; callers have to make sure that there is one.
static float HeroValue(HeroStat stat, bool preview = false) {
  return Facade::Player->Stats().HeroStatValue(stat, preview);
}

// Relies on HeroStat listing the attributes in the order of HeroAttribute, one number later:
// attribute 0 is stat 1. Reordering either enum breaks this.
HeroStat HeroStats::StatOf(HeroAttribute attribute) { return HeroStat(int(attribute) + 1); }

// Returns the first match if several rows show the stat, and null if none does.
Ref<HeroStatRow> HeroStats::RowOf(HeroStat stat) const {
  const auto found = std::ranges::find_if(_rows, [stat](auto row) { return row->Stat() == stat; });
  return found == _rows.end() ? nullptr : *found;
}

// The two carry limits borrow the icon and color of the carry weight row. StatName doesn't go
// through here, so they can have names of their own.
Ref<HeroStatRow> HeroStats::LookOf(HeroStat stat) const {
  const bool isLimit = stat == HeroStat::CarryLimitMiddle || stat == HeroStat::CarryLimitHeavy;
  return RowOf(isLimit ? HeroStat::CarryWeight : stat);
}

LocString HeroStats::StatName(HeroStat stat) const {
  if (const auto row = RowOf(stat)) return row->Name();
  const auto section = std::ranges::find(_sectionNames, stat, &SectionName::Stat);
  return section == _sectionNames.end() ? LocString() : section->Name;
}

Ptr<Sprite> HeroStats::StatIcon(HeroStat stat) const {
  const auto row = LookOf(stat);
  return row ? row->Icon() : nullptr;
}

Color HeroStats::StatColor(HeroStat stat) const {
  const auto row = LookOf(stat);
  return row ? row->Color() : Color::White;
}

const HeroStats::AttributeEntry& HeroStats::EntryOf(HeroAttribute attribute) const {
  return *std::ranges::find(_attributes, attribute, &AttributeEntry::Attribute);  // Validate ensures that it exists
}

HeroStats::AttributeView HeroStats::AttributeInfo(HeroAttribute attribute) const {
  const AttributeEntry& entry = EntryOf(attribute);
  // Shows the current value, without the pending points.
  return {entry.Name->Key(), entry.Icon->Shown(), entry.Icon->Tint(), RoundToInt(HeroValue(StatOf(attribute)))};
}

// Joins the attributes of both stats that the row shows. The map keeps results between calls, so
// it has to be cleared whenever points or gear change.
HeroStatAttributes HeroStats::AttributesOf(const HeroStatRow& row) const {
  const PlayerStats& hero = Facade::Player->Stats();
  const HeroStatAttributes own = hero.HeroStatAttributesOf(row.Stat(), _attributeMap);
  return row.SubStat() == HeroStat::None ? own : own.With(hero.HeroStatAttributesOf(row.SubStat(), _attributeMap));
}

// Returns the value that the stat will have when the pending points are applied. Any stat may change with any
// attribute, since masteries and gear can add a share of one.
static float ValueToCome(HeroStat stat) { return HeroValue(stat, StatInputs::PendingPoints() > 0); }

std::string HeroStats::ValueText(HeroStat stat) const {
  const float value = HeroValue(stat);
  const float previewed = ValueToCome(stat);
  const bool isWhole = HeroStatSources::UnitOf(stat) == HeroStatUnit::Integer;
  // Whole numbers are rounded before subtracting, so that the difference agrees with the numbers
  // shown. From 10.4 to 10.6 the text goes from 10 to 11 and the difference is 1, not 0.2; from
  // 10.6 to 11.4 both round to 11 and no preview appears.
  const float difference = isWhole ? float(RoundToInt(previewed) - RoundToInt(value)) : previewed - value;
  if (std::abs(difference) < AsGoodAsZero) return HeroStatSources::Format(stat, value);
  return fmt::format("{}<alpha=#88>({})", HeroStatSources::Format(stat, previewed),
                     HeroStatSources::Format(stat, difference, true));
}

LocString HeroStats::TierName(HeroStat stat) const {
  const std::vector<LocString>& names = stat == HeroStat::GearMass ? _massTiers : _weightTiers;
  // Each list needs three names, as the tier is limited to 0 to 2: a value of 1.4 gives tier 1,
  // and 2.6 rounds to 3 and gives tier 2.
  auto tier = [](float value) { return size_t(std::clamp(RoundToInt(value), 0, 2)); };
  const size_t now = tier(HeroValue(stat));
  const size_t then = tier(ValueToCome(stat));
  return then == now ? names[now] : LocString(_tierPreview).With("0", names[now]).With("1", names[then]);
}

void HeroStats::OnFirstFrame() {
  StatInputs::FollowEquipment(*this, {this, &HeroStats::ScheduleRefresh});
  auto refresh = [this](auto&) { ScheduleRefresh(); };
  for (IObservableProperty<>& points : StatInputs::Points().Query<IObservableProperty<>>())
    points.ValueChanged.Add(this, refresh);
  // Fills the panel right away, as the subscriptions above only react to later changes.
  Refresh();
}

void HeroStats::ScheduleRefresh() {
  // Cleared at once and not just in Refresh, because a click before the refresh runs would
  // otherwise mark rows from outdated attributes.
  _attributeMap.Clear();
  Scheduler::Schedule("HeroStatsRefresh", {this, &HeroStats::Refresh});
}

void HeroStats::Refresh() {
  if (!Facade::Player) return;
  _attributeMap.Clear();
  for (auto row : _rows) {
    const bool shown = PlayerStats::IsHeroStatShown(row->Stat());
    row->Object().SetActive(shown);
    if (shown) ShowValue(*row);
  }
  for (auto bar : _carryWeights) bar->UpdateUI();
  // Comes last and is needed even if the selection is the same, since the open card shows values
  // and sources that may have changed.
  ApplySelection();
}

void HeroStats::ShowValue(HeroStatRow& row) const {
  const HeroStat stat = row.Stat();
  if (HeroStatSources::UnitOf(stat) == HeroStatUnit::Tier) {
    row.SetValue(TierName(stat));
  } else if (stat != HeroStat::CarryWeight) {  // UIStatCarryWeight writes that one
    const std::string second = row.SubStat() == HeroStat::None ? "" : ValueText(row.SubStat());
    // The last argument tells the row that its current value is practically zero; pending points
    // don't count for that.
    row.SetValue(ValueText(stat), second, std::abs(HeroValue(stat)) < AsGoodAsZero);
  }
}
