// Where a seal is chosen for a piece of equipment. A window and a page both have one.
#pragma once
#include "engine/scene/component.hpp"

class AudioEffect;
class IInventoryItem;
class ItemChoiceOverlay;
class SealData;
class UIInventoryItem;
class UILocalizedLabel;
class UiButton;

// With a slot for the equipment the player chooses that too. Without one it works on the piece that it was given.
class SealBench : public Component {
 public:
  Event<Ptr<SealData>, Ptr<IInventoryItem>> SealSpent;  // it has left the bag: who listens applies it

  void SetSeal(Ptr<IInventoryItem> seal);  // none empties the slot
  void SetEquipment(Ptr<IInventoryItem> equipment);
  void Apply();
  bool Back();  // true if it has closed its list

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<SealData> Seal() const;
  void ShowCorruptionChance(const SealData& seal);
  void ChooseSeal();
  void ChooseEquipment();
  void FocusNextStep();

  Ref<UIInventoryItem> _sealSlot, _equipmentSlot;
  Ref<UILocalizedLabel> _selectedSealDescriptionLabel, _corruptionChanceLabel;
  Ref<UiButton> _apply;
  Ref<SceneObject> _tooltip, _description;  // without a seal, and with one
  Ref<ItemChoiceOverlay> _selectionOverlay;
  Ptr<AudioEffect> _applySealSfx;

  Ptr<IInventoryItem> _shownSeal, _item;
};
