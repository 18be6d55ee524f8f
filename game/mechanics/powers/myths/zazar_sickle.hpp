// The sickle of the titans: a heavy blow stops time around the hero, for regular enemies and for all enemy shots.
#pragma once
#include "engine/render/material.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"

class Projectile;

class UM_ZazarSickle_LordOfTime : public WeaponPower<class TimeTracker> {
 public:
  static constexpr Name TooltipKey = "zazar-sickle-lord-of-time", PopupTextKey = "zazar-sickle-lord-of-time-popup";

  float Radius = 6;  // of the dome in which time stands still
  float Duration = 3;
  float Cooldown = 12;                // from when the dome opens
  Color Tint{0.55f, 0.55f, 0.6f, 1};  // of stopped enemies
  Ptr<Material> DomeMaterial;
  Color DomeColor{0.3f, 0.31f, 0.34f, 1};
  float DomeOpacity = 0.85f, DomeFadeIn = 0.3f;
  Color LiftColor{0.86f, 0.89f, 0.95f, 1};  // of the dome while it fades out
  float LiftTime = 0.6f;
  AssetRef<Template> CoronaVfx;  // played when the dome lifts
  float CoronaVfxLifetime = 2;
  Color CoronaTint{0.9f, 0.94f, 1, 1};

  static bool IsInside(Vec3 center, float radius, Vec3 position) {
    return LengthSquared(position - center) <= radius * radius;
  }
  static bool IsHostile(const Projectile& shot);  // a shot whose archer is gone is hostile

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Radius), Number(Duration), Number(Cooldown))};
  }
  void Describe(Fields& f) override;
};
