/*
 * Chooses the sound and effect of a weapon's hit by looking up the ground's material name in a
 * table of members. Several names may share one pair, as bone piles do with the road.
 */
#include "game/props/surfaces/weapon_hit_fx_preset.hpp"

#include "game/props/surfaces/ground_material_provider.hpp"

REGISTER_TYPE(WeaponHitFxPreset);

void WeaponHitFxPreset::Describe(Fields& f) {
  f("fallback", _fallback);
  f("grass", _grass);
  f("wetGrass", _wetGrass);
  f("road", _road);
  f("sand", _sand);
  f("wood", _wood);
  f("metal", _metal);
  f("water", _water);
}

WeaponHitFxPreset::Pair WeaponHitFxPreset::TryGetPair(Ref<GroundMaterialProvider> ground) const {
  using Self = WeaponHitFxPreset;
  static constexpr std::pair<std::string_view, Pair Self::*> ByMaterial[] = {
      {"AudioEffect-grass", &Self::_grass},        {"AudioEffect-dry-grass", &Self::_grass},
      {"AudioEffect-wet-grass", &Self::_wetGrass}, {"AudioEffect-road", &Self::_road},
      {"AudioEffect-bone-pile", &Self::_road},     {"AudioEffect-sand", &Self::_sand},
      {"AudioEffect-field", &Self::_sand},         {"AudioEffect-wooden-planks", &Self::_wood},
      {"AudioEffect-metal-cage", &Self::_metal},
  };
  for (auto [material, member] : ByMaterial) {
    // Names must match in full. Without ground no row matches, and the loop ends in the fallback.
    if (!ground || ground->MaterialName() != material) continue;
    const Pair& own = this->*member;
    // Each half falls back by itself: if sand has a sound but no effect, its own sound goes with
    // the fallback's effect.
    return {own.Sfx.IsSet() ? own.Sfx : _fallback.Sfx, own.VfxPrefab.IsSet() ? own.VfxPrefab : _fallback.VfxPrefab};
  }
  return _fallback;
}
