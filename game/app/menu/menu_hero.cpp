// The selected hero: made out of sight, put on his stand, where he rises and draws his weapons.
#include "engine/animation/animator.hpp"
#include "engine/core/task_groups.hpp"
#include "game/animation/character_animator.hpp"
#include "game/app/menu/menu.hpp"
#include "game/app/menu/ui_character_info.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
using Slot = PlayerEquipment::Slot;
constexpr Name Entrance = "StartPointBehavior_2";

// The save records which weapons are in the hero's hands. Showing him in the menu must not change that.
void StowWeapons(PlayerEquipment& equipment) {
  for (Slot* slot : {&equipment.RightArm(), &equipment.RightArm2(), &equipment.LeftArm(), &equipment.LeftArm2()}) {
    slot->StopSavingActiveSelf();
    slot->SetActiveSelf(false);
  }
}

Task<> AppearAnimations(Player& hero, Ptr<ITransitionResult> entrance) {
  co_await entrance->ExitSuccess();
  if (!hero.Running()) co_return;
  PlayerEquipment& equipment = hero.Equipment();
  Slot& right = equipment.RightArm().Data() ? equipment.RightArm() : equipment.RightArm2();
  Slot& left = equipment.LeftArm().Data() ? equipment.LeftArm() : equipment.LeftArm2();
  const auto leftWeapon = left.HeldWeaponData();

  if (right.Data() && left.Data() && !(leftWeapon && leftWeapon->IsBow())) {
    const auto draw = hero.Animator()->Play(
        {.Animation = "Relax-Unsheath-Dual-Back", .LockLayer = true, .ExitFixedTimeOffset = 0.1f});
    co_await draw->WaitForEvent("WeaponSwitch");
    if (!hero.Running()) co_return;
    right.SetActiveSelf(true);
    left.SetActiveSelf(true);
  } else if (right.Data()) {
    equipment.RightArm().SetActiveSelf(&right != &equipment.RightArm());  // so that the switch draws `right`
    equipment.SwitchMainHand();
  } else if (left.Data()) {
    equipment.LeftArm().SetActiveSelf(&left != &equipment.LeftArm());
    equipment.SwitchSecondaryHand();
  }
}
}  // namespace

Task<> Menu::SpawnMainCharacter() {
  _heroReady = false;
  TransformExtensions::DestroyAllChild(*_playerPosition);
  TransformExtensions::DestroyAllChild(*_playerLoadingPosition);

  const auto object = co_await Assets::Spawn(_playerPrefab.Key(), Place::Under(*_playerLoadingPosition));
  const Ref<Player> hero = Facade::Player = object->Find<Player>();
  const auto lazy = LazyAnimatorOverrideController::Of(hero->Animator()->Animator());
  if (lazy) {
    co_await lazy->LoadLabelAsync(HeroAnimationPreload::BasicMovement);
    co_await lazy->LoadState(Entrance);
  }
  co_await Wait::Seconds(1, hero, Clock::Unscaled);  // until his equipment has appeared
  if (lazy) co_await lazy->WhenNoLoadingOperations();

  StowWeapons(hero->Equipment());
  const auto entrance =
      hero->Animator()->Play({.Animation = Entrance, .LockLayer = true, .CrossFade = 0, .IgnoreLocked = true});
  if (entrance->EntranceSuccess()) co_await Wait::NextFrame(hero);  // so that he isn't seen in his previous pose

  hero->Tf().SetParent(_playerPosition.Get());
  hero->Tf().SetLocalPose({}, {});
  _currentCharacterInfo->Initialize(Facade::Storage->CurrentCharacterStorage(), nullptr,
                                    {this, [this] { AskToDelete(size_t(Facade::Storage->SelectedIndex())).Detach(); }});
  _heroReady = true;
  AppearAnimations(*hero, entrance).Detach();
}
