// Here the player chooses which kind of skeleton rises into each slot. The last two slots take only skeletons that need
// no corpse: those last for a while, and lock a part of the hero's health.
#pragma once
#include <vector>

#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class Tooltip;
class UILocalizedLabel;
class UiImage;
class Window_SkeletonSlots_Row;

class Window_SkeletonSlots : public KorvaneWindow {
 public:
  static constexpr int CorpseSlots = 3;  // the special slots come after these
  static const SpiritMasteryData& Spirit();

  Event<> SlotChanged;

  void OnCreated() override;
  void OnFrame() override { RefreshRaised(); }
  void Describe(Fields& f) override;

 private:
  void Refresh();
  void RefreshRaised();
  void ShowRaised(Window_SkeletonSlots_Row& row, size_t slot);
  void Pick(int slot, SummonedSkeletonType type);
  void OnLockedSlotClicked(int slot);
  void ShowInfo();
  void Warn(const LocString& message);

  Ref<UILocalizedLabel> _title, _specialRule, _archerNoteLabel, _mageNoteLabel;
  std::vector<Ref<Window_SkeletonSlots_Row>> _rows;
  std::vector<Ptr<Sprite>> _typeIcons;  // by SummonedSkeletonType
  Ref<UiButton> _info;
  Ref<Tooltip> _tooltip;
  Ref<Transform> _tooltipAnchor;
  Ref<SceneObject> _archerNote, _mageNote;
  Ptr<AudioEffect> _lockedSfx;
};

// Opens Window_SkeletonSlots, and shows the kinds chosen there. Hidden until the hero can raise skeletons.
class SkeletonSlotsButton : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Refresh();
  Task<> Open();

  Ref<UiButton> _button;
  std::vector<Ref<UiImage>> _icons;
  Ref<SceneObject> _specialDivider;
  std::vector<Ptr<Sprite>> _typeIcons;
};
