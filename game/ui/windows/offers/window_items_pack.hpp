// The windows that show what is in a pack: all of it, and one thing in full.
#pragma once
#include "game/ui/kit/windows/korvane_window.hpp"

class DonatePack;
class IInventoryItem;
class UIItemDetails;
class UILocalizedLabel;
class UIPackContents;
class UIPackShowcase;

class Window_ItemsPack : public KorvaneWindow {
 public:
  Window_ItemsPack& Initialize(Ptr<DonatePack> pack);  // before it is opened
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Present();
  Task<> ShowDetails(Ptr<IInventoryItem> item);
  Task<> TakePack();

  Ref<UILocalizedLabel> _title, _subtitle;
  Ref<UIPackContents> _contents;
  Ref<UIPackShowcase> _showcase;
  Ref<UiButton> _take;
  Ptr<DonatePack> _pack;
};

class Window_PackItemDetails : public KorvaneWindow {
 public:
  Window_PackItemDetails& Initialize(Ptr<IInventoryItem> item, Ptr<DonatePack> pack);  // before it is opened
  static Task<> Show(Ptr<IInventoryItem> item, Ptr<DonatePack> pack);                  // above the present window
  void Describe(Fields& f) override;

 private:
  Ref<UIItemDetails> _details;
  Ref<UILocalizedLabel> _packTitle;
};
