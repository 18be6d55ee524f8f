#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/damage/damager_adapter.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/combat/over_time/dot.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/combat/weapons/effects/weapon_effects.hpp"
#include "game/effects/particle_emitter_shape.hpp"
#include "game/player/stats/player_stats.hpp"

REGISTER_TYPE(WeaponAirDamage);
REGISTER_TYPE(WeaponColdDamage);
REGISTER_TYPE(WeaponEarthDamage);
REGISTER_TYPE(WeaponElectricityDamage);
REGISTER_TYPE(WeaponFatigueDamage);
REGISTER_TYPE(WeaponFireDamage);
REGISTER_TYPE(WeaponPetrificationDamage);
REGISTER_TYPE(WeaponPoisonDamage);
REGISTER_TYPE(WeaponStunDamage);
REGISTER_TYPE(WeaponWaterDamage);

namespace {
constexpr double HitVfxSeconds = 5;

template <class Kind> ADot* EffectOn(SceneObject& target) {
  auto carrier = target.FindAbove<IDotCompatibleProvider<Kind>>();
  return carrier ? &carrier->Implementation() : nullptr;
}

struct Row {
  IWeaponElementalDamage::Element Element;
  const ComponentClass& (*Class)();
};
template <class C, class Kind> constexpr Row RowOf(DamageType impose, DamageType dot,
                                                   std::string_view hit = "earth-hit",
                                                   std::string_view sound = "AudioEffect-rock-monster-damage",
                                                   std::string_view glow = "RootingWeaponFx") {
  return {{impose, dot, hit, sound, glow, &EffectOn<Kind>}, &ComponentClass::Of<C>};
}

using T = DamageType;
constexpr Row Elements[] = {
    RowOf<WeaponFireDamage, IFlammable>(T::Fire, T::Burn, "FireHit", "AudioEffect-fire-lit", "BurningWeaponFx"),
    RowOf<WeaponElectricityDamage, IElectriciable>(T::Electro, T::Shock, "LightingHit", "AudioEffect-hit-electricity",
                                                   "ShockedWeaponFx"),
    RowOf<WeaponWaterDamage, IWet>(T::Water, T::Wet, "hit-water", "", "WetWeaponFx"),
    RowOf<WeaponColdDamage, IFreezable>(T::Cold, T::Freeze, "ice-hit-vfx", "AudioEffect-hit-cold", "FreezeWeaponFx"),
    RowOf<WeaponAirDamage, IWindable>(T::Air, T::Weathered, "AirHit", "AudioEffect-hit-air", "WetheredWeaponFx"),
    RowOf<WeaponEarthDamage, IRootable>(T::Earth, T::Rooting),
    RowOf<WeaponPoisonDamage, IPoisonable>(T::Poison, T::Poison),
    RowOf<WeaponStunDamage, IStunable>(T::Stun, T::Stun),
    RowOf<WeaponFatigueDamage, IFatigueable>(T::Fatigue, T::Fatigue),
    RowOf<WeaponPetrificationDamage, IPetrifiable>(T::Petrification, T::Petrification),
};

const Row* RowFor(DamageType type) {
  auto found = std::ranges::find_if(Elements, [type](const Row& row) { return type.Is(row.Element.ImposeDamageType); });
  return found == std::end(Elements) ? nullptr : found;
}
}  // namespace

ElementalDamages::Components ElementalDamages::Add(SceneObject& target, std::span<const DamagePair> damages,
                                                   ExistingComponentValidation predicate) {
  Components added;
  for (const DamagePair& pair : damages) {
    const Row* row = RowFor(pair.Type);
    if (!row) continue;
    Components existing = target.FindAll<IWeaponElementalDamage>();
    std::erase_if(existing,
                  [row](auto other) { return other->Dying() || other->DamageType() != row->Element.ImposeDamageType; });
    if (!existing.empty() && !(predicate && predicate(existing))) continue;

    auto& element = static_cast<IWeaponElementalDamage&>(target.Add(row->Class()));
    element.Initialize(damages);
    added.push_back(&element);
  }
  return added;
}

IWeaponElementalDamage::IWeaponElementalDamage(::DamageType imposeDamageType)
    : _element(RowFor(imposeDamageType)->Element) {}

void IWeaponElementalDamage::Describe(Fields& f) {
  f("singleDamage", SingleDamage);
  f("damagePerSecond", DamagePerSecond);
  f("damageDuration", DamageDuration);
  f("remainingHitsCount", _remainingHitsCount);
  f("sfx", _sfx);
}

void IWeaponElementalDamage::OnCreated() {
  _weapon = Find<::Weapon>();
  if (_weapon) _weapon->Hits.Add(this, &IWeaponElementalDamage::OnWeaponHits);
}

void IWeaponElementalDamage::OnDestroyed() {
  for (auto glow : _glows)
    if (glow) glow->Destroy();
}

void IWeaponElementalDamage::Initialize(std::span<const DamagePair> damages) {
  if (damages.empty()) return;
  auto lasts = [this](const DamagePair& pair) { return pair.Type.Is(_element.DotDamageType); };
  auto isImposed = [&](const DamagePair& pair) { return pair.Type.Is(_element.ImposeDamageType) && !lasts(pair); };
  auto first = [&](auto wanted) {
    auto found = std::ranges::find_if(damages, wanted);
    return found == damages.end() ? DamagePair{} : *found;
  };
  SingleDamage = first(isImposed).Value;
  DamagePerSecond = first(lasts).Value;
  DamageDuration = first(lasts).Duration;
  if (!Find<CharacterBase>()) SpawnGlow().Detach();
}

Task<> IWeaponElementalDamage::SpawnGlow() {
  for (auto holder : FindAllBelow<WeaponModifierFxHolder>()) {
    const auto glow = co_await Assets::Load<Template>(_element.WeaponVfx).ReleaseWith(Object()).Wait();
    if (!Alive()) co_return;
    if (!holder) continue;
    Transform& place = holder->Tf();
    _glows.push_back(
        &Clone(glow->Root(), Place::At(place.Position(), place.Rotation(), &place),
               [&](SceneObject& copy) { ParticleEmitterShape::EmitAllFrom(copy, holder->Find<MeshRenderer>()); }));
  }
  UpdateGlow();
}

void IWeaponElementalDamage::SetRemainingHitsCount(std::optional<int> count) {
  if (std::exchange(_remainingHitsCount, count) != count) UpdateGlow();
}

void IWeaponElementalDamage::UpdateGlow() {
  for (auto glow : _glows)
    if (auto particles = glow ? glow->FindBelow<ParticleSystem>() : nullptr) {
      if (IsUsedUp())
        particles->Stop();
      else
        particles->Play();
    }
}

void IWeaponElementalDamage::OnWeaponHits(const ::Weapon::HitArgs& hit) {
  if (IsUsedUp()) return;
  if (_remainingHitsCount) SetRemainingHitsCount(*_remainingHitsCount - 1);
  Effects::Play(std::string(HitVfxAddress()), hit.HitPoint.Point, HitVfxSeconds).Detach();
  PlayHitSound(hit.HitPoint.Point).Detach();
  if (!hit.Collider) return;

  const Ref<IDamager> wielder = _weapon->Owner() ? _weapon->Owner()->Find<IDamager>() : nullptr;
  const auto damager = Make<DamagerAdapter>(std::vector<Any>{hit.Damager, _weapon, wielder});
  ApplyEffectTo(hit.Collider->Object(), damager.Get());
}

Task<> IWeaponElementalDamage::PlayHitSound(Vec3 point) {
  if (!_sfx && !HitSfxAddress().empty()) _sfx = co_await Assets::Load<AudioEffect>(HitSfxAddress()).Wait();
  SoundManager::PlaySfx(point, _sfx);
}

Ref<ADot> IWeaponElementalDamage::ApplyEffectTo(SceneObject& target, IDamager* damager) {
  float single = float(SingleDamage), perSecond = float(DamagePerSecond);
  if (auto stats = _weapon && _weapon->Owner() ? _weapon->Owner()->Find<PlayerStats>() : nullptr) {
    single = stats->CalculateElementalDamage(single, {.Weapon = _weapon->Data().Get()});
    perSecond = stats->CalculateElementalDamage(perSecond, {});
  }
  return ApplyEffectTo(target, damager, single, perSecond, float(DamageDuration));
}

Ref<ADot> IWeaponElementalDamage::Element::ApplyTo(SceneObject& target, IDamager* damager, float singleDamage,
                                                   float damagePerSecond, float damageDuration) const {
  ADot* effect = EffectOn(target);
  if (!effect) return nullptr;
  effect->SetDamager(damager);
  effect->TryStart(singleDamage, damagePerSecond, damageDuration);
  return effect;
}
