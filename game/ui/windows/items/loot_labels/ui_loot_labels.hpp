// Shows names above the things that the hero has revealed. The names stay inside the safe area and don't overlap.
#pragma once
#include <vector>

#include "engine/core/table.hpp"
#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class IInteractable;
class ILootLabelSource;
class UILootLabel;
class UiImage;
class UiRect;
struct LootLabels;

// It is enabled only while labels are wanted. Labels and lines are reused, so a frame in which nothing new is revealed
// allocates nothing. Its template is "LootLabels".
class UILootLabels : public Component {
 public:
  static LootLabels& LabelSettings();
  void SetSource(Ref<ILootLabelSource> source);  // by default the hero's
  void Update();                                 // called automatically in each frame, after the cameras have moved

  void OnCreated() override;
  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Assigned {
    Ref<UILootLabel> Label;  // null for a thing without a name
    bool IsRevealed = false;
  };

  void UpdateEnabled();
  void OnLookChanged();
  static void ApplyLook(UILootLabel& label);

  void SyncLabels();
  Ref<UILootLabel> Assign(IInteractable& thing);
  UILootLabel& TakeLabel();
  void Release(Ref<UILootLabel> label);

  // ui_loot_labels_layout.cpp
  void Layout();
  void OrderByAnchors();
  Rect GetSafeArea() const;
  Rect PushAboveOverlaps(Rect wanted, float gap) const;
  void PlaceLine(size_t index, const UILootLabel& label, const Rect& placed);
  UiImage& CreateLine();
  void HideLines(size_t from);

  Ref<UiRect> _root;
  Ref<UILootLabel> _labelTemplate;
  float _heightAboveItem = 12, _gap = 4, _lineWidth = 2, _lineOpacity = 0.6f;
  Color _defaultColor = Color::White;

  Ref<ILootLabelSource> _source;
  Subscription _sourceWatch;
  Table<Ref<IInteractable>, Assigned> _labels;
  std::vector<Ref<UILootLabel>> _pool;
  std::vector<Ref<UiImage>> _lines;
  std::vector<UILootLabel*> _ordered;  // this and _placed are used only during Layout
  std::vector<Rect> _placed;
};
