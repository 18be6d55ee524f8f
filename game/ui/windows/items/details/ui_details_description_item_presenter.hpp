// The icon of an item in a description, such as a piece that an equipment set requires. If any one of several items
// will do, they are shown as a fanned deck. A click shows the details of the item, or of the deck's first one.
#pragma once
#include <span>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"
#include "game/items/reward.hpp"

class ItemData;
class UILocalizedLabel;
class UiButton;
class UiGraphic;
class UiImage;

// Each shows one item, or one deck, for as long as it lives.
class UIDetailsDescriptionItemPresenter : public Component {
 public:
  void Present(Ptr<ItemData> itemData, int count);
  void PresentDeck(std::span<const Ptr<ItemData>> items);  // the first lies in front, and is what a click opens
  static Color BackgroundColorOf(const ItemData& itemData);

  bool IsChecked() const;
  void SetChecked(bool checked);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void SetSubject(Ptr<ItemData> itemData, int count);
  UiImage& AddCardBehindImage();
  Task<> ShowIcon(Ref<UiImage> card, Ptr<ItemData> itemData);

  Ref<UiButton> _button;
  Ref<UiImage> _image;
  Ref<UiGraphic> _background;
  Ref<UILocalizedLabel> _countLabel;
  Ref<SceneObject> _checkmark;
  Vec2 _deckStep{0.15f, -0.15f};  // in sizes of a card
  Color _deckBackTint{0.45f, 0.45f, 0.45f, 1};
  int _deckMaxCards = 3;
  ResourceCount _resourceCount;
};
