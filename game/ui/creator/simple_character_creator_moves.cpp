// The creator's third page: animations, weapons and the ragdoll.
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/animation/appearance/simple_set_parent.hpp"
#include "game/animation/corrections/animation_bone_wander_correction.hpp"
#include "game/ui/creator/simple_character_creator.hpp"

namespace {
// PlayCharacterAnimation's index is a position in this list, so reordering it changes what the
// buttons play.
constexpr Name CharacterTriggers[]{"Idle",      "Walk",      "Run", "Fall",      "CombatIdle",
                                   "Attack_01", "Attack_02", "Hit", "Special_01"};
constexpr Name DemoTriggers[]{"NoWeapon", "Sword", "Staff", "Spear", "Attack"};
// Also the index into DemoTriggers, so both must keep the same order: SpearAndShield is 3, which
// sets "Spear".
enum Demo { NoWeapon, Swords, Staff, SpearAndShield, Attack };
constexpr size_t WeaponChoices = 3;  // the first buttons choose a weapon; the others are shown while a weapon is held
}  // namespace

void SimpleCharacterCreator::PlayCharacterAnimation(int index) {
  _ragdollWarningUI->SetActive(false);
  const auto ragdoll = Model().Find<AnimationBoneWanderCorrection>();
  // Comes before the range check, so even an index without an animation ends the ragdoll.
  if (ragdoll && ragdoll->GetRagdollStatus()) ragdoll->DisableRagdoll();
  if (index < 0 || index >= int(std::size(CharacterTriggers))) return;
  const Name trigger = CharacterTriggers[index];
  Model().Find<Animator>()->SetTrigger(trigger);
  if (trigger == "Attack_01" && _activeCharacterIndex == _headlongCreature) StopLookingAtCamera();
}

void SimpleCharacterCreator::PlayDemoAnimation(int index) {
  _ragdollWarningUI->SetActive(false);
  Animator& animator = *Model().Find<Animator>();
  if (index != NoWeapon) {
    // ChangeToPage sets this trigger on each page; if it were still pending, it could undo the
    // move chosen now.
    animator.ResetTrigger(DemoTriggers[NoWeapon]);
    StopLookingAtCamera();
  }
  if (index < NoWeapon || index > Attack) return;
  animator.SetTrigger(DemoTriggers[index]);
  // An attack keeps the weapon in hand and the buttons as they are.
  if (index == Attack) return;
  DisplayWeaponSet(index);
  // For Staff the first three buttons hide and the rest appear; for NoWeapon it is the reverse.
  for (size_t i = 0; i < _animationDemoButtons.size(); ++i)
    _animationDemoButtons[i]->SetActive((i < WeaponChoices) == (index == NoWeapon));
}

void SimpleCharacterCreator::StopLookingAtCamera() {
  _lookAtCamera = false;
  _lookAtToggle->SetOnQuietly(false);
}

// Both swords share one set, and NoWeapon matches none, so it hides everything. It also never
// calls Model(), which ChangeCreature relies on while its index and entry may not match.
void SimpleCharacterCreator::DisplayWeaponSet(int index) {
  const std::pair<Ref<SimpleSetParent>, Demo> weapons[]{{_weapons.Sword01, Swords},
                                                        {_weapons.Sword02, Swords},
                                                        {_weapons.Staff, Staff},
                                                        {_weapons.Spear, SpearAndShield},
                                                        {_weapons.Shield, SpearAndShield}};
  for (const auto& [weapon, set] : weapons) {
    weapon->Animator = index == NoWeapon ? nullptr : Model().Find<Animator>();
    weapon->SetAsParent();
    weapon->Object().SetActive(set == index);
  }
}

void SimpleCharacterCreator::WarnRagdoll() { _ragdollWarningUI->SetActive(true); }

void SimpleCharacterCreator::EnableRagdoll() {
  _characters.at(size_t(_activeCharacterIndex)).RagdollTriggered[size_t(_activeCreatureSex)] = true;
  // Puts the weapons away and hides the warning before the ragdoll starts.
  ChangeToPage(LookPage);
  const auto ragdoll = Model().Find<AnimationBoneWanderCorrection>();
  if (ragdoll && !ragdoll->GetRagdollStatus()) ragdoll->EnableRagdoll();
}
