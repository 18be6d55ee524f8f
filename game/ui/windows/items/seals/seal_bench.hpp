// The panel in which a seal is chosen for a piece of equipment. Both a window and a page contain it.
#pragma once
#include "engine/scene/component.hpp"

class AudioEffect;
class IInventoryItem;
class ItemChoiceOverlay;
class SealData;
class UIInventoryItem;
class UILocalizedLabel;
class UiButton;

// If it has a slot for the equipment, the player chooses the piece too. Otherwise it works on the given piece.
class SealBench : public Component {
 public:
  Event<Ptr<SealData>, Ptr<IInventoryItem>> SealSpent;  // the seal has left the bag: the listener applies it

  void SetSeal(Ptr<IInventoryItem> seal);  // null empties the slot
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
  Ref<SceneObject> _tooltip, _description;  // shown without a seal, and with one
  Ref<ItemChoiceOverlay> _selectionOverlay;
  Ptr<AudioEffect> _applySealSfx;

  Ptr<IInventoryItem> _shownSeal, _item;
};
