// A hero who dies leaves all his gold in a pile. He gets it back if he reaches it before he dies again.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/ui/kit/map_indicator.hpp"

class AudioEffect;
class ParticlesAttractor;
class ParticleSystem;

// DeathCache holds the gold of the last death, and that of the death before. The second isn't saved: it is only needed
// to undo the last death.
class DeadPlayerCoinsInteractable : public SingleInteractable {
 public:
  static const std::vector<Ref<DeadPlayerCoinsInteractable>>& Instances();
  Ref<IMapIndicator> Pin() { return &_pin; }

  static Task<> PlaceNew(Vec3 worldPosition);                       // the hero has died
  static Task<> CancelDeathDrop(Ref<PlayerInteractor> interactor);  // the hero was revived on the spot
  static Task<> Respawn(Vec3 safePosition);  // after loading; at this position if none was known when he died
  static void RemovePrev();                  // before a reload; empties the previous cache
  static void RevertState();                 // the previous cache becomes the current one
  static void ClearCache();                  // empties Instances(); DeathCache stays as it is

  void Initialize(int count);
  int DropCoinsCount() const { return _dropCoinsCount; }
  Task<> RestoreCoins(Ref<PlayerInteractor> interactor);

  bool CanInteract() const override { return _canInteract; }
  LocString Name() const override { return LocString("Master", "Restore"); }
  Task<Ptr<Sprite>> IconProvider() override;
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  struct MapPin : Entity, IMapIndicator {  // separate from the pile, since the map shows another icon
    explicit MapPin(DeadPlayerCoinsInteractable& pile) : Entity(&pile), Pile(pile) {}
    Task<Ptr<Sprite>> IconProvider() override;
    MapIndicatorFlags Flags() const override { return MapIndicatorFlags::AlwaysVisible; }
    Vec3 WorldPosition() const override { return Pile.Tf().Position(); }
    bool IsOverlay() const override { return true; }
    LocString Title() const override { return LocString("Master", "PlayerRestoreGoldTitle"); }
    LocString Description() const override { return LocString("Master", "PlayerRestoreGoldDesc"); }
    LocString ActionLabel() const override { return LocString("Master", "Teleport"); }
    Callback<void()> Action() override { return {&Pile, &DeadPlayerCoinsInteractable::TravelHere}; }
    DeadPlayerCoinsInteractable& Pile;
  };
  Task<> PickUp(Ref<PlayerInteractor> interactor);
  Task<> TravelHere();
  Task<> PayOut();
  void Pay(int coins);

  Ref<ParticleSystem> _particles, _dropCoinsParticles;
  std::vector<Ref<ParticleSystem>> _idleParticles;
  std::vector<Ref<ParticlesAttractor>> _attractors;
  Ref<Transform> _dropPoint;
  Ptr<AudioEffect> _appearSfx, _receiveSfx, _dissolveSfx;
  float _groundSearchUp = 0.5f, _groundSearchDown = 1.5f, _groundSearchRadius = 0.1f;

  MapPin _pin{*this};
  int _dropCoinsCount = 150, _unpaid = 0;  // _unpaid: what is left while the hero takes the gold
  Vec3 _placedPosition, _platformOffset;
  LayerMask _groundMask;
  Ref<Transform> _platform;
  bool _canInteract = true, _isTaken = false;
};
