/*
 * Shows money as an item, either as a fixed amount or as a live view of a wallet account.
 * GetOrCreate keeps one view per account and registers it as shared; the view then copies the
 * account's amount into its own count at every change.
 */
#include "game/items/views/currency_as_inventory_item.hpp"

#include "engine/core/enum_names.hpp"
#include "game/items/definitions/currency_icons.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/cache_utils.hpp"
#include "game/services/facade.hpp"

namespace {
Table<Ref<CurrencyAccount>, Ptr<CurrencyAsInventoryItem>> currencyCache;
}

Ptr<CurrencyAsInventoryItem> CurrencyAsInventoryItem::GetOrCreate(Ref<::CurrencyAccount> account) {
  if (!account) return nullptr;
  // The lookup inserts an empty entry for a new account, and the reference lets the lines below
  // fill it in place.
  auto& view = currencyCache[account];
  if (!view) {
    view = Make<CurrencyAsInventoryItem>(*account);
    CacheUtils::RegisterAsCached(*view);
  }
  return view;
}

void CurrencyAsInventoryItem::ClearCache() {
  // Others may still hold a view after the table is emptied, so each one is first cut off from its
  // account.
  for (auto& [account, view] : currencyCache) view->Dispose();
  currencyCache.Clear();
}

CurrencyAsInventoryItem::CurrencyAsInventoryItem(::CurrencyAccount& account)
    : _currencyAccount(&account), _currencyAmount{account.CurrencyType} {
  _following = account.Amount.ValueChanged.Subscribe(this, [this](auto&) { RefreshCount(); });
  // The subscription reports only later changes, so the first count is read by hand.
  RefreshCount();
}

CurrencyAsInventoryItem::CurrencyAsInventoryItem(CurrencyAmount currencyAmount) : _currencyAmount(currencyAmount) {
  _count = currencyAmount.Amount;
}

// Runs only for views built from an account; the fixed amount has none to read.
void CurrencyAsInventoryItem::RefreshCount() { _count = ToWhole(_currencyAccount->Amount.Value().ToDouble()); }

IInventoryItem::Subject CurrencyAsInventoryItem::CustomData() const {
  // The account goes first, because for such a view _currencyAmount is filled in with the currency
  // alone.
  if (_currencyAccount) return _currencyAccount;
  return _currencyAmount;
}

Task<Ptr<Sprite>> CurrencyAsInventoryItem::IconProvider() const {
  return CurrencyExtensions::LoadCurrencySprite(CurrencyType());
}

std::string CurrencyAsInventoryItem::Guid() const { return std::string(EnumName(CurrencyType())); }
LocString CurrencyAsInventoryItem::Name() const { return MasterText(EnumName(CurrencyType())); }
Ref<ItemStyle> CurrencyAsInventoryItem::ItemStyle() const { return Facade::ItemStylesCollection->Currency(); }
