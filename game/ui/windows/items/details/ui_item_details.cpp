/*
 * Runs the item panel, from the request to show an item to its buttons and rows. Both forms of
 * `Initialize` store what they were given and end in `Present`, which shows or hides the panel,
 * subscribes to the item's changes and rebuilds the buttons before the rows. A pressed button or a
 * changed item doesn't rebuild at once: `ScheduleRefresh` defers to `Refill`, which calls
 * `Initialize` again with the stored item, button source and lost lines. Those three members
 * therefore have to stay consistent with each other, also while the panel is hidden.
 */
#include "game/ui/windows/items/details/ui_item_details.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/items/definitions/i_refresh_details_request.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/details/ui_details_description_crossed_line_presenter.hpp"
#include "game/ui/windows/items/details/ui_details_description_equipment_set_presenter.hpp"
#include "game/ui/windows/items/details/ui_details_description_item_presenter.hpp"
#include "game/ui/windows/items/details/ui_item_details_recharge_progress_bar.hpp"

REGISTER_TYPE(UIItemDetails);

namespace {
// Sets the flag on the underlying store item or currency account, as the view passed in only wraps
// it. Other kinds of item are left alone.
void MarkSeen(IInventoryItem& item) {
  if (auto* stored = As<StoreItemAsInventoryItem>(&item)) stored->Item().Seen = true;
  if (auto* money = As<CurrencyAsInventoryItem>(&item); money && money->CurrencyAccount())
    money->CurrencyAccount()->Seen = true;
}

struct ButtonPlace {
  std::string Label;
  size_t Index, Count;

  // Remembers the focused button by name and position instead of by pointer, because the button is
  // destroyed before its successor is looked up. Empty unless the focus is on a direct child of
  // `buttons`.
  static std::optional<ButtonPlace> OfFocus(const Transform& buttons, const WindowBase& window) {
    const Ref<SceneObject> focus = window.Focus;
    if (!focus || focus->Tf().Parent() != &buttons) return {};
    return ButtonPlace{focus->Name, size_t(focus->Tf().SiblingIndex()), buttons.Children().size()};
  }

  // Finds the new button by its label, since "Repair" comes and goes with the wear of a piece. If no button has the
  // label, returns the one at the same index, since "Lock" turns into "Unlock"; null if the number of buttons differs.
  SceneObject* FindIn(std::span<Transform* const> buttons) const {
    const auto same = std::ranges::find_if(buttons, [this](auto* button) { return button->Object().Name == Label; });
    if (same != buttons.end()) return &(*same)->Object();
    // If the focus was on "Lock" in {"Equip", "Lock"} and the new buttons are {"Equip", "Unlock"},
    // no label matches, but both counts are 2, so index 1 gives "Unlock". Equal counts also keep
    // the index in range.
    return buttons.size() == Count ? &buttons[Index]->Object() : nullptr;
  }
};
}  // namespace

void UIItemDetails::OnCreated() {
  // `Initialize` may have run before this call. Hiding the panel then would undo it.
  if (!_initialized) Initialize(nullptr);
}

void UIItemDetails::Initialize(Ptr<IInventoryItem> item, std::vector<ButtonSettings> buttonSettings,
                               std::vector<LocString> lostLines) {
  // Wraps the fixed list in a source that returns the same buttons each time, so a refill has only
  // one kind of input to deal with.
  Initialize(std::move(item), ButtonSource(this, [fixed = std::move(buttonSettings)] { return fixed; }),
             std::move(lostLines));
}

void UIItemDetails::Initialize(Ptr<IInventoryItem> item, ButtonSource buttonSource, std::vector<LocString> lostLines) {
  // Hiding keeps the last source and lost lines, just as `Present` keeps the last `_itemData`.
  if (item) {
    _buttonSource = std::move(buttonSource);
    _lostLines = std::move(lostLines);
  }
  Guarded(this, [&] { Present(item); });
}

void UIItemDetails::Present(const Ptr<IInventoryItem>& item) {
  _initialized = true;
  // The subscriptions of the previous item go first, also when the panel is being hidden, so that
  // its changes no longer ask for a refresh.
  _refreshRequests = nullptr;
  _wear = nullptr;
  _count = nullptr;
  SetVisible(bool(item));
  if (!item) {
    Hidden.Raise();
    return;
  }

  if (auto changing = item->Data<IRefreshDetailsRequest>())
    _refreshRequests = changing->RefreshDetailsRequested.Subscribe(this, &UIItemDetails::ScheduleRefresh);
  if (const auto durability = item->Durability())
    _wear = durability->ValueChanged.Subscribe(this, [this](const auto&) { ScheduleRefresh(); });
  if (const auto count = item->Count())  // another window may use up a part of the stack
    _count = count->ValueChanged.Subscribe(this, [this](const auto&) { ScheduleRefresh(); });
  MarkSeen(*item);
  // Compared by `Guid`, so another view of the same stored item doesn't count as a new one. It
  // must be worked out before `_itemData` is overwritten.
  const bool isOtherItem = !_itemData || _itemData->Guid() != item->Guid();
  // Has to precede `BuildButtons`, since `AddButton` copies `_itemData` into the action of each
  // button.
  _itemData = item;
  _item->Present(Make<UIInventoryItemAdapter>(item));
  if (_buttonsHolder) BuildButtons(isOtherItem);
  ClearRows();
  BuildRows(*item);
  FillHead(*item);
  Shown.Raise();
  ScrollToTop().Detach();
}

// Deferring lets a button's own handler finish before `BuildButtons` destroys that button.
void UIItemDetails::ScheduleRefresh() { Scheduler::Schedule(this, &UIItemDetails::Refill); }

// Refreshes the panel with the item that it shows by now. That may be another one, since a button may have used up the
// first.
void UIItemDetails::Refill() {
  // The panel may have been hidden since the refresh was scheduled. `Initialize` takes its
  // arguments by value, so the members can be passed to it although it assigns to them.
  if (_isShown) Initialize(_itemData, _buttonSource, _lostLines);
}

// Hides through the group and leaves the object active. Without a group only `_isShown` changes,
// on which `Refill` and `LastButton` depend.
void UIItemDetails::SetVisible(bool visible) {
  _isShown = visible;
  if (!_canvasGroup) return;
  _canvasGroup->SetAlpha(visible ? 1 : 0);
  _canvasGroup->SetBlocksHits(visible);
  _canvasGroup->SetInteractable(visible);
}

void UIItemDetails::BuildButtons(bool isOtherItem) {
  const auto window = FindAbove<WindowBase>(true);
  // Has to be read while the old buttons still exist.
  const auto focused = window ? ButtonPlace::OfFocus(*_buttonsHolder, *window) : std::nullopt;
  while (!_buttonsHolder->Children().empty()) {
    SceneObject& old = _buttonsHolder->Children().back()->Object();
    old.SetActive(false);
    // Leaving the holder shortens `Children()` at once, which is what ends this loop. It also
    // keeps old buttons out of the count and the label search in `FindIn`.
    old.Tf().SetParent(&PoolRoot(), Keep::Local);
    old.Destroy();
  }

  for (const ButtonSettings& settings : _buttonSource()) AddButton(settings);

  // The focus stays on the same button, even below another window. But if another item is shown by now, its button
  // isn't the one that the player meant, and the list takes the focus back.
  SceneObject* button = focused && !isOtherItem ? focused->FindIn(_buttonsHolder->Children()) : nullptr;
  if (button) WindowFocus::Offer(button);
}

SceneObject* UIItemDetails::LastButton() const {
  return _isShown && _buttonsHolder && !_buttonsHolder->Children().empty()
             ? &_buttonsHolder->Children().back()->Object()
             : nullptr;
}

void UIItemDetails::AddButton(const ButtonSettings& settings) {
  UiButton& button = Clone(TemplateOf(settings.ButtonType), Place::Under(*_buttonsHolder));
  button.Object().Name = settings.Label;
  // A label of nothing but spaces shows the "empty" text, while the object's name keeps the label
  // as given, since `ButtonPlace` compares names.
  const bool blank = settings.Label.find_first_not_of(' ') == std::string::npos;
  const LocString label = MasterText(blank ? "empty" : settings.Label);
  // The action gets the item that the button was built for, even if the panel shows another by the
  // time it runs. The refresh comes after the action, to pick up what it changed.
  auto act = [this, item = _itemData, action = settings.Action] {
    action(item);
    ScheduleRefresh();
  };

  // The component on the cloned template decides this, not `ButtonType`. With an ad, the action
  // waits for the reward instead of the click, and it still runs if the button is gone by then.
  if (const auto ad = button.Find<RewardedAdButton>()) {
    ad->SetKey(label);
    ad->RewardReceived.Add(this, [ad, act] {
      if (ad) ad->Disabler.Activate("used");  // the player may have gone on to another item meanwhile
      act();
    });
  } else {
    button.FindBelow<UILocalizedLabel>()->Subscribe(label);
    button.Clicked.Add(this, act);
  }
}

UiButton& UIItemDetails::TemplateOf(ButtonType type) const {
  switch (type) {
    case ButtonType::Main: return *_mainButtonTemplate;
    case ButtonType::Negative: return *_negativeButtonTemplate;
    case ButtonType::Neutral: return *_neutralButtonTemplate;
    case ButtonType::RewardedAd: return *_rewardedButtonTemplate;
    // A new button type needs a case here and a template field in `Describe`.
    default: throw std::logic_error(fmt::format("buttons of type {} are not implemented", int(type)));
  }
}

Task<> UIItemDetails::ScrollToTop() {
  co_await Wait::NextFrame(this);  // by then the new rows are laid out, unless a click chose the item
  if (_scroll) _scroll->SetPosition(Axis::Y, 1);
}

// Fields marked as required are used without a null check. The optional ones are tested before
// use, so a field that stops being required needs such tests too.
void UIItemDetails::Describe(Fields& f) {
  constexpr auto Required = Fill::Required;
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("scroll", _scroll);
  f("buttonsHolder", _buttonsHolder);
  f("statsHolder", _statsHolder, Required);
  f("spacer", _spacer, Required);
  f("mainStat", _mainStat, Required);

  f("item", _item, Required);
  f("kind", _kind);
  f("basePricePresenter", _basePricePresenter);
  f("showsBasePrice", _showsBasePrice);
  f("headerBackground", _headerBackground);
  f("headerDeco", _headerDeco);
  f("headerGlow", _headerGlow);
  f("massHolder", _massHolder, Required);
  f("mass", _mass, Required);
  f("countBg", _countBg);

  f("mainButtonTemplate", _mainButtonTemplate, Required);
  f("negativeButtonTemplate", _negativeButtonTemplate, Required);
  f("neutralButtonTemplate", _neutralButtonTemplate, Required);
  f("rewardedButtonTemplate", _rewardedButtonTemplate, Required);
  f("showQuestTemplate", _showQuestTemplate, Required);
  f("statTemplate", _statTemplate, Required);
  f("descriptionTemplate", _descriptionTemplate, Required);
  f("delimiterTemplate", _delimiterTemplate, Required);
  f("sourceMarkTemplate", _sourceMarkTemplate, Required);
  f("sourceTemplate", _sourceTemplate, Required);
  f("canDropHeaderTemplate", _canDropHeaderTemplate, Required);
  f("craftingSchemaResultHeaderTemplate", _craftingSchemaResultHeaderTemplate, Required);
  f("craftingSchemaResourcesHeaderTemplate", _craftingSchemaResourcesHeaderTemplate, Required);
  f("craftingResourcePresenterTemplate", _craftingResourcePresenterTemplate, Required);
  f("dismantleResourcesHeaderTemplate", _dismantleResourcesHeaderTemplate, Required);
  f("appliedSealsHeaderTemplate", _appliedSealsHeaderTemplate, Required);
  f("lostLinesHeaderTemplate", _lostLinesHeaderTemplate, Required);
  f("appliedSealsHolderTemplate", _appliedSealsHolderTemplate, Required);
  f("rechargeProgressBarTemplate", _rechargeProgressBarTemplate, Required);
  f("appliedSealPresenterTemplate", _appliedSealPresenterTemplate, Required);
  f("equipmentSetPresenter", _equipmentSetPresenter, Required);
  f("lostLineTemplate", _lostLineTemplate, Required);
}
