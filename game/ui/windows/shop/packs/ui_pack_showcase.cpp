/*
 * Sets an item's name at once and its icon when the sprite has loaded, while two tweens on the
 * unscaled clock move the icon and the ring. Show can be called again during a load, so ShowIcon
 * compares its own number with _version before it touches the image.
 */
#include "game/ui/windows/shop/packs/ui_pack_showcase.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(UIPackShowcase);

void UIPackShowcase::Describe(Fields& f) {
  f("icon", _icon, Fill::Required);
  f("name", _name, Fill::Required);
  f("ring", _ring, Fill::Required);
  f("bobHeight", _bobHeight);
  f("bobDuration", _bobDuration);
  f("ringTurnDuration", _ringTurnDuration);
}

void UIPackShowcase::OnFirstFrame() {
  auto& icon = static_cast<UiRect&>(_icon->Tf());
  // The resting height is the lower end of the bob: from 100, a _bobHeight of 14 moves the icon
  // between 100 and 114. X is read again at each step, so the tween changes only the height.
  const float rest = icon.AnchoredPosition().Y;
  Tweens::Value(this, rest, rest + _bobHeight, _bobDuration,
                [&icon](float height) {
                  icon.SetAnchoredPosition({icon.AnchoredPosition().X, height});
                })
      .Ease(Ease::InOutSine)
      .Yoyo()
      .On(Clock::Unscaled)
      .TieTo(&icon);
  Tweens::TurnBy(*_ring, {0, 0, -360}, _ringTurnDuration).Ease(Ease::Linear).Repeat().On(Clock::Unscaled).TieTo(this);
}

void UIPackShowcase::Show(Ptr<IInventoryItem> item) {
  if (!item) return;
  _name->Subscribe(item->Name());
  ShowIcon(std::move(item)).Detach();
}

Task<> UIPackShowcase::ShowIcon(Ptr<IInventoryItem> item) {
  const int version = ++_version;
  const Ptr<Sprite> icon = co_await item->IconProvider();
  if (!Alive() || version != _version) co_return;
  _icon->Show(icon);
  // Without a sprite the image is turned off.
  _icon->SetEnabled(bool(icon));
}
