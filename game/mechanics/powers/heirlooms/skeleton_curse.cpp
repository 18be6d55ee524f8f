#include "game/mechanics/powers/heirlooms/skeleton_curse.hpp"

#include "engine/core/start_up.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
std::vector<Ref<Player>> curseLifters;
START_UP(ResetStatics, [] { curseLifters.clear(); });

template <class Lowered> class CurseOn : public UniqueMechanicBossSkeleton {
  void InternalCollectModifications(ModificationList& modifications) const override {
    modifications.Add<Lowered>(Modification::Percent(Reduction));
  }
};
}  // namespace

class UM_BossSkeleton_HpRegen : public CurseOn<HealthRegenerationModification> {
  Name StatKey() const override { return "Health Regen Per Sec"; }
};
class UM_BossSkeleton_Intelligence : public CurseOn<TotalIntelligenceModification> {
  Name StatKey() const override { return "Total Intelligence"; }
};
class UM_BossSkeleton_Stamina : public CurseOn<TotalStaminaModification> {
  Name StatKey() const override { return "Total Stamina"; }
};
class UM_BossSkeleton_Strength : public CurseOn<TotalStrengthModification> {
  Name StatKey() const override { return "Total Strength"; }
};
class UM_BossSkeleton_TotalHealth : public CurseOn<TotalHealthModification> {
  Name StatKey() const override { return "Total Health"; }
};
REGISTER_TYPE(UM_BossSkeleton_HpRegen);
REGISTER_TYPE(UM_BossSkeleton_Intelligence);
REGISTER_TYPE(UM_BossSkeleton_Stamina);
REGISTER_TYPE(UM_BossSkeleton_Strength);
REGISTER_TYPE(UM_BossSkeleton_TotalHealth);

bool UniqueMechanicBossSkeleton::SetCurseLifted(Ref<Player> player, bool isLifted) {
  std::erase_if(curseLifters, [](const Ref<Player>& hero) { return !hero; });
  if (!player) return false;
  return isLifted ? AddUnique(curseLifters, player) : std::erase(curseLifters, player) > 0;
}

bool UniqueMechanicBossSkeleton::IsCurseLifted(Ref<IInventoryItem> item) {
  return item && std::ranges::any_of(curseLifters, [&](const Ref<Player>& hero) {
           return hero && std::ranges::any_of(hero->Equipment().Slots(),
                                              [&](const IEquipmentSlot* slot) { return slot->Item() == item; });
         });
}

void UniqueMechanicBossSkeleton::RemoveModifier(Ref<IInventoryItem> item) const {
  if (const auto modifiers = item ? item->Modifiers() : nullptr) modifiers->Remove(_removeModifierWithGuid.ToString());
}

void UniqueMechanicBossSkeleton::CollectModifications(Ref<IInventoryItem> item, ModificationList& modifications) const {
  RemoveModifier(item);
  if (!IsCurseLifted(item)) InternalCollectModifications(modifications);
}

StatLines UniqueMechanicBossSkeleton::GetLocalizedStats(Ref<IInventoryItem> item) const {
  RemoveModifier(item);
  return {Line("UM Boss Skeleton Description"), Line("n-stat", Text(StatKey()), NumberText(Reduction, "0%"))};
}

void UniqueMechanicBossSkeleton::Describe(Fields& f) { f("removeModifierWithGuid", _removeModifierWithGuid); }
