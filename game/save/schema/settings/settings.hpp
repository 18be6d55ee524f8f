// What the player has set up on this device.
#pragma once
#include "game/save/schema/settings/graphics_settings.hpp"
#include "game/save/schema/settings/loot_settings.hpp"
#include "game/save/schema/settings/mobile_ui.hpp"

enum class GamepadIconsPreset { GamepadIconsAuto, GamepadIconsXbox, GamepadIconsPlayStation };

// When the meaning of a setting's values changes, the setting gets a new key.
struct Settings : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ObservableProperty<bool> TouchVfx{this, "TouchVfx", true}, TouchSfx{this, "TouchSfx", true};
  ObservableProperty<bool> MagesAttackIndicators{this, "MagesAttackIndicators", true};  // of common enemies and turrets
  ObservableProperty<bool> BossesAttackIndicators{this, "BossesAttackIndicators", true};
  ObservableProperty<bool> Vibration{this, "Vibration", true}, ShakeVibration{this, "ShakeVibration", true};
  ObservableProperty<bool> MapFadeEarlierSessions{this, "MapFadeEarlierSessions", true};
  ObservableProperty<std::string> SelectedLanguageV4{this, "SelectedLanguageV4"};  // empty before the first start

  ObservableProperty<float> VolumeMusic{this, "VolumeMusic", 0.7f}, VolumeFx{this, "VolumeFx", 0.7f},
      VolumeUi{this, "VolumeUi", 0.7f}, VolumeNpc{this, "VolumeNpc", 0.7f};
  ObservableProperty<float> Volume{this, "Volume", 1};  // the master volume
  ObservableProperty<float> VolumeAmbient{this, "VolumeAmbient", 1};

  ObservableProperty<float> ResolutionScaleV2{this, "ResolutionScaleV2", 0.7f};  // of the window's width and height
  ObservableProperty<float> RenderScaleV2{this, "RenderScaleV2", 0.6f};          // of the world, without the interface
  ObservableProperty<SerializedResolution> DefaultResolutionV2{this, "DefaultResolutionV2"};  // the first window's size
  ObservableProperty<TargetFps> TargetFpsV2{this, "TargetFpsV2", TargetFps::pfs_30};
  ObservableProperty<MipmapLimit> MipmapLimitV4{this, "MipmapLimitV4", MipmapLimit::MipmapFull};
  ObservableProperty<ShadowsQuality> ShadowsQualityV3{this, "ShadowsQualityV3", ShadowsQuality::ShadowsHigh};
  ObservableProperty<bool> GraphicsAutoPresetV1{this, "GraphicsAutoPresetV1"};  // was considered for this device
  ObservableProperty<bool> SoftShadows{this, "SoftShadows"};
  ObservableProperty<FootprintsLevel> Footprints{this, "Footprints", FootprintsLevel::All};
  ObservableProperty<bool> FootprintsFromModeV1{this, "FootprintsFromModeV1"};  // the graphics mode has set Footprints

  ObservableProperty<GamepadIconsPreset> GamepadIcons{this, "GamepadIcons", GamepadIconsPreset::GamepadIconsAuto};
  ::MobileUI MobileUI{this, "MobileUI"};
  ::LootLabels LootLabels{this, "LootLabels"};
  ::LootFilters LootFilters{this, "LootFilters"};
  ObservableProperty<bool> DungeonHudCollapsed{this, "DungeonHudCollapsed"};
  ObservableProperty<int> DungeonHudFoldHints{this, "DungeonHudFoldHints", 2};  // taps until the hint disappears
  ObservableProperty<bool> MobileControlsEditorOpened{this, "MobileControlsEditorOpened"};
};
