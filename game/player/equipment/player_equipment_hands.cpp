// The hands: what they hold, the rule for two-handed weapons, and changing between the sets.
#include "game/animation/character_animator.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/ui/kit/scheduler.hpp"

using Hands = PlayerEquipment::Hands;
using Slot = PlayerEquipment::Slot;

namespace {
constexpr Name TwoHandedKey = "two-handed", SwitchEvent = "WeaponSwitch";
constexpr size_t SecondSet = 2;  // the distance in _slots from an arm's first slot to its second
constexpr int UpperBodyLayer = 1;
constexpr std::string_view LeftArmLeads = "left-arm-leads";  // saved: whether the left arm wins if weapons conflict

Ref<WeaponData> WeaponIn(const Slot* slot) { return slot ? slot->HeldWeaponData() : nullptr; }
bool NeedsBothHands(Ref<WeaponData> weapon) { return weapon && weapon->IsThoHandedOnly(); }

std::vector<Ref<WeaponData>> PresentOrEmptyHand(std::span<const Ref<WeaponData>> weapons) {
  std::vector<Ref<WeaponData>> present;
  std::ranges::copy_if(weapons, std::back_inserter(present), [](auto weapon) { return bool(weapon); });
  // A single null stands for the empty hand, so that loops over the result run at least once and
  // the other arm's weapons aren't lost.
  if (present.empty()) present.emplace_back();
  return present;
}

bool IsWornOnBack(const WeaponData& weapon) {
  using enum WeaponData::SecondarySlotPositions;
  const auto position = weapon.SecondarySlotPosition();
  return position == BackDown || position == BackUp || weapon.IsShield() || weapon.IsBow() ||
         weapon.NameContainsSpear();
}

Slot& LeadingArm(PlayerEquipment& gear, Slot& otherwise) {
  const auto isLeft = gear.CharacterStorage().Progress.ObjectStates.TryGetItem(LeftArmLeads);
  return !isLeft ? otherwise : isLeft->State ? gear.LeftArm() : gear.RightArm();
}
}  // namespace

void PlayerEquipment::WatchSlots() {
  for (Slot* slot : HeroWeaponSlots()) {
    // Loading a save fills all slots again, which isn't a choice of the player. So the saved arm wins (LeftArmLeads).
    auto validate = [this, slot, isLoad = slot->IsRestoringSaved()](IEquipmentSlot&) mutable {
      // The flag is read when the listener is added and cleared by the first event, so later
      // changes judge the slot that changed.
      ScheduleValidateHands(std::exchange(isLoad, false) ? LeadingArm(*this, *slot) : *slot);
    };
    slot->EquippedItemChanged.Add(this, validate);
    slot->ActiveSelfChanged.Add(this, [this, slot] { ScheduleValidateHands(*slot); });
  }
  for (Slot* slot : _slots) slot->EquippedItemChanged.Add(this, &PlayerEquipment::CheckCurse);
}

Slot* PlayerEquipment::InUse(size_t firstSetIndex) const {
  // Before the first frame there are no slots. Otherwise index 0 looks at slots 0 and 2, index 1
  // at 1 and 3, and the result is null if both are inactive, as while stowed for a ladder.
  if (_slots.empty()) return nullptr;
  for (Slot* slot : {_slots[firstSetIndex], _slots[firstSetIndex + SecondSet]})
    if (slot->IsActive()) return slot;
  return nullptr;
}

Hands PlayerEquipment::ActiveHands() const {
  const Slot *left = InUse(0), *right = InUse(1);
  Hands hands = HandsOf(WeaponIn(right), WeaponIn(left), [this](auto weapon) { return IsHeldTwoHanded(weapon); });
  // IsDual is true only with a weapon in both hands, so `left` and `right` aren't null when they
  // are read. The same item in both hands isn't dual.
  hands.IsDual = hands.IsDual && left->Item() != right->Item();
  return hands;
}

bool PlayerEquipment::IsHeldTwoHanded(Ref<WeaponData> weapon) const {
  return NeedsBothHands(weapon) && !Contains(OneHandedGrips, weapon);
}

bool PlayerEquipment::IsDualWield(Ref<WeaponData> right, Ref<WeaponData> left) {
  // A weapon on the right with a shield on the left doesn't count, but a shield on the right with
  // anything on the left does.
  return right && left && (right->IsShield() || !left->IsShield());
}

Hands PlayerEquipment::HandsOf(Ref<WeaponData> right, Ref<WeaponData> left, GripTest heldTwoHanded) {
  return {right, left, heldTwoHanded(right), IsDualWield(right, left)};
}

std::vector<Hands> PlayerEquipment::HandsInReach(std::span<const Ref<WeaponData>> rights,
                                                 std::span<const Ref<WeaponData>> lefts, GripTest heldTwoHanded) {
  std::vector<Hands> all;
  auto add = [&](Ref<WeaponData> right, Ref<WeaponData> left) { AddUnique(all, HandsOf(right, left, heldTwoHanded)); };
  for (auto right : PresentOrEmptyHand(rights))
    for (auto left : PresentOrEmptyHand(lefts)) {
      // For a sword and a two-handed axe on the right and a shield on the left, this gives sword
      // with shield, axe alone and shield alone. It asks NeedsBothHands, not the grip test, since
      // the other hand stays empty even if such a weapon is gripped with one.
      if (!NeedsBothHands(right) && !NeedsBothHands(left)) {
        add(right, left);
        continue;
      }
      if (right) add(right, nullptr);
      if (left) add(nullptr, left);
    }
  return all;
}

std::vector<Hands> PlayerEquipment::HandsInReach() {
  auto held = [this](Ref<WeaponData> weapon) { return IsHeldTwoHanded(weapon); };
  const std::array rights{WeaponIn(&RightArm()), WeaponIn(&RightArm2())};
  const std::array lefts{WeaponIn(&LeftArm()), WeaponIn(&LeftArm2())};
  std::vector<Hands> all = HandsInReach(rights, lefts, held);

  // The selected slot of an arm may be empty. The pairs above leave that out if the arm's other slot has a weapon.
  const auto right = rights[!RightArm().ActiveSelf()], left = lefts[!LeftArm().ActiveSelf()];
  // If the right arm's selected slot is empty and its other one holds a sword, with a shield on
  // the left, the first call gives sword with shield and this one adds the shield alone.
  for (auto& hands : HandsInReach({&right, 1}, {&left, 1}, held)) AddUnique(all, hands);
  return all;
}

// The scheduler's key is a slot of this hero, since the menu shows several heroes at once.
void PlayerEquipment::ScheduleValidateHands(Slot& changedSlot) {
  auto validate = [this, &changedSlot] {
    ValidateHands(changedSlot);
    _player->EquipmentSets().Refresh();  // a stowed weapon doesn't count for its set
  };
  Scheduler::Schedule(Ref<Entity>(&LeftArm()), {this, validate});
}

void PlayerEquipment::ValidateHands(Slot& changedSlot) {
  const std::array arms{&RightArm(), &RightArm2(), &LeftArm(), &LeftArm2()};  // the two slots of an arm are neighbours
  // Lifts the earlier result first, so a weapon that was put aside for a two-handed one comes back
  // once the conflict is over.
  for (Slot* slot : arms) slot->Deactivator.TryDeactivate(TwoHandedKey);

  auto judged = size_t(std::ranges::find(arms, &changedSlot) - arms.begin());
  // The changed slot may be the one put away. Flipping the lowest bit gives the arm's other slot:
  // 0 and 1 swap, 2 and 3 swap.
  if (!arms[judged]->ActiveSelf()) judged ^= 1;
  // If neither is selected, the first selected slot of either arm is judged. The search ends
  // before the last element, so without a match `judged` is 3, still a valid index.
  if (!arms[judged]->ActiveSelf())
    judged = size_t(std::ranges::find_if(arms.begin(), arms.end() - 1, &Slot::ActiveSelf) - arms.begin());

  const bool isLeft = judged >= 2;
  const auto others = std::span(arms).subspan(isLeft ? 0 : 2, 2);
  Slot* opposite = others[!others[0]->ActiveSelf()];  // the arm's selected slot, even while it is stowed for a ladder
  const bool needsBoth = NeedsBothHands(WeaponIn(arms[judged]));
  if (!needsBoth && !(NeedsBothHands(WeaponIn(opposite)) && WeaponIn(arms[judged]))) return;
  // A two-handed weapon blocks both slots of the other arm, a one-handed one just the opposite
  // two-handed weapon. An axe in arms[0] blocks 2 and 3; a sword then put into arms[2] blocks 0
  // instead.
  if (needsBoth)
    for (Slot* other : others) other->Deactivator.Activate(TwoHandedKey);
  else
    opposite->Deactivator.Activate(TwoHandedKey);  // the newer weapon wins
  if (!_player->IsMenuPlayer()) CharacterStorage().Progress.ObjectStates[LeftArmLeads].State = isLeft;
}

void PlayerEquipment::SwitchMainHand() { SwitchSet(RightArm(), RightArm2(), "R"); }
void PlayerEquipment::SwitchSecondaryHand() { SwitchSet(LeftArm(), LeftArm2(), "L"); }

void PlayerEquipment::SwitchSet(Slot& first, Slot& second, std::string_view side) {
  Slot& putAway = first.ActiveSelf() ? first : second;
  Slot& takeUp = first.ActiveSelf() ? second : first;
  // The animation suits the weapon to be drawn, or the one put away if the next slot is empty.
  const auto weapon = takeUp.HeldWeaponData() ? takeUp.HeldWeaponData() : putAway.HeldWeaponData();
  if (!weapon) return;
  SwitchHand(fmt::format("Relax-Unsheath-{}-{}", side, IsWornOnBack(*weapon) ? "Back" : "Hips"), putAway, takeUp)
      .Detach();
}

Task<> PlayerEquipment::SwitchHand(std::string animation, Slot& deactivate, Slot& activate) {
  if (!_player->Mover().TryBeginUpperBodyAction()) co_return;
  Finally end{[&] { _player->Mover().EndUpperBodyAction().Detach(); }};
  const auto draw = _animator->Play({.Animation = Name(animation), .LockLayer = true, .CrossFade = 0}, UpperBodyLayer);
  // If the animation breaks off before the event, the slots stay as they were, and `end` finishes
  // the upper-body action on this path too.
  if (!co_await draw->WaitForEvent(SwitchEvent)) co_return;
  deactivate.SetActiveSelf(false);
  activate.SetActiveSelf(true);
}

Task<bool> PlayerEquipment::FreeHands(Name key, Callback<void()> handsEmptied) {
  if (!IsArmed()) {
    handsEmptied();
    co_return true;
  }
  AddUnique(_freeing, key);
  const auto stow = _animator->Play(
      {.Animation = "Relax-Unsheath-Dual-Back", .LockLayer = true, .CrossFade = 0, .ExitFixedTimeOffset = 0.1f});
  const bool hasStowed = co_await stow->WaitForEvent(SwitchEvent);
  // ReturnHands removes the key, so if it was called during the animation, nothing is erased here
  // and the weapons stay in the hands.
  const bool isStillAsked = std::erase(_freeing, key) > 0;
  if (!hasStowed || !isStillAsked) co_return false;
  for (Slot* slot : {ActiveRightArmSlot(), ActiveLeftArmSlot()})
    if (slot) slot->Deactivator.Activate(key);
  handsEmptied();
  co_return co_await stow->WaitForExit();
}

void PlayerEquipment::ReturnHands(Name key) {
  std::erase(_freeing, key);
  // Goes through all four weapon slots, since the one that was active in FreeHands may no longer
  // be selected.
  for (Slot* slot : HeroWeaponSlots()) slot->Deactivator.TryDeactivate(key);
  _player->EquipmentSets().Refresh();  // an earlier refresh may have left out the stowed weapons
}

Task<> PlayerEquipment::HideWhileTouching(Ptr<ITransitionResult> transition) {
  // Kept for the whole wait, so that the slot hidden here is the one shown again, even if another
  // becomes active meanwhile.
  const Ref<Slot> hand = ActiveLeftArmSlot();
  if (!hand) co_return;
  hand->Hider.Activate(TouchAnimation);
  Finally show{[&] { hand->Hider.TryDeactivate(TouchAnimation); }};
  co_await transition->WaitForExit();
}
