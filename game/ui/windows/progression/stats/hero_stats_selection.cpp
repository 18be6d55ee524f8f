// What is selected in the stats panel, and the marks and cards that follow from it.
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/dim_overlay.hpp"
#include "game/ui/windows/items/equipment/window_equipment.hpp"
#include "game/ui/windows/items/equipment/window_equipment_details_tab.hpp"
#include "game/ui/windows/progression/stats/hero_stat_row.hpp"
#include "game/ui/windows/progression/stats/hero_stat_sources_card.hpp"
#include "game/ui/windows/progression/stats/hero_stats.hpp"
#include "game/ui/windows/progression/stats/hero_stats_sheet_layout.hpp"

// Wraps the index, so stepping past either end goes round: with 3 tabs, -1 becomes 2 and 3 becomes
// 0. Needs at least one tab, and a page for each.
void HeroStats::SelectTab(int index) {
  const int count = int(_tabs.size());
  _tab = (index % count + count) % count;
  for (int i = 0; i < count; ++i) {
    _tabs[size_t(i)]->SetIsOn(i == _tab);
    _pages[size_t(i)]->SetActive(i == _tab);
  }
  if (!_isSheetOpen) {
    // If the selection survives, ApplySelection places the popup again, and its entry animation
    // replays because it was hidden here. A selected row of another page is dropped, while a
    // selected attribute stays, as it belongs to no page.
    HidePopup();
    if (_selectedRow && PageOf(*_selectedRow) != _tab) _selectedRow = nullptr;
  }
  ApplySelection();
}

// On the pages, a second click on the row clears the selection. On the sheet, the row stays selected.
void HeroStats::SelectRow(HeroStatRow& row) {
  // Compares stats and not rows, since more than one row can show the same stat, such as one on a
  // page and one on the sheet.
  const bool again = !_isSheetOpen && _selectedRow && _selectedRow->Stat() == row.Stat();
  _selectedRow = again ? nullptr : &row;
  _selectedAttribute.reset();
  ApplySelection();
}

void HeroStats::SelectAttribute(HeroAttribute attribute) {
  const bool again = !_isSheetOpen && _selectedAttribute == attribute;
  _selectedAttribute = again ? std::nullopt : std::optional(attribute);
  _selectedRow = nullptr;
  ApplySelection();
}

void HeroStats::ClearSelection() {
  _selectedRow = nullptr;
  _selectedAttribute.reset();
  ApplySelection();
}

bool HeroStats::IsLit(const HeroStatRow& row) const { return _dependent[size_t(row.Stat())]; }

void HeroStats::ApplySelection() {
  if (!Facade::Player) return;
  // Must be rebuilt before the calls below, which read it. It stays empty while a row is selected:
  // that row is picked, but no row is lit.
  _dependent.reset();
  Color light = _selectedRow ? _selectedRow->Color() : Color::White;
  if (_selectedAttribute) {
    light = EntryOf(*_selectedAttribute).Icon->Tint();
    for (auto row : _rows)
      if (AttributesOf(*row).Has(*_selectedAttribute)) _dependent.set(size_t(row->Stat()));
  }
  MarkRows(light);
  MarkAttributes();
  MarkTabs(light);
  ShowCard();
}

void HeroStats::MarkRows(Color light) {
  _litSheetRows.clear();
  for (size_t i = 0; i < _rows.size(); ++i) {
    HeroStatRow& row = *_rows[i];
    const bool picked = _selectedRow && _selectedRow->Stat() == row.Stat();
    const bool lit = IsLit(row);
    row.SetState(lit, _selectedAttribute && !lit, picked);
    // The picked row goes in too, so the sheet's arrows can lead back to it when it is scrolled
    // out of view.
    if ((picked || lit) && _rowPages[i] == OnlyOnSheet) _litSheetRows.push_back(&row.Area());
  }
  _sheetLayout->SetLitRows(_litSheetRows, light);
}

void HeroStats::MarkAttributes() {
  const HeroStatAttributes feeding = _selectedRow ? AttributesOf(*_selectedRow) : HeroStatAttributes();
  for (const AttributeEntry& entry : _attributes) {
    const bool selected = entry.Attribute == _selectedAttribute;
    entry.Selected->SetActive(selected);
    entry.Feeding->SetActive(!selected && feeding.IsFedBy(entry.Attribute));
  }
}

// A dot points to lit rows on a page that isn't open. Only an attribute lights rows, so a selected
// row leaves the dots off.
void HeroStats::MarkTabs(Color light) {
  for (int page = 0; page < int(_tabDots.size()); ++page) {
    bool hasLitRow = false;
    for (size_t i = 0; i < _rows.size(); ++i) hasLitRow |= _rowPages[i] == page && IsLit(*_rows[i]);
    UiImage& dot = *_tabDots[size_t(page)];
    dot.Object().SetActive(hasLitRow && page != _tab);
    dot.SetTint(light);
  }
}

// Only the popup needs placing. With nothing selected the popup is hidden, but the sheet's card
// isn't touched.
void HeroStats::ShowCard() {
  HeroStatSourcesCard& card = _isSheetOpen ? *_sheetCard : *_popup;
  if (_selectedRow) {
    ExplainRow(card);
    if (!_isSheetOpen) PlacePopup(_selectedRow->Area(), false);
  } else if (_selectedAttribute) {
    ExplainAttribute(card);
    if (!_isSheetOpen) PlacePopup(EntryOf(*_selectedAttribute).Button->Area(), true);
  } else {
    HidePopup();
  }
}

void HeroStats::ExplainRow(HeroStatSourcesCard& card) {
  const PlayerStats& hero = Facade::Player->Stats();
  const HeroStat stat = _selectedRow->Stat();
  // Both calls below fill this one vector, so the sections of the previous row must go first.
  _sections.clear();
  hero.ExplainHeroStat(stat, _sections);
  if (_selectedRow->SubStat() != HeroStat::None) hero.ExplainHeroStat(_selectedRow->SubStat(), _sections);
  const bool isTier = HeroStatSources::UnitOf(stat) == HeroStatUnit::Tier;
  card.ShowStat(*this, *_selectedRow, _sections, ValueText(stat), isTier ? TierName(stat) : LocString());
}

// Lists one row for each dependent stat, the first that lies on a page. Stats with rows only on
// the sheet are left out. Reads _dependent, so ApplySelection has to fill that first.
void HeroStats::ExplainAttribute(HeroStatSourcesCard& card) {
  _affected.clear();
  std::bitset<HeroStatCount> listed;
  for (size_t i = 0; i < _rows.size(); ++i) {
    const size_t stat = size_t(_rows[i]->Stat());
    if (_rowPages[i] == OnlyOnSheet || !_dependent[stat] || listed[stat]) continue;
    listed.set(stat);
    _affected.push_back(_rows[i]);
  }
  const HeroAttribute attribute = *_selectedAttribute;
  const HeroStatSources sources = Facade::Player->Stats().ExplainHeroStat(StatOf(attribute));
  card.ShowAttribute(*this, attribute, sources, EntryOf(attribute).Description, _affected);
}

void HeroStats::PlacePopup(const UiRect& anchor, bool toTheRight) {
  // Has to be read before the popup is activated, as it decides below whether this is a new
  // appearance or just a move.
  const bool wasShown = _popup->Object().ActiveSelf();
  _popup->Object().SetActive(true);
  UiRect& card = _popup->RectTransform();
  const UiRect& parent = static_cast<UiRect&>(*card.Parent());
  const Rect room = parent.LocalRect();
  const float margin = _popupMargin;
  _popup->FitHeight(room.Height() - 2 * margin);

  const Vec2 size = card.Size();
  const Rect beside = anchor.In(parent);
  // Keeps the card inside the room, even if it then covers the anchor. With a margin of 24, a room
  // from 0 to 1000 and a card 300 wide, an anchor ending at 500 puts the left edge at 524, but one
  // ending at 800 puts it at 676 and not at 824.
  const float left = toTheRight ? std::min(beside.Max.X + margin, room.Max.X - margin - size.X)
                                : std::max(beside.Min.X - margin - size.X, room.Min.X + margin);
  // Y grows upwards. The card starts a margin above the anchor's top, is raised if it would reach
  // below the room, and is capped at the room's top last, so the cap wins.
  const float top = std::min(std::max(beside.Max.Y + margin, room.Min.Y + margin + size.Y), room.Max.Y - margin);
  card.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  card.SetPivot({0, 1});
  // The anchors are at the parent's center and the pivot is the card's top left corner, so the
  // position is that corner measured from the center.
  card.SetAnchoredPosition(Vec2{left, top} - room.Center());
  if (wasShown) return;
  _dim->Show(this);
  _window->EnterAnimations(_popup->Object()).Detach();
}

void HeroStats::HidePopup() {
  _dim->Hide(this);
  _popup->Object().SetActive(false);
}
