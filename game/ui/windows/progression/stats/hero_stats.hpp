// The hero's numbers in the equipment window: pages of rows, the attributes, a card that explains whichever of them is
// selected, and a sheet with all rows. It only shows; nothing here changes the hero.
#pragma once
#include <bitset>
#include <optional>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/player/stats/explanation/hero_stat_attributes.hpp"
#include "game/player/stats/explanation/hero_stat_sources.hpp"

class DimOverlay;
class HeroStatRow;
class HeroStatSourcesCard;
class HeroStatsSheetLayout;
class PointerClickHandler;
class Sprite;
class UILocalizedLabel;
class UIStatCarryWeight;
class UiButton;
class UiGroup;
class UiImage;
class UiRect;
class Window_Equipment;
class Window_EquipmentDetails_Tab;

class HeroStats : public Component {
 public:
  struct AttributeView {
    LocString Name;
    Ptr<Sprite> Icon;
    ::Color Color;
    int Value = 0;
  };

  bool TryHandleBack();  // closes the sheet or clears the selection; false if there was neither

  // How the cards show stats and attributes.
  LocString StatName(HeroStat stat) const;
  Ptr<Sprite> StatIcon(HeroStat stat) const;
  Color StatColor(HeroStat stat) const;
  AttributeView AttributeInfo(HeroAttribute attribute) const;
  std::string ValueText(HeroStat stat) const;  // with a preview of the pending stat points
  LocString TierName(HeroStat stat) const;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct AttributeEntry {
    HeroAttribute Attribute{};
    Ref<UiButton> Button;
    Ref<SceneObject> Selected, Feeding;
    Ref<UiImage> Icon;
    Ref<UILocalizedLabel> Name;
    LocString Description;
    void Describe(Fields& f);
  };
  struct SectionName {  // of a stat without a row
    HeroStat Stat{};
    LocString Name;
    void Describe(Fields& f);
  };
  static constexpr int OnlyOnSheet = -1;

  static HeroStat StatOf(HeroAttribute attribute);
  Ref<HeroStatRow> RowOf(HeroStat stat) const;
  Ref<HeroStatRow> LookOf(HeroStat stat) const;
  const AttributeEntry& EntryOf(HeroAttribute attribute) const;
  HeroStatAttributes AttributesOf(const HeroStatRow& row) const;
  void ScheduleRefresh();
  void Refresh();
  void ShowValue(HeroStatRow& row) const;

  int PageOf(const HeroStatRow& row) const;
  void SelectTab(int index);
  void SelectRow(HeroStatRow& row);
  void SelectAttribute(HeroAttribute attribute);
  void ClearSelection();
  bool HasSelection() const { return _selectedRow || _selectedAttribute; }
  bool IsLit(const HeroStatRow& row) const;
  void ApplySelection();
  void MarkRows(Color light);
  void MarkAttributes();
  void MarkTabs(Color light);

  void ShowCard();
  void ExplainRow(HeroStatSourcesCard& card);
  void ExplainAttribute(HeroStatSourcesCard& card);
  void PlacePopup(const UiRect& anchor, bool toTheRight);
  void HidePopup();

  Task<> OpenSheet();
  Task<> CloseSheet(bool instant);
  void FadePanel(bool visible);

  void HandleGamepad();
  void HandleTapOutside();
  void HandleFocusOutside();
  bool BelongsToPanel(const Transform& hit) const;

  Ref<Window_Equipment> _window;
  std::vector<Ref<Window_EquipmentDetails_Tab>> _tabs;
  std::vector<Ref<SceneObject>> _pages;
  std::vector<Ref<UiImage>> _tabDots;
  Ref<UiGroup> _panel, _covered;  // _covered lies under the sheet, and is disabled while that is open
  Ref<UiButton> _allStatsButton;
  Ref<HeroStatSourcesCard> _popup, _sheetCard;
  float _popupMargin = 24;
  Ref<DimOverlay> _dim;
  Ref<SceneObject> _sheet;
  Ref<UiButton> _sheetBack;
  Ref<PointerClickHandler> _sheetBackground;  // a gamepad can't reach it
  Ref<HeroStatsSheetLayout> _sheetLayout;
  Ref<UILocalizedLabel> _title;
  LocString _sheetTitle;
  std::vector<Ref<HeroStatRow>> _rows;
  std::vector<Ref<UIStatCarryWeight>> _carryWeights;
  std::vector<AttributeEntry> _attributes;
  std::vector<SectionName> _sectionNames;
  std::vector<LocString> _weightTiers, _massTiers;
  LocString _tierPreview;

  LocString _windowTitle;
  bool _isSheetOpen = false;
  int _sheetVersion = 0;  // counts openings and closings: the latest wins over one that is still animating
  int _tab = 0;
  Ref<HeroStatRow> _selectedRow;  // at most one of these two is set
  std::optional<HeroAttribute> _selectedAttribute;
  std::vector<int> _rowPages;
  std::bitset<HeroStatCount> _dependent;  // the stats that depend on the selected attribute
  mutable HeroStatAttributeMap _attributeMap;
  std::vector<HeroStatSources> _sections;
  std::vector<Ref<HeroStatRow>> _affected;
  std::vector<Ref<UiRect>> _litSheetRows;
};
