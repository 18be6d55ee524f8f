// What feet leave in each kind of ground, and what flies up from it.
#pragma once
#include "engine/assets/template.hpp"
#include "engine/render/material.hpp"

class Collider;

enum class FootPrintKind : uint8_t { None, Pit, Stain, Mud };  // Pit: a dent; Stain: a flat mark; Mud: a wide wet dent

// In the order of the frames in the creatures' height maps.
enum class CreatureFootShape : uint8_t { Boot, Webbed, Hoof, BareBone, LegTips, Talons };

class FootPrintsSettings : public Asset {
 public:
  static constexpr std::string_view Address = "FootPrintsSettings", FallbackSurface = "stone",
                                    SoundPrefix = "AudioEffect-";

  struct Surface {
    std::string Name;
    FootPrintKind Kind = FootPrintKind::None;
    float Length = 0;                                    // of a sole's height map, in metres
    float Width = 1;                                     // as a share of half the length
    float Depth = 0, Rim = 0, Packing = 0, Breakup = 0;  // of a dent: see footprint.glsl
    Color Tint;
    float Opacity = 1;
    float Stain = 0;     // how strong a flat mark is
    float Lifetime = 0;  // seconds
    void Describe(Fields& f);
  };
  struct MaterialSurface {  // by name, so that the settings don't load the material
    std::string Material, Surface;
    void Describe(Fields& f);
  };
  struct StepFx {
    std::string Surface;
    Ptr<Template> Prefab;  // null: nothing flies up, not even the usual dust
    float Amount = 1;      // multiplies the effect's bursts; 0 counts as 1
    void Describe(Fields& f);
  };
  struct CreatureShapeSize {
    CreatureFootShape Shape = CreatureFootShape::Boot;
    float Size = 1;
    void Describe(Fields& f);
  };

  Ptr<::Material> Material;
  Ptr<Texture> Pit, Stain, Mud;  // height maps of the hero's sole,
  Ptr<Texture> Scuff, Crater;    // of where a roll begins, and of where it or a fall ends
  float MudSpread = 2.2f, MudDepthBias = 0.1f, MaskDepth = 0.5f;
  std::vector<Surface> Surfaces;
  std::vector<MaterialSurface> MaterialSurfaces;  // take precedence over a GroundMaterialProvider
  std::vector<StepFx> StepFxs;

  Vec2 PushSize{0.32f, 0.4f};
  float PushDepth = 1.2f, PushRim = 1.5f;
  float RollEndSize = 0.5f, RollEndDepth = 0.8f, RollEndRim = 1.5f;
  float LandDepth = 1.5f;
  float ImpactSize = 0.6f, ImpactDepth = 3.5f, ImpactRim = 4;

  Ptr<Texture> CreaturePit, CreatureStain, CreatureMud;
  int CreaturePitCap = 128, CreatureStainCap = 96, CreatureMudCap = 96;
  std::vector<CreatureShapeSize> CreatureShapeSizes;
  float CreatureLifetime = 0.75f;  // multiplies the surface's lifetime
  float CreatureMaxDistance = 30;  // from the camera

  static Ptr<FootPrintsSettings> Load();  // null if the content has none

  std::optional<std::string_view> SurfaceName(const Collider& ground) const;
  std::optional<std::string_view> TryMaterialSurface(const Collider& ground) const;
  int SurfaceIndex(std::optional<std::string_view> surface) const;  // both return -1 if there is no row
  int StepFxIndex(std::optional<std::string_view> surface) const;
  float CreatureShapeSizeOf(CreatureFootShape shape) const;

  void Describe(Fields& f) override;
};
