/*
 * Converts between settings, presets and sets of step indexes, and estimates what a set costs.
 * From and Of both go through ChoiceOf, so a set read from the settings equals a preset's if all
 * steps match, which Preset relies on. The constructor and With clamp each index, so the tables
 * can be read by step without a check. ApplyTo and ApplyAsync carry a set back to the settings.
 */
#include "game/app/settings/graphics_choice.hpp"

#include "engine/core/enum_names.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/app/shaders/shader_warmup.hpp"
#include "game/save/schema/storage.hpp"

namespace {
// Indexed by step, so each table needs one entry for each step of its option, here low, high and
// ultra, or off and on. The values are percentages of the heaviest step.
constexpr float ShadowLoad[]{40, 70, 100}, ShadowMemory[]{6, 25, 100}, SoftShadowLoad[]{30, 100};
// One entry for each of TextureSteps, in the same order.
constexpr float TextureMemory[]{15, 30, 55, 100};

// T is deduced from the list alone, and the value is converted to it. pfs_60 is step 2 of
// FpsSteps; a value that is not in the list becomes step 0.
template <class T, size_t N> int StepOf(const std::array<T, N>& steps, std::type_identity_t<T> value) {
  const auto found = std::ranges::find(steps, value);
  return found == steps.end() ? 0 : int(found - steps.begin());
}

GraphicsChoice ChoiceOf(const GraphicsAutoPreset::PresetValues& values, bool softShadows) {
  using Choice = GraphicsChoice;
  // The order must be that of the constructor's parameters: they are all int, so the compiler
  // would not notice a swap.
  return {Choice::ScaleIndex(values.ResolutionScale),       Choice::ScaleIndex(values.RenderScale),
          StepOf(Choice::ShadowSteps, values.Shadows),      softShadows,
          StepOf(Choice::TextureSteps, values.Mipmaps),     StepOf(Choice::FpsSteps, values.Fps),
          StepOf(Choice::FootprintSteps, values.Footprints)};
}

template <class E> std::string_view EnumeratorName(E value) { return EnumNames::Of<E>().NameOf(int64_t(value)); }

std::string_view ModeName(const GraphicsChoice& choice) {
  return choice.Preset() ? EnumeratorName(*choice.Preset()) : "Custom";
}
}  // namespace

GraphicsChoice::GraphicsChoice(int resolution, int renderScale, int shadows, int softShadows, int textures, int fps,
                               int footprints)
    : _steps{resolution, renderScale, shadows, softShadows, textures, fps, footprints} {
  // Runs after the array is filled, because Index reads from it. A resolution of 20 becomes 16,
  // the last of 17 steps.
  for (GraphicsTile tile : Tiles) _steps[size_t(tile)] = std::clamp(Index(tile), 0, Count(tile) - 1);
}

GraphicsChoice GraphicsChoice::From(const Settings& settings) {
  return ChoiceOf({.Fps = settings.TargetFpsV2,
                   .ResolutionScale = settings.ResolutionScaleV2,
                   .RenderScale = settings.RenderScaleV2,
                   .Shadows = settings.ShadowsQualityV3,
                   .Mipmaps = settings.MipmapLimitV4,
                   .Footprints = settings.Footprints},
                  settings.SoftShadows);
}

GraphicsChoice GraphicsChoice::Of(GraphicsPreset preset) {
  // PresetValues has no soft shadows, so they are added here: Maximum alone has them, matching
  // ApplyToDesktop.
  return ChoiceOf(GraphicsAutoPreset::Values(preset), preset == GraphicsPreset::Maximum);
}

FootprintsLevel GraphicsChoice::FootprintsOfMode(const Settings& settings) {
  const GraphicsChoice choice = From(settings);
  for (GraphicsPreset preset : Presets) {
    const GraphicsChoice mode = Of(preset);
    // Taking over the preset's footprints leaves the comparison to the other six options. Balance
    // with its footprints switched off still matches Balance, and the result is All.
    if (choice.With(GraphicsTile::Footprints, mode.Index(GraphicsTile::Footprints)) == mode) return mode.Footprints();
  }
  return FootprintsLevel::All;
}

std::array<IObservableProperty<>*, GraphicsChoice::Tiles.size()> GraphicsChoice::Options(Settings& settings) {
  // In the order of Tiles, so that an index into one fits the other.
  return {&settings.ResolutionScaleV2, &settings.RenderScaleV2, &settings.ShadowsQualityV3, &settings.SoftShadows,
          &settings.MipmapLimitV4,     &settings.TargetFpsV2,   &settings.Footprints};
}

int GraphicsChoice::ScaleIndex(float value) {
  // The reverse of Scale: 0.65 gives 0.45 / 0.05 = 9, and Scale(9) is 0.65 again. Rounding absorbs
  // the float error, and anything below 0.2 becomes step 0.
  return std::clamp(RoundToInt((Clamp01(value) - 0.2f) / 0.05f), 0, ScaleSteps - 1);
}

int GraphicsChoice::Count(GraphicsTile tile) {
  switch (tile) {
    case GraphicsTile::Shadows: return ShadowSteps.size();
    case GraphicsTile::SoftShadows: return 2;
    case GraphicsTile::Textures: return TextureSteps.size();
    case GraphicsTile::Fps: return FpsSteps.size();
    case GraphicsTile::Footprints: return FootprintSteps.size();
    // The two scales, Resolution and RenderScale.
    default: return ScaleSteps;
  }
}

GraphicsChoice GraphicsChoice::With(GraphicsTile tile, int index) const {
  GraphicsChoice changed = *this;
  // An index past either end stays at that end: 9 for Fps becomes 3.
  changed._steps.at(size_t(tile)) = std::clamp(index, 0, Count(tile) - 1);
  return changed;
}

// Counts the options that differ, not how many steps lie between them.
int GraphicsChoice::Differences(const GraphicsChoice& other) const {
  return int(std::ranges::count_if(Tiles, [&](GraphicsTile tile) { return Index(tile) != other.Index(tile); }));
}

std::optional<GraphicsPreset> GraphicsChoice::Preset() const {
  // All seven options must match, so a change of the footprints alone already makes the mix the
  // player's own.
  const auto found = std::ranges::find(Presets, *this, &Of);
  return found == Presets.end() ? std::nullopt : std::optional(*found);
}

// The presets are sorted by load, so comparing loads finds the neighbours even of the player's own mix.
int GraphicsChoice::Neighbour(int direction) const {
  // Stays -1 if no preset is lighter.
  int lighter = -1;
  for (int index = 0; index < int(Presets.size()); ++index) {
    const float load = Of(Presets[size_t(index)]).Load();
    // Going up, the first heavier preset is the nearest. An equal load does not count, so a preset
    // is not its own neighbour.
    if (direction >= 1 && load > Load()) return index;
    // Going down, the last lighter preset is the nearest, so the loop has to run to the end.
    if (load < Load()) lighter = index;
  }
  return direction >= 1 ? -1 : lighter;
}

// Uses the enumerator's number as the rate, so the last step gives 100.
float GraphicsChoice::FpsLoad() const { return float(Fps()) * 100 / float(FpsSteps.back()); }

float GraphicsChoice::Load() const {
  // The weights add up to 1, so Maximum, with 100 in each part, gives 100. Keep that sum when
  // changing one. Textures and footprints add no load.
  return 0.32f * Pixels(Resolution()) + 0.22f * Pixels(RenderScale()) + 0.30f * FpsLoad() +
         0.08f * ShadowLoad[Step(GraphicsTile::Shadows)] + 0.08f * SoftShadowLoad[SoftShadows()];
}

float GraphicsChoice::Memory() const {
  // These weights add up to 1 too. Fast gives 0.35 * 36 + 0.15 * 25 + 0.05 * 6 + 0.45 * 30 =
  // 30.15.
  return 0.35f * Pixels(Resolution()) + 0.15f * Pixels(RenderScale()) +
         0.05f * ShadowMemory[Step(GraphicsTile::Shadows)] + 0.45f * TextureMemory[Step(GraphicsTile::Textures)];
}

std::optional<float> GraphicsChoice::TileLoad(GraphicsTile tile) const {
  switch (tile) {
    case GraphicsTile::Resolution:
    // Without the weight it has in Load: a scale of 0.5 gives 25, as the number of pixels grows
    // with its square.
    case GraphicsTile::RenderScale: return Pixels(Scale(Index(tile)));
    case GraphicsTile::Shadows: return ShadowLoad[Step(tile)];
    case GraphicsTile::SoftShadows: return SoftShadowLoad[Step(tile)];
    case GraphicsTile::Fps: return FpsLoad();
    default: return std::nullopt;
  }
}

std::optional<float> GraphicsChoice::TileMemory(GraphicsTile tile) const {
  switch (tile) {
    case GraphicsTile::Resolution:
    case GraphicsTile::RenderScale: return Pixels(Scale(Index(tile)));
    case GraphicsTile::Shadows: return ShadowMemory[Step(tile)];
    case GraphicsTile::Textures: return TextureMemory[Step(tile)];
    default: return std::nullopt;
  }
}

void GraphicsChoice::ApplyTo(Settings& settings) const {
  // Writes the value of the step, so a stored scale of 0.62 that went through From comes back as
  // 0.6.
  settings.ResolutionScaleV2 = Resolution();
  settings.RenderScaleV2 = RenderScale();
  settings.ShadowsQualityV3 = Shadows();
  settings.MipmapLimitV4 = Textures();
  settings.TargetFpsV2 = Fps();
  settings.Footprints = Footprints();
}

Task<bool> GraphicsChoice::ApplyAsync(Settings& settings) const {
  // The callback holds its own copy of the choice, which may be gone by the time it runs. The
  // settings are held by reference and must outlive the task.
  return ShaderWarmup::ChangeSoftShadowsAsync(SoftShadows(),
                                              {&settings, [choice = *this, &settings] { choice.ApplyTo(settings); }});
}

// Lists the names of the changed options separated by commas, such as "Shadows,Fps"; the list is
// empty if both sets are equal.
void ReportGraphicsChanged(const GraphicsChoice& from, const GraphicsChoice& to) {
  std::string changed;
  for (GraphicsTile tile : GraphicsChoice::Tiles) {
    if (from.Index(tile) == to.Index(tile)) continue;
    if (!changed.empty()) changed += ',';
    changed += EnumeratorName(tile);
  }
  FirebaseAnalyticsProvider::Send("Graphics_Changed", {{"mode", ModeName(to)},
                                                       {"from", ModeName(from)},
                                                       {"changed", changed},
                                                       {"resolution", RoundToInt(to.Resolution() * 100)},
                                                       {"render_scale", RoundToInt(to.RenderScale() * 100)},
                                                       {"fps", int(to.Fps())},
                                                       {"shadows", EnumeratorName(to.Shadows())},
                                                       {"textures", EnumeratorName(to.Textures())},
                                                       {"soft", int(to.SoftShadows())},
                                                       {"footprints", EnumeratorName(to.Footprints())}});
}
