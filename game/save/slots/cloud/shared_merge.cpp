#include "game/save/slots/cloud/shared_merge.hpp"

#include <algorithm>

#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/hero/character_storage.hpp"
#include "game/save/schema/shared/shared_storage.hpp"

namespace {
using Heroes = std::span<const Ptr<CharacterStorage>>;

template <class T> bool KeepHigher(TreeElement& from, TreeElement& to) {
  auto *value = As<ObservableProperty<T>>(&from), *own = As<ObservableProperty<T>>(&to);
  if (value && own) *own = std::max(value->Value(), own->Value());
  return value;
}

// Merges flags and numbers: a flag that is set in one copy stays set, and the higher number wins.
void KeepMarks(const PropertiesContainer& from, PropertiesContainer& to) {
  for (auto& mark : from.ShallowQuery<TreeElement>()) {
    TreeElement* own = to.Find(mark.Key());
    if (auto* items = As<ItemsContainer<>>(&to); items && !own) own = &items->Create(mark.Key());
    if (!own || KeepHigher<bool>(mark, *own) || KeepHigher<int>(mark, *own)) continue;
    if (auto* section = mark.AsContainer()) KeepMarks(*section, *own->AsContainer());
  }
}

void KeepClaims(const MailLetters& from, MailLetters& to) {
  for (auto& letter : from.Items())
    if (auto* own = to.TryGetItem(letter.Key()); own && letter.Claimed) own->Claimed = true;
}

bool IsTaken(const InventoryItemEquipment& item, Heroes heroes) {
  return std::ranges::any_of(heroes, [&](auto& hero) {
    return hero->Inventory.Equipment.Find(item.Key()) || hero->TakenFromStorage.Find(item.Key());
  });
}

// Keeps the later state of each pack. Otherwise a gift that was claimed could be claimed again.
void KeepClaims(const FreePacksCache& from, FreePacksCache& to) {
  auto claims = [](const FreePackCache& pack) {
    return std::tuple(pack.LastSeen.Value(), pack.Claimed.Value(), pack.RemainingClaimCountInitialized.Value(),
                      -pack.RemainingClaimCount.Value(), pack.AdWatchesCount.Value());
  };
  ObservableTreeSerializer whole;
  for (auto& pack : from.Items())
    if (auto& own = to[pack.Key()]; claims(pack) > claims(own)) whole.FromJsonOverride(whole.ToJson(pack), own);
}
void KeepClaims(const Offers& from, Offers& to) {
  for (auto& offer : from.Items())
    if (offer.Purchased) to[offer.Key()].Purchased = true;
}

void KeepItems(StorageMaster& from, StorageMaster& to, Heroes heroes) {
  for (auto& item : from.Equipment.Items()) {
    if (to.Equipment.Find(item.Key()) || IsTaken(item, heroes)) continue;
    const Ptr<InventoryItemEquipment> kept = &item;
    from.Equipment.Remove(item);
    to.Equipment.Add(kept);
    if (from.LockedItems.Find(kept->Key())) to.LockedItems[kept->Key()] = true;
  }
  for (auto& item : to.Equipment.Items())
    if (IsTaken(item, heroes)) to.Equipment.Remove(item);
}
}  // namespace

void SharedMerge::Keep(SharedStorage& loser, SharedStorage& winner, Heroes heroes) {
  KeepMarks(loser.Progress, winner.Progress);
  KeepMarks(loser.Achievements, winner.Achievements);
  KeepMarks(loser.PlayerCache.IapLocalCache.PacksTaken, winner.PlayerCache.IapLocalCache.PacksTaken);
  KeepClaims(loser.PlayerCache.Mail.Letters, winner.PlayerCache.Mail.Letters);
  KeepClaims(loser.PlayerCache.DonateShopCache.FreePacksCacheV2, winner.PlayerCache.DonateShopCache.FreePacksCacheV2);
  KeepClaims(loser.PlayerCache.IapLocalCache.Offers, winner.PlayerCache.IapLocalCache.Offers);
  KeepHigher<int>(loser.StorageMaster.Capacity, winner.StorageMaster.Capacity);
  KeepHigher<int>(loser.StorageMaster.AscensionLevel, winner.StorageMaster.AscensionLevel);
  if (loser.StorageNotes.HasValue() && loser.StorageNotes == winner.StorageNotes)
    KeepItems(loser.StorageMaster, winner.StorageMaster, heroes);
}
