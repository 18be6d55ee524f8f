// A full set of the seven graphics options, each as an index into its list of steps, and what the set costs.
#pragma once
#include "game/app/settings/graphics_auto_preset.hpp"

enum class GraphicsTile { Resolution, RenderScale, Shadows, SoftShadows, Textures, Fps, Footprints };

class GraphicsChoice {
 public:
  static constexpr int ScaleSteps = 17;  // from 20% to 100%
  static constexpr std::array Tiles{GraphicsTile::Resolution,  GraphicsTile::RenderScale, GraphicsTile::Shadows,
                                    GraphicsTile::SoftShadows, GraphicsTile::Textures,    GraphicsTile::Fps,
                                    GraphicsTile::Footprints};
  static constexpr std::array Presets{GraphicsPreset::Fast, GraphicsPreset::Economy, GraphicsPreset::Balance,
                                      GraphicsPreset::Quality, GraphicsPreset::Maximum};
  static constexpr std::array ShadowSteps{ShadowsQuality::ShadowsLow, ShadowsQuality::ShadowsHigh,
                                          ShadowsQuality::ShadowsUltra};
  static constexpr std::array TextureSteps{MipmapLimit::MipmapEighth, MipmapLimit::MipmapQuarter,
                                           MipmapLimit::MipmapHalf, MipmapLimit::MipmapFull};
  static constexpr std::array FpsSteps{TargetFps::pfs_30, TargetFps::pfs_45, TargetFps::pfs_60, TargetFps::pfs_90};
  static constexpr std::array FootprintSteps{FootprintsLevel::Off, FootprintsLevel::HeroOnly, FootprintsLevel::All};

  GraphicsChoice() = default;
  GraphicsChoice(int resolution, int renderScale, int shadows, int softShadows, int textures, int fps,
                 int footprints);                        // each is clamped to its steps
  static GraphicsChoice From(const Settings& settings);  // unknown values become the first step; scales are rounded
  static GraphicsChoice Of(GraphicsPreset preset);
  static FootprintsLevel FootprintsOfMode(const Settings& settings);  // of the preset whose other six options match
  static std::array<IObservableProperty<>*, Tiles.size()> Options(Settings& settings);  // to subscribe to

  static float Scale(int index) { return float(index * 5 + 20) / 100; }
  static int ScaleIndex(float value);
  static float Pixels(float scale) { return scale * scale * 100; }
  static int Count(GraphicsTile tile);

  float Resolution() const { return Scale(Index(GraphicsTile::Resolution)); }
  float RenderScale() const { return Scale(Index(GraphicsTile::RenderScale)); }
  ShadowsQuality Shadows() const { return ShadowSteps[Step(GraphicsTile::Shadows)]; }
  bool SoftShadows() const { return Index(GraphicsTile::SoftShadows) == 1; }
  MipmapLimit Textures() const { return TextureSteps[Step(GraphicsTile::Textures)]; }
  TargetFps Fps() const { return FpsSteps[Step(GraphicsTile::Fps)]; }
  FootprintsLevel Footprints() const { return FootprintSteps[Step(GraphicsTile::Footprints)]; }

  int Index(GraphicsTile tile) const { return _steps.at(size_t(tile)); }
  GraphicsChoice With(GraphicsTile tile, int index) const;
  int Differences(const GraphicsChoice& other) const;
  std::optional<GraphicsPreset> Preset() const;  // nullopt for the player's own mix
  int Neighbour(int direction) const;            // index of the next lighter (-1) or heavier (+1) preset, or -1

  // In percent of what the heaviest preset costs or, for a single option, of what its heaviest step costs. Nullopt for
  // an option that costs no load, or no memory.
  float Load() const;
  float Memory() const;
  float FpsLoad() const;
  std::optional<float> TileLoad(GraphicsTile tile) const;
  std::optional<float> TileMemory(GraphicsTile tile) const;

  void ApplyTo(Settings& settings) const;           // everything except the soft shadows, which need a warm-up
  Task<bool> ApplyAsync(Settings& settings) const;  // all; the player may decline the warm-up, and then nothing changes

  friend bool operator==(const GraphicsChoice&, const GraphicsChoice&) = default;

 private:
  size_t Step(GraphicsTile tile) const { return size_t(Index(tile)); }
  std::array<int, Tiles.size()> _steps{};
};

void ReportGraphicsChanged(const GraphicsChoice& from, const GraphicsChoice& to);  // to analytics
