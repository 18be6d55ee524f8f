/*
 * Presents experience, mastery points and stat points as items. The texts, icon and sources come
 * from a constant Kind, so the three classes differ mainly in where their count comes from. Given
 * a count, a view stays fixed; without one it follows the current hero. Instance creates one live
 * view per class on first use and ClearCache drops it, after which the next Instance builds a new
 * one.
 */
#include "game/items/views/free_points_as_inventory_item.hpp"

#include "engine/render/sprite.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/cache_utils.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

struct FreePointsAsInventoryItem::Kind {
  std::string_view Guid, Icon, Name;
  // Shorter lists leave the last entries empty, and Source skips those.
  std::array<std::string_view, 3> Sources;
};

namespace {
using Kind = FreePointsAsInventoryItem::Kind;
constexpr Kind ExperienceKind{"exp", "icon_scroll", "Experience", {"Defeat Enemies", "Quests"}};
constexpr Kind MasteryKind{
    "mastery-points", "mastery-point", "Mastery Points", {"Character Level Up", "Quests", "Character Ascension"}};
constexpr Kind StatKind{"stat-points", "stat-point", "Stat Points", {"Character Level Up", "Quests"}};

PlayerRecord& Hero() { return Facade::Storage->CurrentCharacterStorage().Progress.Player; }

// A variable template, so each view class gets a separate slot of its own.
template <class T> Ptr<T> instance;
template <class T> Ptr<T> SharedView() {
  if (!instance<T>) instance<T> = Make<T>();
  // Registering is repeated on every call, since CacheUtils::ClearCache can empty the list while
  // the view lives on. A repeat does nothing to a set.
  CacheUtils::RegisterAsCached(*instance<T>);
  return instance<T>;
}
}  // namespace

IInventoryItem::Subject FreePointsAsInventoryItem::CustomData() const {
  // The view is its own subject. IInventoryItem::Inner recognises this and returns null, so nobody
  // unwraps it endlessly.
  return Ref<IInventoryItem>(const_cast<FreePointsAsInventoryItem*>(this));
}

Task<Ptr<Sprite>> FreePointsAsInventoryItem::IconProvider() const {
  return AssetRef<Sprite>(std::string(_kind.Icon)).LoadSafe();
}

std::string FreePointsAsInventoryItem::Guid() const { return std::string(_kind.Guid); }
LocString FreePointsAsInventoryItem::Name() const { return MasterText(_kind.Name); }
Ref<ItemStyle> FreePointsAsInventoryItem::ItemStyle() const { return Facade::ItemStylesCollection->Currency(); }

StatLines FreePointsAsInventoryItem::Source() const {
  StatLines lines;
  for (auto source : _kind.Sources)
    if (!source.empty()) lines.push_back(MasterText(source));
  return lines;
}

StatLines FreePointsAsInventoryItem::LocalizedStats() const {
  // The name doubles as the stem of the text keys, as in "Stat Points-main-desc"; renaming a kind
  // also needs new texts.
  return {MasterText(fmt::format("{}-main-desc", _kind.Name)), MasterText(fmt::format("{}-desc", _kind.Name))};
}

FreeExperienceAsInventoryItem::FreeExperienceAsInventoryItem(std::optional<int> count)
    : FreePointsAsInventoryItem(ExperienceKind, count) {
  // A fixed reward must not subscribe, or the hero's next gain would overwrite its count.
  if (count) return;
  Hero().Level.Experience.ValueChanged.Add(this, [this](auto&) { OnExperienceChanged(); });
  // Fills in the count before the first change arrives.
  OnExperienceChanged();
}

void FreeExperienceAsInventoryItem::OnExperienceChanged() {
  const auto& level = Hero().Level;
  // The hero's record holds a running total: with 1250 in all and a level that began at 1000, the
  // view shows 250.
  _count = level.Experience - level.CurrentLevelExperience();
}

Ptr<FreeExperienceAsInventoryItem> FreeExperienceAsInventoryItem::Instance() {
  return SharedView<FreeExperienceAsInventoryItem>();
}
void FreeExperienceAsInventoryItem::ClearCache() { instance<FreeExperienceAsInventoryItem> = nullptr; }

FreeMasteryPointsAsInventoryItem::FreeMasteryPointsAsInventoryItem(std::optional<int> count)
    : FreePointsAsInventoryItem(MasteryKind, count) {}

IInventoryItem::Property<int> FreeMasteryPointsAsInventoryItem::Count() const {
  if (_isFixed) return &_count;
  // Hands out the saved property itself, so changes show without a subscription. Experience cannot
  // do this, because its count is a difference that is stored nowhere.
  return &Hero().Masteries.FreePoints;
}

Ptr<FreeMasteryPointsAsInventoryItem> FreeMasteryPointsAsInventoryItem::Instance() {
  return SharedView<FreeMasteryPointsAsInventoryItem>();
}
void FreeMasteryPointsAsInventoryItem::ClearCache() { instance<FreeMasteryPointsAsInventoryItem> = nullptr; }

FreeStatPointsAsInventoryItem::FreeStatPointsAsInventoryItem(std::optional<int> count)
    : FreePointsAsInventoryItem(StatKind, count) {}

IInventoryItem::Property<int> FreeStatPointsAsInventoryItem::Count() const {
  if (_isFixed) return &_count;
  // As with mastery points, the hero is looked up at each call, but a property obtained earlier
  // still belongs to the hero of that time.
  return &Hero().Stats.FreePoints;
}

Ptr<FreeStatPointsAsInventoryItem> FreeStatPointsAsInventoryItem::Instance() {
  return SharedView<FreeStatPointsAsInventoryItem>();
}
void FreeStatPointsAsInventoryItem::ClearCache() { instance<FreeStatPointsAsInventoryItem> = nullptr; }
