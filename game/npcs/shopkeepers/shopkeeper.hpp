// A person who stays at one place and offers services. He greets a hero who comes near, and has a pin on the map.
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

  // If the hero leaves, the line continues without the box. `next` is the interaction that the box's button starts.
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
  // Returns whether to open `window`, which took time to load. If the hero has left meanwhile, or Attend already shows
  // another window, this destroys `window` and returns false.
  bool Serves(Ref<PlayerInteractor> interactor, WindowBase& window);
  Task<> Attend(Ref<WindowBase> window);  // opens it, and ends with a farewell

  bool _canInteract = true;

 private:
  Task<> RunAdditional(Ref<IAdditionalInteraction> interaction, Ref<PlayerInteractor> interactor);

  LocString _name, _role;
  SpokenLines _enterDialogueLine, _exitDialogueLine;
  bool _isBusy = false;       // presses are ignored for a moment, and reach nobody else
  bool _isAttending = false;  // Attend's window is open
};
