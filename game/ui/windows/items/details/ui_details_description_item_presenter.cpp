/*
 * Draws the icon of one item, or a fan of icons for several, and opens the details of its subject
 * on a click. `Present` and `PresentDeck` both pass through `SetSubject`, which stores what the
 * click handler reads later. The icons load on their own in `ShowIcon`, so a cell can be placed
 * and clicked before its sprites arrive.
 */
#include "game/ui/windows/items/details/ui_details_description_item_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/required_resource_as_inventory_item.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"

REGISTER_TYPE(UIDetailsDescriptionItemPresenter);

void UIDetailsDescriptionItemPresenter::OnCreated() {
  // The handler reads `_resourceCount` at the time of the click, so it can be attached before a
  // subject is set.
  _button->Clicked.Add(
      this, [this] { Window_ItemDetails::Show(Make<RequiredResourceAsInventoryItem>(_resourceCount)).Detach(); });
}

void UIDetailsDescriptionItemPresenter::Present(Ptr<ItemData> itemData, int count) {
  SetSubject(itemData, count);
  if (_countLabel) _countLabel->SetText(std::to_string(count));
  ShowIcon(_image, itemData).Detach();
}

// The list must not be empty, since its front item becomes the subject.
void UIDetailsDescriptionItemPresenter::PresentDeck(std::span<const Ptr<ItemData>> items) {
  SetSubject(items.front(), 1);
  const UiRect& frame = _image->Area();
  const Vec2 middle = frame.AnchoredPosition();
  // The step follows the scaled size of the card: 100 by 100 at scale 1, with a step of 0.15 and
  // -0.15, gives 15 and -15.
  const Vec2 step = frame.Size() * Vec2{frame.LocalScale().X, frame.LocalScale().Y} * _deckStep;
  const int cards = std::min(int(items.size()), _deckMaxCards);
  // Runs from the back card to the front one, because each clone goes directly behind `_image` and
  // so in front of the clones before it. The offsets are centred: three cards lie at -1, 0 and 1
  // steps, two at -0.5 and 0.5. Five items with a maximum of three show only the first three.
  for (int i = cards - 1; i >= 0; --i) {
    UiImage& card = i == 0 ? *_image : AddCardBehindImage();
    card.SetTint(i == 0 ? Color::White : _deckBackTint);
    card.Area().SetAnchoredPosition(middle + step * (float(i) - float(cards - 1) / 2));
    ShowIcon(&card, items[size_t(i)]).Detach();
  }
}

void UIDetailsDescriptionItemPresenter::SetSubject(Ptr<ItemData> itemData, int count) {
  // The tint has to be read first, since the next line moves `itemData` away.
  if (_background) _background->SetTint(BackgroundColorOf(*itemData));
  _resourceCount = {std::move(itemData), count};
}

UiImage& UIDetailsDescriptionItemPresenter::AddCardBehindImage() {
  UiImage& card = Clone(*_image, Place::Under(*_image->Tf().Parent()));
  card.Object().Name = "deck-icon";
  card.Tf().SetSiblingIndex(_image->Tf().SiblingIndex());
  return card;
}

Task<> UIDetailsDescriptionItemPresenter::ShowIcon(Ref<UiImage> card, Ptr<ItemData> itemData) {
  // Hidden while loading, so that the picture of the template or of the cloned card doesn't show.
  // Without a sprite the image stays disabled.
  card->SetEnabled(false);
  const auto sprite = co_await itemData->Icon().LoadSafe(&Object());
  // The card may have been destroyed during the load.
  if (!card) co_return;
  card->Show(sprite);
  card->SetEnabled(bool(sprite));
}

Color UIDetailsDescriptionItemPresenter::BackgroundColorOf(const ItemData& itemData) {
  const auto own = itemData.StyleOverride();
  return (own ? own : Facade::ItemStylesCollection->Normal())->BackgroundColor();
}

// A cell without a checkmark object reports false, even after `SetChecked(true)`.
bool UIDetailsDescriptionItemPresenter::IsChecked() const { return _checkmark && _checkmark->ActiveSelf(); }

void UIDetailsDescriptionItemPresenter::SetChecked(bool checked) {
  if (_checkmark) _checkmark->SetActive(checked);
}

void UIDetailsDescriptionItemPresenter::Describe(Fields& f) {
  f("button", _button, Fill::Self);
  f("image", _image, Fill::Required);
  f("background", _background);
  f("countLabel", _countLabel);
  f("checkmark", _checkmark);
  f("deckStep", _deckStep);
  f("deckBackTint", _deckBackTint);
  f("deckMaxCards", _deckMaxCards);
}
