#include "game/player/hero/self_damage.hpp"

#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/ui/kit/scheduler.hpp"

namespace {
constexpr float PauseAfterEffect = 0.2f, PauseAfterRefusal = 1;

std::array<PlayerEquipmentSlot*, 3> JewelleryOf(PlayerEquipment& equipment) {
  return {&equipment.Pendant(), &equipment.Ring1(), &equipment.Ring2()};
}
}  // namespace

Player::SelfDamage::SelfDamage(Player& player) : Entity(&player), _player(player) { WatchJewellery().Detach(); }

Task<> Player::SelfDamage::WatchJewellery() {
  co_await Wait::Until(this, [this] { return _player.Equipment().IsInitialized(); });
  for (PlayerEquipmentSlot* slot : JewelleryOf(_player.Equipment())) {
    slot->EquippedItemChanged.Add(this, [this](IEquipmentSlot&) { Schedule(); });
    slot->ItemContentChanged.Add(this, [this](PlayerEquipmentSlot&) { Schedule(); });
  }
  Schedule();
}

void Player::SelfDamage::Schedule() { Scheduler::Schedule(this, &SelfDamage::Apply); }

Task<> Player::SelfDamage::Apply() {
  _selfDamageTokenSource.Cancel();
  const CancelToken worn = _selfDamageTokenSource = CancelSource::Linked(this);
  for (auto element : _player.FindAll<IWeaponElementalDamage>()) element->Destroy();
  co_await Wait::NextFrame(worn);  // until the old elements are destroyed
  for (PlayerEquipmentSlot* slot : JewelleryOf(_player.Equipment())) co_await slot->WhenInitialized();
  if (worn.Cancelled()) co_return;

  std::vector<DamagePair> damages;
  for (PlayerEquipmentSlot* slot : JewelleryOf(_player.Equipment())) {
    if (!slot->Data()) continue;
    const ModificationList modifications = slot->Data()->CollectModifications(slot->Item());
    for (auto& hurt : modifications.Of<SelfDamageModification>()) damages.push_back(hurt.DamagePair);
  }
  for (auto element : ElementalDamages::Add(_player.Object(), damages))
    if (auto effect = element->ApplyEffectTo(_player.Object(), nullptr)) KeepUp(element, effect, worn).Detach();
}

Task<> Player::SelfDamage::KeepUp(Ref<IWeaponElementalDamage> element, Ref<ADot> effect, CancelToken worn) {
  while (true) {
    const bool hasTakenHold = effect->IsActive();
    if (hasTakenHold) co_await effect->WaitForDeactivation();
    co_await Wait::Seconds(hasTakenHold ? PauseAfterEffect : PauseAfterRefusal, worn);
    element->ApplyEffectTo(_player.Object(), nullptr);
  }
}
