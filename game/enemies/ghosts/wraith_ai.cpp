#include "game/enemies/ghosts/wraith_ai.hpp"

#include "engine/data/types.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"

REGISTER_TYPE(WraithAi);

void WraithAi::Describe(Fields& f) {
  ZombieAi::Describe(f);
  DescribeGhost(f);
  f("damageScale", _damageScale);
}

void WraithAi::OnCreated() {
  ZombieAi::OnCreated();
  Haunt(*_ai);
}

void WraithAi::OnFirstFrame() {
  ZombieAi::OnFirstFrame();
  for (IEquipmentSlot* armour : _equipment->ArmourSlots()) {
    armour->EquippedItemChanged.Add(this, &WraithAi::MakeGhostly);
    MakeGhostly(*armour);
  }
  _health->DamageValidation.Add(DamageValidationId::SecondSelf, this,
                                [this](DamageValidationEventArgs& hit) { hit.ModifiedDamage = Scale(hit); });
  FollowMatter();
}

void WraithAi::MakeGhostly(IEquipmentSlot& armour) {
  if (!armour.Instance()) return;
  for (const Ref<Renderer> part : armour.Instance()->FindAllBelow<Renderer>())
    part->SetMaterial(_equipment->SkinBase()->Materials()[0]);
}

int WraithAi::Scale(const DamageValidationEventArgs& args) {
  int damage = args.ModifiedDamage;
  const DamageType* kind = args.CustomData.Get<DamageType>();
  if (!kind || IsVulnerableTo(args)) return damage;
  for (const DamageResist& resist : _damageScale)
    if (kind->Is(resist.Type)) damage = RoundToInt(float(damage) * resist.Value);
  return damage;
}
