// The card that explains where a stat or an attribute comes from. It doesn't calculate any numbers itself.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "game/player/stats/explanation/hero_stat_sources.hpp"
#include "game/ui/kit/widgets/row_pool.hpp"
#include "game/ui/windows/progression/stats/hero_stat_source_line.hpp"

class HeroStatRow;
class HeroStats;
class UiRect;
class UiScroll;
enum class TextAlign : uint8_t;

// One card serves both stats and attributes: each Show call replaces what the last one left. The
// header and footer stay in place, while the rows between them come from a pool, so no reference
// to a row should be kept across calls.
class HeroStatSourcesCard : public Component {
 public:
  UiRect& RectTransform() const;

  // The first section is the row's own stat. `totalName`, if it is set, is shown in place of `totalText`.
  void ShowStat(const HeroStats& owner, const HeroStatRow& row, std::span<const HeroStatSources> sections,
                std::string totalText, LocString totalName);
  // Lists the attribute's sources first, then the description and the current values of the
  // affected rows, which are read through `owner`.
  void ShowAttribute(const HeroStats& owner, HeroAttribute attribute, const HeroStatSources& sources,
                     const LocString& description, std::span<const Ref<HeroStatRow>> affected);
  // Call it after a Show call, since it measures the rows that are in the list at that moment.
  void FitHeight(float maxHeight);

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  using Words = HeroStatSourceLine::Words;

  void Begin(Ptr<Sprite> icon, const LocString& name, const Words& value, Color color);
  void End(const LocString& hint);
  template <class T> T& Next(T& model);
  void AddGroup(LocString title);
  void AddNote(LocString note, Color color, TextAlign align);
  void AddLines(const HeroStats& owner, const HeroStatSources& section, Color color);
  void AddTotal(const HeroStatSources& section, Color color);
  // `stat` decides how the value is formatted, `color` how it is tinted; an effect replaces that
  // tint with its own.
  void AddLine(const HeroStats& owner, const HeroStatSource& source, Color color, HeroStat stat);
  void ShowEquipment(HeroStatSourceLine& line, const HeroStatSource& source, std::string value, Color color);
  void ShowSetBonus(HeroStatSourceLine& line, const HeroStatSource& source, std::string value, Color color);
  Words DetailOf(const HeroStatSource& source, std::string fallback) const;

  Ref<UiImage> _headerIcon;
  Ref<UILocalizedLabel> _headerName, _headerValue, _hint;
  Ref<UiScroll> _scroll;
  Ref<SceneObject> _footer;
  // Models for the pooled rows; Next picks one by type and takes a row for it.
  Ref<UILocalizedLabel> _groupTemplate, _noteTemplate;
  Ref<HeroStatSourceLine> _lineTemplate, _totalTemplate;
  std::vector<LocString> _groupNames;  // by HeroStatSourceKind
  LocString _total, _sum, _cappedAt, _statPoints, _whereFrom, _eachPoint, _nothing, _full;
  Ptr<Sprite> _baseIcon, _statPointsIcon, _effectIcon;
  Color _neutralColor{0.81f, 0.76f, 0.80f, 1}, _masteryColor{0.89f, 0.72f, 0.40f, 1};
  Color _effectColor{0.89f, 0.42f, 0.35f, 1};
  Color _positiveColor{0.72f, 0.90f, 0.62f, 1}, _negativeColor{0.95f, 0.55f, 0.45f, 1};
  // Extra height that FitHeight adds before applying the maximum.
  float _padding = 10;

  RowPool _rows{Object()};
};
