// The checkpoints of the open world. The hero comes back to the one that he activated last, and can rest there.
#pragma once
#include <vector>

#include "game/player/interaction/interactable.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"
#include "game/world/travel/fountain_pin.hpp"

class AudioEffect;
class ParticleSystem;
class PlayerMover;

class ReviveFountain : public FountainPin, public IInteractable, public ILockable {
 public:
  static const std::vector<Ref<ReviveFountain>>& Instances();  // in the order of their creation
  static Ref<ReviveFountain> WithGuid(::Guid guid);
  static inline Ref<ReviveFountain> ActiveInstance;
  // Raised by every Activate, even when the area of the active fountain is loaded. The game saves then.
  static inline Event<> Activated;

  void Activate();
  const std::vector<Ref<Transform>>& SpawnPoints() const { return _spawnPoints; }
  Vec3 RandomSpawnPoint() const;  // without spawn points, this and the next return the fountain's position
  Vec3 FarthestSpawnPoint(Vec3 from) const;
  void PlacePlayer(Ref<PlayerMover> mover) const;

  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  bool CanInteract() const override { return _canInteract; }
  std::span<const Ref<IInteraction>> Interactions() override;
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;
  Locks& InteractionValidators() override { return _validators; }
  bool IsOverlay() const override { return true; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  struct Offer : Entity, IInteraction {
    Offer(ReviveFountain& fountain, LocString name, std::string_view icon)
        : Entity(&fountain), Fountain(&fountain), Label(std::move(name)), Icon(icon) {}
    Ref<IInteractable> Interactable() override { return Fountain; }
    LocString Name() const override { return Label; }
    Task<Ptr<Sprite>> IconProvider() override;

    Ref<IInteractable> Fountain;
    LocString Label;
    std::string_view Icon;
  };
  Task<> Use(Ref<IInteraction> interaction, Ref<PlayerInteractor> interactor);
  Task<> ActivateByHand(Ref<PlayerInteractor> interactor);
  Task<> Rest(Ref<PlayerInteractor> interactor);
  void ShowActive(bool isActive);

  std::vector<Ref<SceneObject>> _onActive;
  Ref<ParticleSystem> _activeVfx;
  Ptr<AudioEffect> _activateSfx, _restSfx;
  std::vector<Ref<Transform>> _spawnPoints;

  Offer _activation{*this, LocString("Master", "Activate"), "function_icon_revive_1"};
  Offer _rest{*this, LocString("Master", "Rest"), "function_icon_write_1"};
  Ref<IInteraction> _offered;
  Locks _validators{this};
  bool _canInteract = true;
};
