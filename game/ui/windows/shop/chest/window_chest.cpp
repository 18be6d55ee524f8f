/*
 * Opens a chest on a stage and reveals its rewards one by one. Initialize queues each reward as an
 * inactive cell with an inactive place in the row, and PrepareStage waits for the added scene and
 * puts the chest there. The first tap opens the lid; then ShowNextReward takes the front of
 * _pending, and the end of its animation moves it to _inPlace and starts the next. When all are in
 * place, the close button appears. Initialize must have run by the time the scene is loaded, or
 * PrepareStage stops for want of a chest.
 */
#include "game/ui/windows/shop/chest/window_chest.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "engine/ui/layout/ui_stack.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_raw_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/shop/chest/ui_chest.hpp"
#include "game/ui/windows/shop/chest/window_chest_holder.hpp"

REGISTER_TYPE(Window_Chest);

void Window_Chest::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("presenterTemplate", _presenterTemplate, Fill::Required);
  f("positionTemplate", _positionTemplate, Fill::Required);
  f("positionsHolder", _positionsHolder, Fill::Required);
  f("presentersHolder", _presentersHolder, Fill::Required);
  f("flyFrom", _flyFrom, Fill::Required);
  f("flyTo", _flyTo, Fill::Required);
  f("handHint", _handHint, Fill::Required);
  f("tapOnChestText", _tapOnChestText, Fill::Required);
  f("itemsBg", _itemsBg, Fill::Required);
  f("openChest", _openChest, Fill::Required);
  f("close", _close, Fill::Required);
  f("stage", _stage, Fill::Required);
  f("chestEnvScene", _chestEnvScene, Fill::Required);
  f("itemAppear", _itemAppear);
  f("itemMoveEnd", _itemMoveEnd);
}

void Window_Chest::OnCreated() {
  KorvaneWindow::OnCreated();
  _openChest->Clicked.Add(this, &Window_Chest::TapChest);
  // Stays off until PrepareStage has placed the chest, because TapChest relies on _chest being
  // there.
  _openChest->SetInteractable(false);
  _close->Clicked.Add(this, [this] { Close(); });
  for (auto later : {_handHint, _itemsBg, Ref<SceneObject>(&_close->Object())}) later->SetActive(false);
  _stage->SetEnabled(false);

  Opening.Add(this, [this](WindowBase&) { PrepareStage().Detach(); });
  Closing.Add(this, [this](WindowBase&) { Assets::UnloadScene(_sceneHandler).Detach(); });
  // Loading begins at creation, ahead of the opening, and PrepareStage later waits on the same
  // handle.
  _sceneHandler = Assets::LoadScene(_chestEnvScene.Key(), SceneMode::Added);
}

void Window_Chest::Initialize(const LocString& title, const AssetRef<Template>& chest,
                              const std::vector<Reward>& rewards) {
  Rewards items;
  for (auto& reward : rewards) items.push_back(Make<RewardAsInventoryItem>(reward));
  Initialize(title, chest, items);
}

void Window_Chest::Initialize(const LocString& title, const AssetRef<Template>& chest, const Rewards& rewards) {
  _title->Subscribe(title);
  _selectedChest = chest.Key();
  for (auto holder : {_positionsHolder, _presentersHolder}) TransformExtensions::DestroyAllChild(*holder);
  _pending.clear();
  // Kept apart because _pending shrinks as rewards are shown, while Settle needs the full number.
  _count = rewards.size();
  for (auto& reward : rewards) {
    auto& presenter = Clone(*_presenterTemplate, Place::Under(*_presentersHolder));
    const auto adapter = Make<UIInventoryItemAdapter>(reward);
    adapter->ShowSelectedCountOnly = true;
    presenter.Present(adapter);
    auto& position = Clone(*_positionTemplate, Place::Under(*_positionsHolder));
    // A place is activated only when its reward's turn comes, so the row grows with each reward.
    for (SceneObject* later : {&presenter.Object(), &position.Object()}) later->SetActive(false);
    _pending.push_back({&presenter, &position});
  }
}

Task<> Window_Chest::PrepareStage() {
  const auto scene = co_await _sceneHandler.Wait();
  // The window may have closed or been destroyed during the wait, so this is tested before going
  // on, and again after the chest has loaded.
  if (!Alive() || IsClosingOrClosed() || _selectedChest.empty()) co_return;
  for (auto root : scene->Roots())
    if (const auto holders = root->FindAllBelow<Window_ChestHolder>(); !holders.empty()) _holder = holders.front();
  _chest = co_await _holder->Initialize(_selectedChest);
  if (!Alive() || IsClosingOrClosed()) co_return;

  constexpr float PictureHeight = 720;
  const Vec2 area = static_cast<UiRect&>(_stage->Tf()).Size();
  // The picture has a fixed height and takes the proportions of its area: 800 by 400 gives 720 *
  // 800 / 400 = 1440 by 720. The max avoids a division by zero while the area has no height.
  _stage->Show(_holder->ShowIn({PictureHeight * area.X / std::max(area.Y, 1.f), PictureHeight}));
  _stage->SetEnabled(true);
  FitPlacesIntoRow();
  _openChest->SetInteractable(true);
  WindowFocus::Offer(&_openChest->Object());
  ShowHandHint().Detach();
}

// Many rewards get smaller places, so that one row holds them all.
void Window_Chest::FitPlacesIntoRow() {
  if (_pending.empty()) return;
  const float gap = _positionsHolder->Find<UiStack>()->Spacing();
  // n places need n widths and n - 1 gaps, so the greatest width is (row + gap) / n - gap. A row
  // of 1000 with gaps of 20 and 6 rewards gives 1020 / 6 - 20 = 150.
  const float most = (_positionsHolder->Size().X + gap) / float(_pending.size()) - gap;
  for (auto& reward : _pending) {
    const Vec2 size = reward.Position->Size();
    if (size.X <= most) continue;
    // Size and scale shrink by the same ratio: a place 200 wide with 150 allowed gets a width of
    // 150 and a scale of 0.75. ShowNextReward divides one by the other to get the cell's unscaled
    // width, 200, back.
    reward.Position->SetSize(size * (most / size.X));
    reward.Position->SetLocalScale(Vec3::One * (most / size.X));
  }
}

Task<> Window_Chest::ShowHandHint() {
  constexpr double Patience = 4, PulseSeconds = 1;
  co_await Wait::Seconds(Patience, this, Clock::Unscaled);
  // Tests _opened rather than _isOpening, since the lid may already be up when the wait ends.
  if (_opened) co_return;
  _handHint->SetActive(true);
  auto fade = [this](float alpha) { _tapOnChestText->SetAlpha(alpha); };
  Tweens::Value(this, 1.f, 0.f, PulseSeconds, fade).Yoyo().On(Clock::Unscaled);
}

// Taps are ignored while the lid is opening.
Task<> Window_Chest::TapChest() {
  if (_isOpening) co_return;
  // Only the first tap opens the lid; later ones go straight to the rewards.
  if (!std::exchange(_opened, true)) {
    _isOpening = true;
    _handHint->SetActive(false);
    _tapOnChestText->Object().SetActive(false);
    co_await _chest->Open();
    if (!Alive()) co_return;
    _isOpening = false;
    _itemsBg->SetActive(true);
    EnterAnimations(*_itemsBg).Detach();
  }
  // The tap that opened the chest also brings out the first reward. The throw is left out here; it
  // is played for the rewards that Settle starts.
  ShowNextReward(false).Detach();
}

Task<> Window_Chest::ShowNextReward(bool playAnimation) {
  // A tap during a reveal doesn't start a second one but completes the first, whose OnDone then
  // goes on to the next reward through Settle.
  if (_animation.Playing()) {
    FinishCurrentReveal();
    co_return;
  }
  if (_pending.empty()) co_return;
  // A copy, because the entry leaves the queue at once while this coroutine still uses it after
  // its waits.
  const Shown reward = _pending.front();
  _pending.pop_front();
  reward.Position->Object().SetActive(true);
  reward.Presenter->Object().SetActive(true);
  auto& cell = static_cast<UiRect&>(reward.Presenter->Tf());
  auto& look = *reward.Presenter->Find<UiGroup>();
  look.SetAlpha(0);
  look.SetBlocksHits(false);  // the cell flies in front of the chest, and mustn't catch the player's taps
  // Activating the place changes the row, so the layout is rebuilt before sizes and positions are
  // read from it.
  UiCanvas::RebuildNow(*_positionsHolder);
  cell.SetSize(reward.Position->Size() / reward.Position->LocalScale().X);  // it gets that scale as it moves
  co_await Wait::NextFrame(this);

  cell.SetPosition(_flyFrom->Position());
  cell.SetLocalScale(Vec3::One * 1.2f);
  if (playAnimation && _chest) co_await _chest->Receive();  // the chest is destroyed as soon as the window closes
  if (!Alive() || IsClosingOrClosed()) co_return;
  SoundManager::PlaySfx2D(_itemAppear);
  if (_holder) _holder->ShowReward(reward.Presenter->Item());
  _animation = RevealOf(reward);
}

// Empties _animation first, since completing the old one may start the next reveal.
void Window_Chest::FinishCurrentReveal() { std::exchange(_animation, Tween()).Complete(); }

// The reward springs up above the chest, where it can be seen. Then the others make room, and it goes to its place.
Sequence Window_Chest::RevealOf(const Shown& reward) {
  constexpr double Step = 0.1;
  auto& cell = static_cast<UiRect&>(reward.Presenter->Tf());
  auto& look = *reward.Presenter->Find<UiGroup>();
  // The multiples below are relative to the scale of the place. If that is 0.75, the cell grows to
  // 0.975 above the chest, shrinks to 0.9 and comes to rest at 0.75.
  const Vec3 rest = reward.Position->LocalScale();
  // Reads the target at each step instead of once, so the cell lands where the place is by then,
  // even if the row has shifted. Unclamped, because OutBack goes past 1 before it settles. The
  // place is captured by value, as the lambda outlives this call.
  auto toPlace = [position = reward.Position](Vec3 from, float t) {
    return LerpUnclamped(from, position->Position(), t);
  };
  auto move = [&cell](Vec3 to) { cell.SetPosition(to); };

  Sequence reveal(this);
  // Join runs beside the step before it, Append after it. The others begin to make room at 0.4 s,
  // the reward leaves for its place at 0.5 s, and it arrives at 0.6 s.
  reveal.Append(Tweens::Value(&look, 0.f, 1.f, Step, [&look](float alpha) { look.SetAlpha(alpha); }))
      .Join(Tweens::Move(cell, _flyTo->Position(), Step).Ease(Ease::OutBack))
      .Join(Tweens::Scale(cell, rest * 1.3f, Step))
      .Append(Tweens::Scale(cell, rest * 1.2f, Step))
      .Pause(2 * Step)
      .Call([this] { MoveRevealedToPlaces(); })
      .Pause(Step)
      .Append(Tweens::Scale(cell, rest, Step).Ease(Ease::OutBack))
      .Join(Tweens::Make(
                &cell, Step, [&cell] { return cell.Position(); }, toPlace, move)
                .Ease(Ease::OutBack))
      .Call([this, presenter = reward.Presenter] {
        if (const auto sparks = presenter->Object().FindAllBelow<ParticleSystem>(); !sparks.empty())
          sparks.front()->Play();
        SoundManager::PlaySfx2D(_itemMoveEnd);
      });
  reveal.On(Clock::Unscaled).OnDone(this, [this, reward] { Settle(reward); });
  return reveal;
}

void Window_Chest::MoveRevealedToPlaces() {
  // As long as the pause that follows in RevealOf, so the others have arrived when the new reward
  // sets off. That one isn't in _inPlace yet and isn't moved here.
  constexpr double Seconds = 0.1;
  for (auto& [presenter, position] : _inPlace)
    Tweens::Move(presenter->Tf(), position->Position(), Seconds).Ease(Ease::OutBack).On(Clock::Unscaled);
  SoundManager::PlaySfx2D(_itemAppear);
}

void Window_Chest::Settle(const Shown& reward) {
  // Added before the next reveal starts, so that this reward makes room along with the others.
  _inPlace.push_back(reward);
  reward.Presenter->Find<UiGroup>()->SetBlocksHits(true);
  // An empty queue alone isn't enough to offer closing, since a reward already taken from it may
  // still be on its way.
  if (!_pending.empty())
    ShowNextReward(true).Detach();
  else if (_inPlace.size() == _count)
    OfferToClose();
}

void Window_Chest::OfferToClose() {
  // The chest has nothing left to give, so its button stops taking taps, and the focus goes to the
  // close button instead.
  _openChest->SetInteractable(false);
  _close->Object().SetActive(true);
  EnterAnimations(_close->Object()).Detach();
  WindowFocus::Offer(&_close->Object());
}
