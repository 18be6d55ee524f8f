/*
 * Carries the elemental damage of a returned shot until it lands. Keep stores the elements with
 * their numbers and subscribes to the projectile's Hit event; Apply then runs on each hit and
 * deals the stored damage through a damager built from the shot and the hero.
 */
#include "game/mechanics/powers/shields/returned_elements.hpp"

#include "game/combat/damage/damager_adapter.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/projectiles/projectile.hpp"

void ReturnedElements::Keep(std::span<const Ref<IWeaponElementalDamage>> elements, SceneObject& hero) {
  for (const auto& element : elements)
    _elements.push_back({element->Kind(), float(element->SingleDamage), float(element->DamagePerSecond),
                         float(element->DamageDuration)});
  const Ref<Projectile> shot = Find<Projectile>();
  _damager = Make<DamagerAdapter>(std::vector<Any>{shot, Make<DamagerWrapper>(&hero, &hero)});
  shot->Hit.Add(this, &ReturnedElements::Apply);
}

void ReturnedElements::Apply(const HitInfo& hit) {
  constexpr double VfxSeconds = 5;
  // Without a collider there is no object to damage, so the effects are skipped too.
  if (!hit.Collider) return;
  for (const Kept& kept : _elements) {
    const IWeaponElementalDamage::Element& element = kept.Element;
    // An element without a visual or sound still does its damage.
    if (!element.VfxAssetAddress.empty())
      Effects::Play(std::string(element.VfxAssetAddress), {hit.Point}, VfxSeconds).Detach();
    if (!element.SfxAssetAddress.empty())
      SoundManager::PlaySfx(std::string(element.SfxAssetAddress), hit.Point).Detach();
    element.ApplyTo(hit.Collider->Object(), _damager.Get(), kept.SingleDamage, kept.DamagePerSecond,
                    kept.DamageDuration);
  }
}
