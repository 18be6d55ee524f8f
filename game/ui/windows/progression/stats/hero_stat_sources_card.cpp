/*
 * Turns prepared lists of stat sources into a scrollable card. ShowStat and ShowAttribute both
 * start with Begin, which returns the old rows to the pool and writes the header, then append rows
 * in display order, and finish with End, which sets the footer and scrolls to the top. Each source
 * becomes one line whose name, icon and colours depend on its kind, while its operation decides
 * how the value is written. FitHeight measures the result, so it belongs after the filling.
 */
#include "game/ui/windows/progression/stats/hero_stat_sources_card.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/localisation/upper_case.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/equipment/i_equipment.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/progression/stats/hero_stat_row.hpp"
#include "game/ui/windows/progression/stats/hero_stats.hpp"

REGISTER_TYPE(HeroStatSourcesCard);

namespace {
using SourceKind = HeroStatSourceKind;

// The order of the groups on the card. StatPoints is absent because KindGroup files it under
// Attribute; a kind that is neither listed here nor mapped to a listed one would get no line in
// AddLines.
constexpr SourceKind GroupOrder[]{SourceKind::Base,     SourceKind::Attribute, SourceKind::Equipment,
                                  SourceKind::SetBonus, SourceKind::Mastery,   SourceKind::Effect,
                                  SourceKind::Stat};

SourceKind KindGroup(SourceKind kind) { return kind == SourceKind::StatPoints ? SourceKind::Attribute : kind; }

// Only the text is chosen here. A note has no value, and the empty text makes the line hide its
// value label. An added amount passes a flag to Format that is false for base values alone. In the
// default case a source that is itself a stat is formatted as that stat, not as the one being
// explained.
std::string SourceValueText(const HeroStatSource& source, HeroStat stat) {
  switch (source.Op) {
    case HeroStatSourceOp::Note: return {};
    case HeroStatSourceOp::Set: return "→ " + HeroStatSources::Format(stat, source.Value);
    case HeroStatSourceOp::Add: return HeroStatSources::Format(stat, source.Value, source.Kind != SourceKind::Base);
    default: return HeroStatSources::Format(source.Kind == SourceKind::Stat ? source.Stat : stat, source.Value);
  }
}

LocString HintOf(HeroStat stat) {
  const Name key = HeroStatSources::HintKey(stat);
  return key ? LocString("Master", key) : LocString();
}
}  // namespace

void HeroStatSourcesCard::Describe(Fields& f) {
  f("headerIcon", _headerIcon, Fill::Required);
  f("headerName", _headerName, Fill::Required);
  f("headerValue", _headerValue, Fill::Required);
  f("scroll", _scroll, Fill::Required);
  f("footer", _footer, Fill::Required);
  f("hint", _hint, Fill::Required);
  f("groupTemplate", _groupTemplate, Fill::Required);
  f("lineTemplate", _lineTemplate, Fill::Required);
  f("totalTemplate", _totalTemplate, Fill::Required);
  f("noteTemplate", _noteTemplate, Fill::Required);
  f("groupNames", _groupNames);
  f("total", _total);
  f("sum", _sum);
  f("cappedAt", _cappedAt);
  f("statPoints", _statPoints);
  f("whereFrom", _whereFrom);
  f("eachPoint", _eachPoint);
  f("nothing", _nothing);
  f("full", _full);
  f("baseIcon", _baseIcon);
  f("statPointsIcon", _statPointsIcon);
  f("effectIcon", _effectIcon);
  f("neutralColor", _neutralColor);
  f("masteryColor", _masteryColor);
  f("effectColor", _effectColor);
  f("positiveColor", _positiveColor);
  f("negativeColor", _negativeColor);
  f("padding", _padding);
}

// AddLines uses the kind as an index into the names, so the list must reach up to Stat, the
// highest index this check allows for. StatPoints needs its place too, although its title isn't
// used, or the names after it would shift.
void HeroStatSourcesCard::Validate(Checker& check) const {
  check.Expect(_groupNames.size() == size_t(SourceKind::Stat) + 1, "needs a group name for each kind of source");
}

UiRect& HeroStatSourcesCard::RectTransform() const { return static_cast<UiRect&>(Tf()); }

void HeroStatSourcesCard::ShowStat(const HeroStats& owner, const HeroStatRow& row,
                                   std::span<const HeroStatSources> sections, std::string totalText,
                                   LocString totalName) {
  Begin(row.Icon(), row.Name(), totalName.IsSet() ? Words(totalName) : Words(totalText), row.Color());
  bool anyLine = false;
  for (const HeroStatSources& section : sections) {
    if (section.Lines.empty()) continue;
    anyLine = true;
    // The first section needs no title, since the header already names its stat. The test compares
    // addresses, not positions among the shown sections: if the first one is empty and skipped,
    // the second still gets its title.
    if (&section != &sections.front())
      AddGroup(LocString("Master", "hero-stats-section", UpperCase(owner.StatName(section.Stat))));
    AddLines(owner, section, row.Color());
    AddTotal(section, row.Color());
  }
  // Without this note a stat with no sources would leave an empty list under the header.
  if (!anyLine) AddNote(_nothing, _neutralColor, TextAlign::Left);
  End(HintOf(row.Stat()));
}

void HeroStatSourcesCard::ShowAttribute(const HeroStats& owner, HeroAttribute attribute, const HeroStatSources& sources,
                                        const LocString& description, std::span<const Ref<HeroStatRow>> affected) {
  const HeroStats::AttributeView view = owner.AttributeInfo(attribute);
  Begin(view.Icon, view.Name, std::to_string(RoundToInt(sources.Total)), view.Color);
  AddGroup(_whereFrom);
  // None is passed because an attribute has no HeroStat here to format its values by; AddLine
  // hands it on to SourceValueText.
  for (const HeroStatSource& source : sources.Lines) AddLine(owner, source, view.Color, HeroStat::None);
  AddGroup(_eachPoint);
  AddNote(description, Color::White, TextAlign::Left);
  for (auto row : affected) {
    HeroStatSourceLine& line = Next(*_lineTemplate);
    line.Set(row->Name(), row->Color(), owner.ValueText(row->Stat()), row->Color());
    line.SetNeutralSlot();
    line.SetIcon(row->Icon(), row->Color());
    // A tier is shown by its translated name instead of the text Set has just written. This has to
    // follow Set, which would otherwise overwrite the name.
    if (HeroStatSources::UnitOf(row->Stat()) == HeroStatUnit::Tier) line.SetValue(owner.TierName(row->Stat()));
  }
  End({});
}

// Makes the card as high as its content, up to maxHeight. Layout is flushed first, because the
// rows were only just added and their lengths would be out of date. Example: a card of 600 with a
// viewport of 400 has 200 around the list; content of 250 and the default padding of 10 give 460.
// With a maxHeight of 450 the card stops there and the list scrolls.
void HeroStatSourcesCard::FitHeight(float maxHeight) {
  UiCanvas::FlushAll();
  const float aroundTheList = RectTransform().Length(Axis::Y) - _scroll->Viewport().Length(Axis::Y);
  const float height = _scroll->Content()->Length(Axis::Y) + aroundTheList + _padding;
  RectTransform().SetLength(Axis::Y, std::min(height, maxHeight));
}

void HeroStatSourcesCard::Begin(Ptr<Sprite> icon, const LocString& name, const Words& value, Color color) {
  // Returning the rows first lets the new content reuse them and keeps old lines out of the list.
  _rows.ReturnAll();
  _headerIcon->Show(std::move(icon));
  _headerIcon->SetTint(color);
  HeroStatSourceLine::Write(*_headerName, name, color);
  HeroStatSourceLine::Write(*_headerValue, value, color);
}

void HeroStatSourcesCard::End(const LocString& hint) {
  _footer->SetActive(hint.IsSet());
  _hint->Subscribe(hint);
  // Stopping comes before the reset, so that leftover scroll movement from the previous content
  // can't carry the new list away from its top.
  _scroll->Stop();
  _scroll->Content()->SetAnchoredPosition({});
}

// Takes a row made after the given model from the pool, places it in the scroll content and
// returns its component of the model's type. A reused row still carries its old content, so
// callers must write whatever they rely on.
template <class T> T& HeroStatSourcesCard::Next(T& model) {
  return *_rows.Take(model.Object(), *_scroll->Content()).template Find<T>();
}

void HeroStatSourcesCard::AddGroup(LocString title) { Next(*_groupTemplate).Subscribe(std::move(title)); }

void HeroStatSourcesCard::AddNote(LocString note, Color color, TextAlign align) {
  UILocalizedLabel& label = Next(*_noteTemplate);
  HeroStatSourceLine::Write(label, std::move(note), color);
  label.Label().SetAlign(align);
}

// Goes through the lines once per group, so lines keep their given order within a group. The title
// is added just before the first match, and a group without lines gets none. Example: Equipment,
// StatPoints, Attribute come out as one Attribute group with the last two, then Equipment.
void HeroStatSourcesCard::AddLines(const HeroStats& owner, const HeroStatSources& section, Color color) {
  for (SourceKind group : GroupOrder) {
    bool hasHeader = false;
    for (const HeroStatSource& source : section.Lines) {
      if (KindGroup(source.Kind) != group) continue;
      if (!std::exchange(hasHeader, true)) AddGroup(_groupNames[size_t(group)]);
      AddLine(owner, source, color, section.Stat);
    }
  }
}

// Tiers and counts get no total row. When a limit has cut the value, the row shows the sum before
// the cut and a note gives the limit: with 120 uncapped and a Total of 100, the row says 120 and
// the note 100. Otherwise the row shows Total alone.
void HeroStatSourcesCard::AddTotal(const HeroStatSources& section, Color color) {
  const HeroStatUnit unit = HeroStatSources::UnitOf(section.Stat);
  if (unit == HeroStatUnit::Tier || unit == HeroStatUnit::Count) return;
  const std::optional<float> uncapped = section.Uncapped();
  const std::string value = HeroStatSources::Format(section.Stat, uncapped.value_or(section.Total));
  Next(*_totalTemplate).Set(uncapped ? _sum : _total, Color::White, value, color);
  if (!uncapped) return;
  const std::string limit = HeroStatSources::Format(section.Stat, section.Total);
  AddNote(LocString(_cappedAt).With("0", limit), _masteryColor, TextAlign::Right);
}

void HeroStatSourcesCard::AddLine(const HeroStats& owner, const HeroStatSource& source, Color color, HeroStat stat) {
  HeroStatSourceLine& line = Next(*_lineTemplate);
  const std::string value = SourceValueText(source, stat);
  // Captures by reference, so the Effect case can change `color` before calling this and have the
  // value drawn in the new colour as well.
  auto show = [&](const LocString& name, Ptr<Sprite> icon, Color ownColor) {
    line.Set(name, ownColor, value, color);
    line.SetIcon(std::move(icon), ownColor);
  };
  std::string fallbackDetail;
  // Reused lines keep their old slot colours, so neutral is the starting point; equipment with a
  // style replaces it below.
  line.SetNeutralSlot();
  switch (source.Kind) {
    case SourceKind::Base: show(source.Name.IsSet() ? source.Name : _groupNames[0], _baseIcon, _neutralColor); break;
    case SourceKind::Attribute: {
      const HeroStats::AttributeView view = owner.AttributeInfo(source.Attribute);
      show(view.Name, view.Icon, view.Color);
      fallbackDetail = std::to_string(view.Value);
      break;
    }
    case SourceKind::StatPoints:
      show(LocString(_statPoints).With("0", source.Count), _statPointsIcon, _masteryColor);
      break;
    case SourceKind::Equipment: ShowEquipment(line, source, value, color); break;
    case SourceKind::SetBonus: ShowSetBonus(line, source, value, color); break;
    case SourceKind::Mastery:
      show(source.Mastery->Name, nullptr, _masteryColor);
      // The icon comes from a load, so the line is shown at once without it and the sprite follows
      // when ready.
      line.SetIcon(source.Mastery->Icon.LoadSafe(&Object())).Detach();
      break;
    case SourceKind::Effect:
      // IsPositive has three states: unset gives the general effect colour, true the positive and
      // false the negative one.
      color = !source.IsPositive ? _effectColor : *source.IsPositive ? _positiveColor : _negativeColor;
      show(source.Name, _effectIcon, color);
      break;
    case SourceKind::Stat:
      show(owner.StatName(source.Stat), owner.StatIcon(source.Stat), owner.StatColor(source.Stat));
      break;
  }
  // Must stay after the switch: each case calls Set on the line, which clears the detail.
  line.SetDetail(DetailOf(source, std::move(fallbackDetail)));
}

// The item itself is preferred, with its modified name and style. Without one, the slot's
// equipment data supplies name and icon; with neither, the line has an empty name and no icon. The
// name's colour is mixed halfway with white, so a gradient of (0.2, 0.4, 0.6) becomes (0.6, 0.7,
// 0.8).
void HeroStatSourcesCard::ShowEquipment(HeroStatSourceLine& line, const HeroStatSource& source, std::string value,
                                        Color color) {
  const Ptr<IInventoryItem> item = source.Slot ? source.Slot->Item() : nullptr;
  const Ref<EquipmentData> data = source.Slot ? source.Slot->Data() : nullptr;
  const Ref<ItemStyle> style = item ? item->ItemStyle() : nullptr;
  const LocString name = item ? item->ModifiedName() : data ? data->Name() : LocString();
  // The colours of the styles are made to lie behind pictures: as letters on a dark card they need more light.
  const Color ink = style ? Lerp(style->GradientColor().WithAlpha(1), Color::White, 0.5f) : Color::White;
  line.Set(name, ink, std::move(value), color);
  // Set has just cleared the item, so it can only be attached now.
  line.SetItem(item);
  if (style) line.SetSlot(style->BackgroundColor(), style->GradientColor());
  if (item || data)
    line.SetIcon(item ? item->IconProvider() : data->Icon().LoadSafe(&Object())).Detach();
  else
    line.SetIcon(nullptr, Color::White);
}

void HeroStatSourcesCard::ShowSetBonus(HeroStatSourceLine& line, const HeroStatSource& source, std::string value,
                                       Color color) {
  line.Set(source.Set ? source.Set->Name() : LocString(), _masteryColor, std::move(value), color);
  // Stays visible only if the set is unknown or has no pieces; otherwise the icon of its first
  // piece takes over.
  line.SetIcon(_statPointsIcon, _masteryColor);
  if (!source.Set) return;
  line.SetItem(Facade::Player->EquipmentSets().EquippedPiece(source.Set));
  if (const auto pieces = source.Set->Pieces(); !pieces.empty())
    line.SetIcon(pieces.front()->Icon().LoadSafe(&Object())).Detach();
}

// A detail text of the source's own comes first, with the formula put into its "0" placeholder if
// one can be written. Otherwise a full formula gives the fixed text _full, and another gives its
// written form, or nothing if it has none. The fallback, such as an attribute's value, is used
// only when there is no formula at all.
HeroStatSourcesCard::Words HeroStatSourcesCard::DetailOf(const HeroStatSource& source, std::string fallback) const {
  const std::optional<std::string> formula = source.Formula ? source.Formula->Format() : std::nullopt;
  if (source.Detail.IsSet()) return formula ? LocString(source.Detail).With("0", *formula) : source.Detail;
  if (!source.Formula) return fallback;
  if (source.Formula->IsFull()) return _full;
  return formula.value_or("");
}
