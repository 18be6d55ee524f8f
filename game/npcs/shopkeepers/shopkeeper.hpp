// One who stands at his place and offers services. He greets who comes near, and has a pin on the map.
#pragma once
#include "game/combat/damage/target_traits.hpp"
#include "game/npcs/additional_interaction.hpp"
#include "game/npcs/shopkeepers/spoken_lines.hpp"
#include "game/ui/kit/map_indicator.hpp"

class WindowBase;

class Shopkeeper : public Component,
                   public IInteractable,
                   public IInteractableNotifyDetected,
                   public IInteractableNotifyLost,
                   public ICharacter,
                   public ISparedByWeapons,
                   public IMapIndicator {
 public:
  std::vector<Ref<IInteraction>> AllInteractions;  // other components of the character add theirs
  bool ShowDialogOnDetected = true;
  Event<PlayerInteractor&> InteractableDetected, InteractableLost;

  // It pauses while the hero is away. `next` is what the player can go on with from there.
  Ptr<DialogueToken> Say(DialogueEntry line, Ref<IInteraction> next = nullptr);
  bool EndLine();

  bool CanInteract() const override { return _canInteract; }
  std::span<const Ref<IInteraction>> Interactions() override { return AllInteractions; }
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;
  void Detected(PlayerInteractor& playerInteractor) override;
  void Lost(PlayerInteractor& playerInteractor) override;

  LocString CharacterName() const override { return _name; }
  LocString Role() const override { return _role; }
  Vec3 VoicePosition() const override { return WorldPosition(); }

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Merchant; }
  Task<Ptr<Sprite>> IconProvider() override;
  Vec3 WorldPosition() const override;
  bool IsOverlay() const override { return true; }
  LocString Title() const override { return _name; }
  LocString Description() const override { return _role; }

  void OnCreated() override { MapPins::Add(this); }
  void OnDestroyed() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  virtual DialogueEntry Pick(SpokenLines& lines) const { return lines.NotTheLast(); }
  // A window takes time to load. If the hero has left meanwhile, or asked twice, it goes unopened and this gives false.
  bool Serves(Ref<PlayerInteractor> interactor, WindowBase& window);
  Task<> Attend(Ref<WindowBase> window);  // opens it, and ends with a farewell

  bool _canInteract = true;

 private:
  Task<> RunAdditional(Ref<IAdditionalInteraction> interaction, Ref<PlayerInteractor> interactor);

  LocString _name, _role;
  SpokenLines _enterDialogueLine, _exitDialogueLine;
  bool _isBusy = false;       // presses go unheard for a moment, and mean nobody else
  bool _isAttending = false;  // a window of his is open
};
