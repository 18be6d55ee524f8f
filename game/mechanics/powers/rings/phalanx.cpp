// The ring of the phalanx: cold slows enemies that strike the hero's guard, and spears rise under them.
#include <array>

#include "game/audio/audio_effect.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/effects/rising_spears.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/powers/rings/ring_tracker.hpp"

namespace {
class UM_Phalanx : public HoplitePower<class PhalanxSpears> {
 public:
  static constexpr Name PopupKey = "ring-phalanx-popup";
  static constexpr int DelayBeforeAttack = 2, DelayAfterAttack = 2;  // seconds
  static constexpr float SpearsAppearTime = RisingSpears::RiseSeconds, VfxLifetime = 6;
  static constexpr DamagePair BlockingDamage{DamageType::Freeze, 5, 5}, SpearDamage{DamageType::Pierce, 150};

  AssetRef<AudioEffect> SpearsSfx;

  bool HasReadyPip() const override { return true; }
  void CollectElements(std::vector<DamageType>& elements) const override { elements.push_back(BlockingDamage.Type); }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override;
  void Describe(Fields& f) override { f("spearsSfx", SpearsSfx); }
};

class PhalanxSpears : public RingTracker<UM_Phalanx>, public IDamager {
 public:
  Ref<SceneObject> DamagerObject() const override { return &Object(); }
  Ref<SceneObject> Owner() const override { return &Object(); }

 private:
  void Begin() override {
    Player().Health()->DamageTaken.Add(this, &PhalanxSpears::OnDamageTaken);
    SceneObject& holder = Object().InScene()->Create("_blockedDamageSourcesHolder", &Tf());
    _cold = ElementalDamages::Add(holder, {{UM_Phalanx::BlockingDamage}});
    Own(holder);
    Load().Detach();
  }
  Task<> Load() {
    Data().SpearsSfx.LoadSafe(&Object()).Detach();
    _spears = co_await Assets::Load<Template>("RingPhalanxSpearsVfx").ReleaseWith(Object()).Wait();
  }

  void OnDamageTaken(const DamageTakenEventArgs& hit) {
    const Ref<SceneObject> attacker = hit.Owner;
    const bool isByHand = hit.Damager && (hit.Damager->Find<MeleeWeapon>() || hit.Damager->Find<MeleeAttacker>());
    if (!IsBlockedBlow(hit) || !isByHand || !attacker || !attacker->Find<AI>()) return;
    const Ref<::Health> health = attacker->Find<::Health>();
    if (!health || !health->IsAlive()) return;

    for (const auto& element : _cold) element->ApplyEffectTo(*attacker, this);
    if (!_isAttacking) AddUnique(_marked, health);
    if (!_isTracking) RunCycle().Detach();
  }

  Task<> RunCycle() {
    MechanicCooldowns& cooldowns = Player().UniqueMechanics().Cooldowns;
    _isTracking = true;
    Finally rested{[this] {
      _marked.clear();
      _isTracking = _isAttacking = false;
    }};
    cooldowns.Start(&Mechanic(),
                    UM_Phalanx::DelayBeforeAttack + UM_Phalanx::SpearsAppearTime + UM_Phalanx::DelayAfterAttack);
    co_await Wait::Seconds(UM_Phalanx::DelayBeforeAttack, this);
    _isAttacking = true;
    for (size_t i = 0; i < _marked.size(); ++i)
      if (_spears && _marked[i] && _marked[i]->IsAlive()) co_await ShootSpears(_marked[i]);
    cooldowns.Prolong(&Mechanic(), UM_Phalanx::DelayAfterAttack);
    co_await Wait::Seconds(UM_Phalanx::DelayAfterAttack, this);
  }

  Task<> ShootSpears(Ref<::Health> target) {
    const Vec3 place = target->Tf().Position();
    MinotaurMechanicFx::PlaySfx(Data().SpearsSfx, place);
    const Ref<MeleeAttacker> spears = RisingSpears::Raise(
        *_spears, place, {Object(), {UM_Phalanx::SpearDamage, UM_Phalanx::BlockingDamage}, UM_Phalanx::VfxLifetime});
    co_await Wait::Seconds(UM_Phalanx::SpearsAppearTime, this);
    MechanicWords::TryShow(Player(), &Mechanic(), target, UM_Phalanx::PopupKey);
    if (spears) RisingSpears::Strike(*spears);
  }

  Ptr<Template> _spears;
  ElementalDamages::Components _cold;
  std::vector<Ref<::Health>> _marked;  // enemies whose blows he blocked before the spears came, in that order
  bool _isTracking = false, _isAttacking = false;
};

StatLines UM_Phalanx::GetLocalizedStats(Ref<IInventoryItem>) const {
  return {
      Line("ring-phalanx-spears", KindOfDamage(BlockingDamage.Type), DelayBeforeAttack, AmountOfDamage(SpearDamage))};
}
}  // namespace
REGISTER_TYPE(UM_Phalanx);
