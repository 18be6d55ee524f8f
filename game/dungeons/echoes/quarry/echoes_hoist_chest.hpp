// A chest that hangs high on a rope. The hero winds it down, and the noise calls the dead.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/echoes/echoes_winder.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_quarry_rules.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class EchoesWinch;
class GenericPlayerTrigger;
class LootChest;

// Remembers until the end of the run how far the chest has come down.
class EchoesHoistChest : public Component, public IDungeonBlockInitializable, public IGatesInteractionValidator {
 public:
  using Component::Validate;

  float Lowered() const { return _lowered; }  // from 0 to 1
  bool IsDown() const { return EchoesQuarryRules::ChestDown(_lowered); }
  GatesValidationState State() const override {
    return IsDown() ? GatesValidationState::Unlocked : GatesValidationState::Locking;
  }
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void Initialize(const PlacedDungeonBlock& placed) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> ShowEarlierWork();
  Task<> WindDown(EchoesWinch& winch);
  bool Lower(float seconds);
  void Show(float lowered);

  Guid _guid;
  Ref<EchoesWinch> _winch;
  Ref<Transform> _load, _rope;  // content places them as they are once the chest is down
  Ref<LootChest> _chest;
  Ref<GenericPlayerTrigger> _risers;
  float _hang = 6;  // metres above the ground at first
  float _seconds = EchoesQuarryRules::HoistSeconds;
  Ptr<AudioEffect> _landSfx;
  WindingStyle _winding;

  Guid _key;
  Vec3 _floor, _hook, _ropeEnd;  // _ropeEnd is relative to the load
  float _lowered = 0;
};
