// A card or a row that shows one thing that waits for the player, such as new mail.
#pragma once
#include "engine/scene/component.hpp"
#include "game/ui/windows/quick_menu/quick_menu_waiting.hpp"

class Sprite;
class UILocalizedLabel;
class UiButton;
class UiImage;

struct QuickMenuWaitingIcons {
  struct Entry {
    QuickMenuWaitingKind Kind = QuickMenuWaitingKind::Offer;
    Ptr<Sprite> Icon;
    void Describe(Fields& f) {
      f("kind", Kind);
      f("icon", Icon);
    }
  };
  std::vector<Entry> Entries;

  Ptr<Sprite> For(QuickMenuWaitingKind kind) const;  // null if the kind has no icon
  void Describe(Fields& f) { f("entries", Entries); }
};

class UIQuickMenuCard : public Component {
 public:
  Event<QuickMenuWaitingItem> Clicked;

  void Bind(QuickMenuWaitingItem item, Ptr<Sprite> icon);
  UiButton& Button() const { return *_button; }
  std::optional<QuickMenuWaitingKind> Kind() const { return _item ? std::optional(_item->Kind) : std::nullopt; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<UiImage> _icon;
  Ref<UILocalizedLabel> _title, _subtitle;
  bool _showDetails = false;
  std::optional<QuickMenuWaitingItem> _item;
};
