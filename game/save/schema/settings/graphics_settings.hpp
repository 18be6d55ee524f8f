// Values that graphics settings take.
#pragma once
#include "game/core/value_text.hpp"

// Defines the choices for frame rate, textures, shadows and footprints, and a resolution that can
// be unset. The TargetFps values equal their numbers, so pfs_45 converts to 45.
enum class TargetFps { pfs_30 = 30, pfs_45 = 45, pfs_60 = 60, pfs_90 = 90 };
enum class MipmapLimit { MipmapFull, MipmapHalf, MipmapQuarter, MipmapEighth };
enum class ShadowsQuality { ShadowsOff, ShadowsBlob, ShadowsLow, ShadowsHigh, ShadowsUltra };
enum class FootprintsLevel { Off, HeroOnly, All };

// A resolution in pixels. It is unset unless Initialized.
struct SerializedResolution {
  SerializedResolution() = default;
  // Any size given here counts as set, even 0 by 0, which therefore differs from a
  // default-constructed resolution.
  SerializedResolution(int width, int height) : Initialized(true), Width(width), Height(height) {}

  bool Initialized = false;
  int Width = 0, Height = 0;

  friend bool operator==(const SerializedResolution&, const SerializedResolution&) = default;
  // The pointers lead into r, so the array mustn't outlive it.
  friend auto FieldsOf(SerializedResolution& r) {
    return std::array{ValueField{"Initialized", &r.Initialized}, ValueField{"Width", &r.Width},
                      ValueField{"Height", &r.Height}};
  }
};
