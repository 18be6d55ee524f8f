// A window with a chest on a stage. The player taps the chest, and the rewards come out one by one. The hero already
// has them.
#pragma once
#include <deque>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/tween/tween.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class IInventoryItem;
class LocString;
class Template;
class UIChest;
class UIInventoryItem;
class UILocalizedLabel;
class UiButton;
class UiGroup;
class UiRawImage;
class UiRect;
class Window_ChestHolder;
struct Reward;

class Window_Chest : public KorvaneWindow {
 public:
  using Rewards = std::vector<Ptr<IInventoryItem>>;

  // Call it before the window is opened. `chest` is a template with a UIChest.
  void Initialize(const LocString& title, const AssetRef<Template>& chest, const Rewards& rewards);
  void Initialize(const LocString& title, const AssetRef<Template>& chest, const std::vector<Reward>& rewards);

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct Shown {  // a reward, and the place in the row to which it goes
    Ref<UIInventoryItem> Presenter;
    Ref<UiRect> Position;
  };
  Task<> PrepareStage();
  void FitPlacesIntoRow();
  Task<> ShowHandHint();
  Task<> TapChest();
  Task<> ShowNextReward(bool playAnimation);
  void FinishCurrentReveal();
  Sequence RevealOf(const Shown& reward);
  void MoveRevealedToPlaces();
  void Settle(const Shown& reward);
  void OfferToClose();

  Ref<UILocalizedLabel> _title;
  Ref<UIInventoryItem> _presenterTemplate;
  Ref<UiRect> _positionTemplate, _positionsHolder, _presentersHolder, _flyFrom, _flyTo;
  Ref<SceneObject> _handHint, _itemsBg;
  Ref<UiGroup> _tapOnChestText;
  Ref<UiButton> _openChest, _close;
  Ref<UiRawImage> _stage;
  AssetRef<Scene> _chestEnvScene;
  Ptr<AudioEffect> _itemAppear, _itemMoveEnd;

  std::string _selectedChest;
  std::deque<Shown> _pending;
  std::vector<Shown> _inPlace;
  size_t _count = 0;
  bool _opened = false, _isOpening = false;
  AssetHandle<Scene> _sceneHandler;
  Ref<Window_ChestHolder> _holder;
  Ref<UIChest> _chest;
  Tween _animation;  // of the reward that comes out now
};
