/*
 * Answers how many zombies and skeletons the hero may have, and which kind of skeleton each slot
 * raises. The nodes of the tree decide which slots are open and which kinds can be chosen, while
 * the choices themselves live in the current character's storage. Choices are tested both when
 * written and when read, so a stored one that no longer fits has no effect.
 */
#include "game/masteries/spirit/spirit_mastery_data.hpp"

#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(SpiritMasteryData);

namespace {
constexpr int ZombiesOfTheSkill = 2;

// Gives null for an index outside the list. The test for negative numbers must come before the
// cast to size_t, which would turn them into huge ones.
template <class Node> Ref<MasterySkillData> NodeAt(const std::vector<Ptr<Node>>& nodes, int index) {
  return index >= 0 && index < int(nodes.size()) ? nodes[size_t(index)] : nullptr;
}
}  // namespace

// Without the summoning node the result is 0, whatever the other nodes add. With it, additions of
// 1 and 1 give 2 + 2 = 4.
int SpiritMasteryData::MaxZombiesCount() const {
  if (!SummonZombie->IsActive()) return 0;
  return ZombiesOfTheSkill + SumOf(AddZombieCount, &SpiritMastery_AdditionalCount::AddCount);
}

int SpiritMasteryData::MaxSkeletonsCount() const {
  int open = 0;
  for (int slot = 0; slot < SkeletonSlotCount; ++slot) open += IsSkeletonSlotOpen(slot);
  return open;
}

std::vector<Ref<MasterySkillData>> SpiritMasteryData::SkeletonSlotNodes() const {
  std::vector<Ref<MasterySkillData>> nodes{SummonMeleeSkeleton, SummonArcherSkeleton, SummonMageSkeleton,
                                           CorpselessSkeletons};
  nodes.insert(nodes.end(), AdditionalSkeletons.begin(), AdditionalSkeletons.end());
  nodes.insert(nodes.end(), CorpselessSlots.begin(), CorpselessSlots.end());
  return nodes;
}

// Returns a reference into the storage, so a change through it alters the character's progress
// directly. This is also why SetSkeletonSlot can be const.
SummonedSkeletonSlots& SpiritMasteryData::SkeletonSlots() {
  return Facade::Storage->CurrentCharacterStorage().Progress.Player.SummonedSkeletonSlots;
}

// Slot 0 belongs to the melee node itself, slots 1 and 2 to AdditionalSkeletons[0] and [1], slots
// 3 and 4 to CorpselessSlots[0] and [1]. A list that is too short gives null. A change here must
// agree with SkeletonSlotCount.
Ref<MasterySkillData> SpiritMasteryData::SkeletonSlotNode(int slot) const {
  switch (slot) {
    case 0: return SummonMeleeSkeleton;
    case 1:
    case 2: return NodeAt(AdditionalSkeletons, slot - 1);
    case 3:
    case 4: return NodeAt(CorpselessSlots, slot - 3);
    default: return nullptr;
  }
}

// The melee node is needed for every slot, so a learned extra node alone opens nothing.
bool SpiritMasteryData::IsSkeletonSlotOpen(int slot) const {
  return SummonMeleeSkeleton->IsActive() && IsLearned(SkeletonSlotNode(slot));
}

// While the node of the chosen kind isn't learned, the choice is kept, but the slot raises melee skeletons.
SummonedSkeletonType SpiritMasteryData::GetSkeletonSlot(int slot) const {
  const auto* chosen = SkeletonSlots().TryGetItem(std::to_string(slot));
  // A slot without a stored choice raises melee skeletons.
  const auto type = chosen ? SummonedSkeletonType(chosen->Value()) : SummonedSkeletonType::Melee;
  return IsChoosable(type) ? type : SummonedSkeletonType::Melee;
}

bool SpiritMasteryData::IsChoosable(SummonedSkeletonType type) const {
  switch (type) {
    case SummonedSkeletonType::Melee: return true;
    case SummonedSkeletonType::Archer: return SummonArcherSkeleton->IsActive();
    case SummonedSkeletonType::Mage: return SummonMageSkeleton->IsActive();
  }
  // Reached by a stored number that is none of these kinds; GetSkeletonSlot then falls back to
  // melee.
  return false;
}

bool SpiritMasteryData::SetSkeletonSlot(int slot, SummonedSkeletonType type) const {
  if (!IsSkeletonSlotOpen(slot) || !IsChoosable(type)) return false;
  SkeletonSlots()[slot] = int(type);
  return true;
}

const ISummonSkeletonMasterySkillData& SpiritMasteryData::SkeletonNode(SummonedSkeletonType type) const {
  if (type == SummonedSkeletonType::Mage) return *SummonMageSkeleton;
  if (type == SummonedSkeletonType::Archer) return *SummonArcherSkeleton;
  return *SummonMeleeSkeleton;
}

// The single nodes that the code above uses without a null test are marked as required;
// LegacySummonAbility isn't, as it may be null.
void SpiritMasteryData::Describe(Fields& f) {
  MasteryData::Describe(f);
  f("mastery", Mastery);
  f("legacySummonAbility", LegacySummonAbility);
  f("summonEnergyRegen", SummonEnergyRegen, Fill::Required);
  f("summonZombie", SummonZombie, Fill::Required);
  f("poisonousZombies", PoisonousZombies, Fill::Required);
  f("addZombieCount", AddZombieCount);
  f("summonMeleeSkeleton", SummonMeleeSkeleton, Fill::Required);
  f("summonArcherSkeleton", SummonArcherSkeleton, Fill::Required);
  f("summonMageSkeleton", SummonMageSkeleton, Fill::Required);
  f("additionalSkeletons", AdditionalSkeletons);
  f("corpselessSkeletons", CorpselessSkeletons, Fill::Required);
  f("corpselessSlots", CorpselessSlots);
  f("energyShieldAsHp", EnergyShieldAsHp, Fill::Required);
  f("ghostVitality", GhostVitality, Fill::Required);
  f("soulOverflow", SoulOverflow, Fill::Required);
  f("lifeChanneling", LifeChanneling, Fill::Required);
  f("sharedSuffering", SharedSuffering, Fill::Required);
}
