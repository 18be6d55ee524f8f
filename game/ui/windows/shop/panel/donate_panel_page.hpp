// One page of the shop panel. Its kinds add what is sold there.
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

  // Both run in full however the page is; the last call wins. `instant` skips the animations.
  void Open(bool instant = false) { OpenAsync(instant).Detach(); }
  void Close(bool instant = false) { CloseAsync(instant).Detach(); }

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void Initialize() {}  // once, when it is first opened

 private:
  Task<> OpenAsync(bool instant);
  Task<> CloseAsync(bool instant);
  void SetVisible(bool visible);

  DonatePageId _pageId = DonatePageId::Recommended;
  Ref<KorvaneWindow> _window;  // whose animations it runs
  Ref<UiCanvas> _canvas;
  Ref<UiGroup> _canvasGroup;
  bool _initialized = false;
  int _calls = 0;  // of the two
};
