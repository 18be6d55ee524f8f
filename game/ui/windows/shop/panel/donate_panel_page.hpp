// One page of the shop panel. Some pages have a derived class, which fills their cards.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"

class IAlertSource;
class KorvaneWindow;
class UiCanvas;
class UiGroup;

enum class DonatePageId { Recommended, Crystals, Chests, Offers, Resources, Alchemy };

class DonatePanelPage : public Component {
 public:
  Event<> Opening, Closing, Opened, Closed;

  KorvaneWindow& Window() const { return *_window; }
  DonatePageId PageId() const { return _pageId; }
  virtual std::vector<Ref<IAlertSource>> AlertSources(bool inactive = false);

  // Both run in full even if the page is already open or closed. The last call wins. `instant` skips the animations.
  void Open(bool instant = false) { OpenAsync(instant).Detach(); }
  void Close(bool instant = false) { CloseAsync(instant).Detach(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void Initialize() {}  // called once, when the page is first opened

 private:
  Task<> OpenAsync(bool instant);
  Task<> CloseAsync(bool instant);
  void SetVisible(bool visible);

  DonatePageId _pageId = DonatePageId::Recommended;
  Ref<KorvaneWindow> _window;  // runs the page's animations
  Ref<UiCanvas> _canvas;
  Ref<UiGroup> _canvasGroup;
  bool _initialized = false;
  int _calls = 0;  // of OpenAsync and CloseAsync
};
