// The graphics tab: six modes, a tile for each option, and a panel that shows what a change costs before it is made.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/layout_size.hpp"
#include "game/app/settings/graphics_choice.hpp"

class GraphicsScrollHint;
class GraphicsTilesScroll;
class UIGraphicsDeltaCard;
class UIGraphicsModeButton;
class UIGraphicsTile;
class UILocalizedLabel;
class UiGrid;
class UiRect;
class UiSelectable;
class Window_Settings;

class UIGraphicsSettingsPage : public Component, public IResized {
 public:
  static Name ModeKey(std::optional<GraphicsPreset> preset);  // in the table "Master"
  static std::string PreviewScrollHint();

  void Focus(std::optional<GraphicsTile> tile);  // nullopt: the panel is about the mode
  void Refresh();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnResized() override { _needsLayout = true; }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void ShowMode(const GraphicsChoice& choice);
  void ShowTile(const GraphicsChoice& choice, GraphicsTile tile);
  void OnModeClicked(size_t index);
  void OnDeltaClicked(int direction);
  void ApplyPreset(size_t index);
  Task<> RunAsync(Callback<Task<bool>()> action);

  // In ui_graphics_settings_page_layout.cpp:
  void Layout();
  void Navigate(int columns, int rows);
  bool HintWanted() const;
  Task<> OfferScrollHint(CancelToken closed);
  GraphicsScrollHint& Hint();
  void PlayHint();

  Ref<Window_Settings> _window;
  std::vector<Ref<UIGraphicsModeButton>> _modes;  // the presets, then the player's own mix
  std::vector<Ref<UIGraphicsTile>> _tiles;
  Ref<UiRect> _left, _panel, _loadBar, _memoryBar;
  Ref<UiGrid> _grid;
  Ref<GraphicsTilesScroll> _scroll;
  Ref<UILocalizedLabel> _title, _description, _value, _load, _memory;
  Ref<UIGraphicsDeltaCard> _lower, _higher;
  float _panelWidth = 760, _narrowPanelWidth = 660, _wideCanvasWidth = 2100, _panelGap = 48;
  float _minTileWidth = 300, _minTileHeight = 280;

  static inline Ref<UIGraphicsSettingsPage> _shown;
  Ref<Settings> _settings;
  std::optional<GraphicsTile> _focus;
  bool _busy = false, _needsLayout = false, _hintShownThisOpening = false;
  Ref<GraphicsScrollHint> _hint;
  std::optional<CancelSource> _openCancel;
};
