/*
 * Turns facts about a device into a graphics preset and writes its values into the settings. Apply
 * does this until GraphicsAutoPresetV1 is set: a phone gets the lower of two verdicts, by chip and
 * by memory, while a desktop goes through ApplyToDesktop. The chip rules read model numbers with
 * NameReader, from the GPU's name in lower case or, for Apple, from the device model. Both
 * verdicts are either Balance or Quality, so a phone gets no other preset here.
 */
#include "game/app/settings/graphics_auto_preset.hpp"

#include <fmt/format.h>

#include <charconv>

#include "engine/camera/screen.hpp"
#include "engine/core/enum_names.hpp"
#include "engine/platform/device_facts.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/save/schema/settings/settings.hpp"

namespace {
using enum GraphicsPreset;
using enum TargetFps;
using enum ShadowsQuality;
using enum MipmapLimit;
using enum FootprintsLevel;

// One row for each GraphicsPreset in the order of that enum, because Values uses the preset's
// number as the index. Reorder both together.
constexpr GraphicsAutoPreset::PresetValues Presets[] = {
    {pfs_30, 0.6f, 0.5f, ShadowsLow, MipmapQuarter, HeroOnly}, {pfs_30, 0.65f, 0.55f, ShadowsLow, MipmapHalf, HeroOnly},
    {pfs_30, 0.7f, 0.6f, ShadowsHigh, MipmapFull, All},        {pfs_60, 0.8f, 0.7f, ShadowsUltra, MipmapFull, All},
    {pfs_90, 1.0f, 1.0f, ShadowsUltra, MipmapFull, All},
};

GraphicsPreset Strong(bool strong) { return strong ? Quality : Balance; }

// Reads a name from left to right.
struct NameReader {
  // The part not read yet. It is a view, so the string behind it must outlive the reader.
  std::string_view Left;

  bool Take(std::string_view word) {
    if (!Left.starts_with(word)) return false;
    Left.remove_prefix(word.size());
    return true;
  }
  NameReader& SkipTo(size_t place) {
    // A failed find passes npos, which the minimum turns into the end of the text: nothing is
    // left, and Number then gives 0.
    Left.remove_prefix(std::min(place, Left.size()));
    return *this;
  }
  // If the word is missing, nothing is left to read. "adreno (tm) 740" after "adreno" leaves "
  // (tm) 740".
  NameReader& After(std::string_view word) {
    SkipTo(Left.find(word)).Take(word);
    return *this;
  }
  NameReader& ToDigits() { return SkipTo(Left.find_first_of("0123456789")); }
  NameReader& PastSpaces() { return SkipTo(Left.find_first_not_of(" \t")); }

  std::optional<int> TakeNumber() {  // nullopt if no digits come next, or too many for an int
    int number = 0;
    // Checked first because from_chars would also accept a minus sign.
    if (Left.empty() || !std::isdigit(uint8_t(Left[0]))) return std::nullopt;
    auto [end, error] = std::from_chars(Left.begin(), Left.end(), number);
    // Even if the number is too large, from_chars points behind its last digit, so reading goes on
    // after it.
    SkipTo(size_t(end - Left.begin()));
    return error == std::errc() ? std::optional(number) : std::nullopt;
  }
  int Number() { return TakeNumber().value_or(0); }
};

bool IsOfWord(char c) { return std::isalnum(uint8_t(c)) || c == '_'; }

// For "adreno (tm) 740" the digits follow a space, so the model is 740 and the result Quality. The
// name must contain "adreno", as ByGpu ensures: this keeps the index of the character before the
// digits in range, even if there are none.
std::optional<GraphicsPreset> ByAdreno(std::string_view name) {
  NameReader reader = NameReader(name).After("adreno").ToDigits();
  const bool beginsWord = !IsOfWord(name[name.size() - reader.Left.size() - 1]);  // false for the 1 of "x1-85"
  const int model = beginsWord ? reader.Number() : 0;
  if (model < 300) return std::nullopt;
  // So 730 and 830 are Quality, while 720 and 810 are Balance.
  return Strong((model >= 722 && model <= 799) || model > 819);
}

// Finds the first "mc" or "mp" that begins a word and has a number right behind it: "mali-g610
// mc6" gives 6. Without one the count is 0, which the rules of ByMali treat as few cores.
int MaliCores(std::string_view name) {  // "mc6", "mp20"
  // Starts at 1 because the character before the word is looked at too.
  for (size_t i = 1; i < name.size(); ++i) {
    NameReader reader{name.substr(i)};
    if (IsOfWord(name[i - 1]) || !(reader.Take("mc") || reader.Take("mp"))) continue;
    if (auto cores = reader.TakeNumber()) return *cores;
  }
  return 0;
}

GraphicsPreset ByMali(std::string_view name) {
  // Comes before the model number, since "immortalis-g715" has no "mali-g" and would be read as
  // model 0, which is Balance.
  if (name.contains("immortalis") || name.contains("ultra")) return Quality;
  const int model = NameReader(name).After("mali-g").Number(), cores = MaliCores(name);
  switch (model) {
    case 610: return Strong(cores > 5);
    case 615: return Strong(cores >= 5);
    case 710: return Strong(cores > 7);
    // Also takes names without a number after "mali-g", as model 0, and two-digit models such as
    // 78: both are Balance.
    default: return Strong(model == 715 || model > 719);
  }
}

std::string InLowerCase(std::string_view name) {
  std::string lower(name);
  // The cast matters: tolower is undefined for negative values, which a plain char may hold.
  for (char& c : lower) c = char(std::tolower(uint8_t(c)));
  return lower;
}

// The first family that matches decides, and its rule may still return nullopt, as ByAdreno does
// for a model below 300. All words are compared in lower case.
std::optional<GraphicsPreset> ByGpu(std::string_view gpu) {
  const std::string name = InLowerCase(gpu);
  auto has = [&](auto... words) { return (name.contains(words) || ...); };

  if (has("adreno")) return ByAdreno(name);
  if (has("mali", "immortalis")) return ByMali(name);
  if (has("powervr", "imagination") || name.starts_with("img")) return Strong(has("d-series", "dxt", "dxd", "dxs"));
  // "xclipse 920" gives Quality, "xclipse 540" Balance.
  if (has("xclipse")) return Strong(NameReader(name).After("xclipse").ToDigits().Number() > 899);
  if (has("maleoon")) {
    NameReader reader = NameReader(name).After("maleoon").PastSpaces();
    // Number must run first, since it moves Left behind the digits. "maleoon 920" is Quality, but
    // in "maleoon 920a" a letter follows directly, so it is Balance.
    return Strong(reader.Number() > 909 && (reader.Left.empty() || !IsOfWord(reader.Left[0])));
  }
  return std::nullopt;
}

// Unlike the GPU's name, the model is compared with its capitals. Both numbers are required,
// otherwise the result is nullopt. "iPad13,4" is Quality and "iPad13,1" Balance; "iPhone12,1" is
// Quality, and an iPod with both numbers is Balance.
std::optional<GraphicsPreset> ByAppleModel(std::string_view deviceModel) {  // "iPad13,4"
  NameReader reader{deviceModel};
  const bool phone = reader.Take("iPhone"), pad = !phone && reader.Take("iPad");
  if (!phone && !pad && !reader.Take("iPod")) return std::nullopt;
  // The order counts: major is read before the comma, and minor after it.
  const auto major = reader.TakeNumber(), minor = reader.Take(",") ? reader.TakeNumber() : std::nullopt;
  if (!major || !minor) return std::nullopt;
  if (pad) return Strong(major == 8 || (major == 13 && minor >= 4 && minor <= 17) || major >= 14);
  return Strong(phone && major >= 12);
}

bool IsApple(const DeviceFacts& device) { return device.Kind == PlatformKind::IPhone; }

// False if the CPU renders in software, which is slow enough even with the settings of a phone.
bool HasGraphicsCard(const DeviceFacts& device) {
  const std::string name = InLowerCase(device.Gpu);
  auto draws = [&](std::string_view software) { return name.contains(software); };
  // An empty name counts as having no card.
  return !name.empty() && std::ranges::none_of(std::array{"llvmpipe", "softpipe", "swiftshader", "svga3d"}, draws);
}

// The Balance row stands for the defaults here, so if the two drift apart, an untouched desktop no
// longer gets Maximum. Soft shadows are checked separately because PresetValues does not hold
// them.
bool IsAsAtFirst(const Settings& settings) {
  const GraphicsAutoPreset::PresetValues& values = GraphicsAutoPreset::Values(Balance);
  return settings.TargetFpsV2 == values.Fps && settings.ResolutionScaleV2 == values.ResolutionScale &&
         settings.RenderScaleV2 == values.RenderScale && settings.ShadowsQualityV3 == values.Shadows &&
         settings.MipmapLimitV4 == values.Mipmaps && settings.Footprints == values.Footprints && !settings.SoftShadows;
}

// The defaults are made for phones, so a desktop gets the maximum. This happens only once, and only if the settings
// still equal the defaults: what the player has chosen himself is kept.
std::optional<GraphicsPreset> ApplyToDesktop(Settings& settings, const DeviceFacts& device) {
  // Returns before the flag is set, so the next start tries again.
  if (!HasGraphicsCard(device)) return std::nullopt;
  // Set before the comparison, so that settings which the player later returns to the defaults are
  // not raised.
  settings.GraphicsAutoPresetV1 = true;
  if (!IsAsAtFirst(settings)) return std::nullopt;
  GraphicsAutoPreset::Set(settings, Maximum);
  settings.SoftShadows = true;
  return Maximum;
}
}  // namespace

namespace GraphicsAutoPreset {
const PresetValues& Values(GraphicsPreset preset) {
  // A number outside the enum falls back to Balance instead of reading past the table.
  return Presets[size_t(preset >= Fast && preset <= Maximum ? preset : Balance)];
}

// Leaves SoftShadows alone; a caller who wants them sets them itself, as ApplyToDesktop does.
void Set(Settings& settings, GraphicsPreset preset) {
  const PresetValues& values = Values(preset);
  settings.TargetFpsV2 = values.Fps;
  settings.ResolutionScaleV2 = values.ResolutionScale;
  settings.RenderScaleV2 = values.RenderScale;
  settings.ShadowsQualityV3 = values.Shadows;
  settings.MipmapLimitV4 = values.Mipmaps;
  settings.Footprints = values.Footprints;
}

std::optional<GraphicsPreset> Apply(Settings& settings, const DeviceFacts& device) {
  if (settings.GraphicsAutoPresetV1) return std::nullopt;
  if (!device.IsPhone()) return ApplyToDesktop(settings, device);
  const GraphicsPreset preset = PickForThisDevice(device);
  // Unlike on a desktop, the present values are overwritten without a comparison.
  Set(settings, preset);
  settings.GraphicsAutoPresetV1 = true;
  return preset;
}

GraphicsPreset PickForThisDevice(const DeviceFacts& device) {
  return Pick(IsApple(device), device.Gpu, device.Model, device.MemoryMb);
}

GraphicsPreset Pick(bool apple, std::string_view gpu, std::string_view deviceModel, int memoryMb) {
  // The minimum relies on the enum going from light to heavy. A Quality chip with 3000 MB gets
  // Balance, and so does an unknown chip with any memory.
  return std::min(ByChip(apple, gpu, deviceModel).value_or(Balance), ByMemory(memoryMb));
}

std::optional<GraphicsPreset> ByChip(bool apple, std::string_view gpu, std::string_view deviceModel) {
  return apple ? ByAppleModel(deviceModel) : ByGpu(gpu);
}

std::optional<GraphicsPreset> ByChipForThisDevice(const DeviceFacts& device) {
  return ByChip(IsApple(device), device.Gpu, device.Model);
}

// A size below 1 sets no limit, so the chip alone decides. 3000 gives Balance, 4096 Quality.
GraphicsPreset ByMemory(int memoryMb) { return Strong(memoryMb < 1 || memoryMb > 3299); }

Chip AndroidChip(const DeviceFacts& device) {
  constexpr int FirstLevelWithSoc = 31;
  if (device.Kind != PlatformKind::Android) return {};
  // Below this API level Soc stays empty, and only the board is given.
  return {device.ApiLevel >= FirstLevelWithSoc ? device.SocMaker + " " + device.SocModel : "", device.Board};
}

// Names the pick of the phone rules even for a desktop, where Apply does not use them.
std::string Describe(const DeviceFacts& device) {
  return fmt::format("gpu '{}', model '{}', memory {} MB -> {}", device.Gpu, device.Model, device.MemoryMb,
                     EnumName(PickForThisDevice(device)));
}

void Report(GraphicsPreset applied, const DeviceFacts& device) {
  using Analytics = FirebaseAnalyticsProvider;
  // Worked out again apart from the applied preset, so that the event shows whether chip or memory
  // set the limit, and tells an unknown chip from one rated Balance.
  const auto byChip = ByChipForThisDevice(device);
  const Chip chip = AndroidChip(device);
  Analytics::Send("Graphics_AutoPreset", {{"preset", EnumName(applied)},
                                          {"by_chip", byChip ? EnumName(*byChip) : "Unknown"},
                                          {"by_memory", EnumName(ByMemory(device.MemoryMb))},
                                          {"table", TableVersion},
                                          {"gpu", Analytics::Clip(device.Gpu)},
                                          {"gpu_api", device.GpuApi},
                                          {"gpu_memory", device.GpuMemoryMb},
                                          {"model", Analytics::Clip(device.Model)},
                                          {"memory", device.MemoryMb},
                                          {"cpu", Analytics::Clip(device.Cpu)},
                                          {"cpu_cores", device.CpuCores},
                                          {"cpu_mhz", device.CpuMhz},
                                          {"soc", Analytics::Clip(chip.Soc)},
                                          {"hardware", Analytics::Clip(chip.Hardware)},
                                          {"screen", fmt::format("{}x{}", Screen::Size().X, Screen::Size().Y)}});
}
}  // namespace GraphicsAutoPreset
