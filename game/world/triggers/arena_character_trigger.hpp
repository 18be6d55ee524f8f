// A volume that knows which living characters are in it, the hero and enemies alike.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/update_manager.hpp"

class CharacterBase;

// On a collider's object. Physics reports no exit for a character that dies, is disabled or is destroyed inside: this
// class notices it.
class ArenaCharacterTrigger : public Component, public IUpdate {
 public:
  ArenaCharacterTrigger();

  ActivationStack Activator;  // on while anybody is inside
  Event<> Changed;            // raised before the other two
  Event<CharacterBase&> CharacterAdded;
  Event<Ref<CharacterBase>> CharacterRemoved;  // null if destroyed inside, but still equal to an earlier Ref

  static LayerMask CharacterLayersMask();
  const std::vector<Ref<CharacterBase>>& Characters() const { return _characters; }  // in the order of arrival
  LayerMask DetectLayers() const { return _detectLayers; }
  void SetDetectLayers(LayerMask layers);
  void Forget(Ref<CharacterBase> character);  // as if the character had left

  float TickRate() const override { return 0.25f; }
  void OnUpdate() override;

  void OnCreated() override { SetDetectLayers(_detectLayers); }
  void OnEnabled() override { UpdateManager::Register(this); }
  void OnDisabled() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
  void Describe(Fields& f) override { f("detectLayers", _detectLayers); }

 private:
  struct Inside {
    Ref<::Collider> Collider;
    Ref<CharacterBase> Character;
    bool operator==(const Inside&) const = default;
  };
  static Ref<CharacterBase> CharacterOf(const Collider& collider);
  bool IsFarFrom(const Collider& other) const;
  void Depart(Inside part);
  void Remove(Ref<CharacterBase> character);

  LayerMask _detectLayers;
  std::vector<Inside> _colliders;
  std::vector<Ref<CharacterBase>> _characters;
};
