/*
 * Empties a chest piece by piece. For a dungeon's chest the draw first goes into the save, and the
 * pieces are then taken up from there; for another chest the drawn pieces fall directly, together
 * with those that GrantOnceItems has put aside in the hero's save. GrantOnceItems therefore has to
 * run before the drop. When an opened chest is visited again, nothing is drawn, and only waiting
 * pieces are laid out. One Emptying object carries the state of a run and works on its own copy of
 * the chest's data.
 */
#include "game/economy/chests/chest_loot.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/physics.hpp"
#include "engine/physics/rigid_body.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/random_picks.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/logic/run/loot_throw.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/items/drops/drop_coins.hpp"
#include "game/items/drops/item_drop_set.hpp"
#include "game/items/drops/waiting_loot.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/save/schema/dungeons/chest_contents.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/save_deal.hpp"

namespace {
using Definitions = std::vector<Ptr<ItemData>>;
using WaitingLoot::Pieces;

// Asks and marks in one step, so call it only when the loot is then really given: for a saved hero
// the next call returns false.
bool IsFirstTime(ObjectStates<>& given, const Guid& chest) {
  auto& wasGiven = given[chest].State;
  if (wasGiven) return false;
  if (IsHeroSaved()) wasGiven = true;  // an unsaved hero loses the loot when the game ends, so it must drop again
  return true;
}

// Names one draw of the set, as in `<chest>/0` and `<chest>/1`. GrantOnceItems and Draw must use
// the same form, since the set remembers its draws by it.
std::string SetPlace(const Guid& chest, int index) { return fmt::format("{}/{}", chest.ToString(), index); }

// Draws from the lists, and lets the items out one after the other.
class Emptying : public Shared {
 public:
  explicit Emptying(ChestDrop drop) : _drop(std::move(drop)) {
    // The callback holds the cancel source and not this object, so it can still run when the
    // emptying is long over.
    _drop.InScene->Undo([unloaded = _unloaded] { unloaded.Cancel(); });
  }

  Task<> Run() {
    if (IsFilling()) co_await Fill();
    if (_drop.Contents || _drop.OnlyUnclaimed)
      co_await LayOut(TakeUp());
    else
      co_await Draw();
  }

 private:
  static constexpr double PaceSeconds = 0.25;
  static constexpr float JitterMetres = 0.25f;

  static Vec3 Jittered(Vec3 origin) { return origin + Random::OnSphere() * JitterMetres; }

  // All items that a dungeon's chest gives are in the save before the first one falls. Should the game end sooner, they
  // are drawn anew.
  Task<> Fill() {
    // An unfinished earlier draw may have left items here; without this they would be given on top
    // of the new ones.
    _drop.Contents->Things.ClearItems();
    co_await Draw();
    // Cleared last: while it is set, IsFilling() sends items into the save instead of onto the
    // ground, and an interrupted draw is known as such.
    _drop.Contents->IsUndrawn = false;
  }
  bool IsFilling() const { return _drop.Contents && _drop.Contents->IsUndrawn; }

  // Claims and returns the pieces that wait for the hero here; later calls don't return them again. `alsoOfSet`: with
  // those of the DropSet, which fall later.
  Pieces TakeUp(bool alsoOfSet = true) const {
    // Everything in a dungeon chest's contents is its own, while the hero's list holds pieces from
    // many places and is sorted by chest.
    auto isMeant = [&](const WaitingPiece& piece) {
      return (_drop.Contents || piece.Chest == _drop.ChestGuid) && (alsoOfSet || !IsOfSet(piece));
    };
    if (!_drop.Contents && !_drop.ChestGuid) return {};  // otherwise it would take the loot of killed enemies
    auto& ofWorld = Facade::Storage->CurrentCharacterStorage().Progress.WaitingLoot;
    return WaitingLoot::TakeUp(_drop.Contents ? _drop.Contents->Things : ofWorld, *this, isMeant);
  }
  // Goes by the item's data, not by the place in the set it was drawn for.
  bool IsOfSet(const WaitingPiece& piece) const {
    return _loot.DropSet && _loot.DropSet->State().IsTaken(piece.DataGuid);
  }

  Task<> LayOut(Pieces pieces) {
    for (auto& piece : pieces) {
      if (_unloaded.Cancelled()) co_return;
      // Begun before the drop and awaited after it, so the time that the drop itself takes counts
      // towards the 0.25 s.
      const Task<> pause = Pace();
      Release(co_await WaitingLoot::Drop(piece, Jittered(_drop.ItemOrigin), _drop.InScene, HowItFalls()));
      co_await pause;
    }
  }

  // Call it only once for each chest: every draw changes the odds of better pieces in the next one.
  Task<> Draw() {
    // The random gear and the lists get a seed each. However many numbers the lists use up, the
    // stream for ChestSettings starts the same.
    RandomStream seeds = PersistedRng::Take(Domain());
    const auto settingsStream = Make<SharedRandom>(RandomStream(seeds.Next()));
    RandomStream picks(seeds.Next());

    SharedProgress& given = Facade::Storage->SharedStorage->Progress;
    // These two calls also mark the chest as given, so they must not be repeated within a draw.
    const bool dropsOneOf = DropsThisTime(_loot.DropOneOfOnlyOnce, given.ChestOneOfDropped);
    const bool dropsEachOf = DropsThisTime(_loot.DropEachOfOnlyOnce, given.ChestEachOfDropped);
    // The order matters: the first call leaves the set's pieces alone, and the second gets what
    // remains. The other way round, the first would claim them all. While a dungeon's chest is
    // filled, both are empty, since Fill has cleared its list.
    const Pieces once = TakeUp(false), ofSet = TakeUp();
    // Items that drop only once were granted at the opening and are in `once` already; drawing
    // them here would give them twice.
    const Definitions items = IsOnce(_loot.DropItemsOnlyOnce) ? Definitions() : _loot.Items;
    const Definitions oneOf = dropsOneOf ? PickOneOf(picks) : Definitions();
    const Definitions eachOf = dropsEachOf ? PickEachOf(picks) : Definitions();
    Task<DonateChestData::Rewards> rewards;
    // Comes after the picks, whose tiers count towards the limits, but before the first piece
    // falls, so the rewards can be made ready meanwhile.
    if (_loot.ChestSettings)
      rewards =
          _loot.ChestSettings->GenerateRewards(Level(), settingsStream, StylesOf(once, {&items, &oneOf, &eachOf}));

    co_await LayOut(once);
    for (auto& item : items) co_await DropPaced(item, _drop.ItemOrigin);
    for (auto& item : oneOf) co_await DropPaced(item, _drop.ItemOrigin);
    for (auto& item : eachOf) co_await DropPaced(item, Jittered(_drop.ItemOrigin));
    co_await LayOut(ofSet);
    // Only a dungeon's chest draws from the set here. For others GrantOnceItems has done it, and
    // the pieces came with `ofSet`.
    for (int index = 0; IsFilling() && _loot.DropSet && index < _loot.DropSetCount; ++index)
      co_await DropPaced(_loot.DropSet->TryTake(SetPlace(_drop.ChestGuid, index), &picks), _drop.ItemOrigin);
    for (auto& item : _drop.AdditionalItems) co_await DropPiece(item, Jittered(_drop.ExtraOrigin));
    if (!rewards) co_return;
    const auto rolled = co_await rewards;
    for (auto& reward : rolled) co_await DropReward(reward);
  }

  // Dungeon chests share one stream, so the order in which they are opened counts. Each other
  // chest has a stream of its own, and its seeds don't depend on that order.
  std::string Domain() const {
    if (_drop.Contents) return std::string(PersistedRng::DomainDungeonChest);
    return fmt::format("{}/{}", PersistedRng::DomainLootChest, _drop.ChestGuid.ToString());
  }

  // The higher level wins: a chest of level 12 gives 12 to a hero of level 8, and 20 to one of
  // level 20. Needs ChestSettings.
  int Level() const {
    const int hero = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();
    return std::max(_loot.ChestSettings->Level(), hero);
  }

  bool IsOnce(bool onlyOnce) const { return onlyOnce && !_drop.Contents; }
  // IsFirstTime is reached only for a list that drops once, so other lists leave no mark in the
  // save.
  bool DropsThisTime(bool onlyOnce, ObjectStates<>& given) const {
    return !IsOnce(onlyOnce) || IsFirstTime(given, _drop.ChestGuid);
  }

  // A count below 0 would turn into a huge size_t, so it is raised to 0 first.
  static void AddCopies(Definitions& to, const Ptr<ItemData>& item, int count) {
    to.insert(to.end(), size_t(std::max(count, 0)), item);
  }

  // An entry without an item can be picked like the others, and then nothing drops.
  Definitions PickOneOf(RandomStream& picks) const {
    auto weightOf = [](const ChestLoot::DropProbability& entry) { return entry.Weight; };
    const auto one = RandomOrDefault(_loot.OneOf, weightOf, &picks);
    Definitions picked;
    if (one.ItemData) AddCopies(picked, one.ItemData, one.Count.GetRandomInt(&picks));
    return picked;
  }

  // Each entry has its own roll, so several can drop, or none: at a probability of 0.3 a roll of
  // 0.2 gives the item and one of 0.5 does not. An entry without an item uses up no number, and a
  // count is drawn only after a hit.
  Definitions PickEachOf(RandomStream& picks) const {
    Definitions picked;
    for (auto& each : _loot.EachOf)
      if (each.ItemData && each.Probability >= float(picks.Real()))
        AddCopies(picked, each.ItemData, each.Count.GetRandomInt(&picks));
    return picked;
  }

  // The tiers of the equipment in these lists and in AdditionalItems: they count towards the limits of the random gear.
  DropSetting::Styles StylesOf(const Pieces& pieces, std::initializer_list<const Definitions*> lists) const {
    DropSetting::Styles styles;
    auto add = [&](const Ptr<ItemData>& item) {
      if (item.As<EquipmentData>()) styles.push_back(item->StyleOverride());
    };
    for (auto& piece : pieces) add(Facade::TryGetItem(piece->DataGuid));
    for (auto* list : lists) std::ranges::for_each(*list, add);
    // These are finished pieces, so their own tier is read, not the override in their data.
    for (auto& item : _drop.AdditionalItems)
      if (item->Data<EquipmentData>()) styles.push_back(item->ItemStyle());
    return styles;
  }

  // Pieces left from an earlier visit fall without a sound, as no chest opens at that moment.
  Fall HowItFalls() const { return _drop.OnlyUnclaimed ? Fall::Silent : Fall::Heard; }
  Task<> Pace() const { return Wait::Seconds(PaceSeconds, _unloaded); }

  Task<> DropPiece(Ptr<ItemDataAsInventoryItem> piece, Vec3 from) {
    if (IsFilling())
      WaitingLoot::Keep(_drop.Contents->Things, *piece);
    else
      Release(co_await ItemData::DropItem(piece, from, _drop.InScene));
  }

  Task<> DropPaced(Ptr<ItemData> item, Vec3 from) {
    if (!item) co_return;
    // The piece is rolled now and kept as rolled. Nothing falls yet, so there is no pause either.
    if (IsFilling()) {
      WaitingLoot::Keep(_drop.Contents->Things, *RollDrop(*item));
      co_return;
    }
    const Task<> pause = Pace();
    Release(co_await item->DropItem(from, _drop.InScene));
    co_await pause;
  }

  Task<> DropReward(Ptr<IInventoryItem> reward) {
    // A fill goes on after the scene is unloaded, so that the save still gets the remaining items.
    if (_unloaded.Cancelled() && !IsFilling()) co_return;
    const Vec3 from = Jittered(_drop.ExtraOrigin);
    const auto item = reward.As<ItemDataAsInventoryItem>();
    const auto money = reward.As<RewardAsInventoryItem>();
    // Other kinds of reward are passed over before the pause begins, so they leave no gap between
    // the pieces.
    if (!item && !(money && money->Reward().Currency)) co_return;

    const Task<> pause = Pace();
    // Coins are not kept in the save: they fall at once, even during a fill.
    if (item)
      co_await DropPiece(item, from);
    else
      co_await DropCoins::Drop(money->Reward().Currency->Amount, from, money->Reward().Currency->Currency);
    if (!IsFilling()) co_await pause;
  }

  // The order's tag is asked first, so ordered goods keep their source wherever the chest stands.
  // A chest without Contents still counts as a dungeon's while a run is active.
  std::string_view SourceOf(const InteractablePickUp& pickUp) const {
    if (pickUp.Item() && pickUp.Item()->HasTag(InventoryItemTags::MerchantOrderGuid)) return ItemSource::OrderChest;
    return _drop.Contents || DungeonHooks::IsRunActive() ? ItemSource::DungeonChest : ItemSource::WorldChest;
  }

  // Source and velocity are set before Released is called, so listeners get a finished pickup.
  // Without a ThrowTarget, or with a kinematic body, the piece is not thrown.
  void Release(Ref<InteractablePickUp> pickUp) {
    if (!pickUp) return;
    pickUp->WithSource(SourceOf(*pickUp), _loot.ChestSettings ? _loot.ChestSettings->AssetName() : _drop.ChestName);
    if (const auto body = pickUp->Find<RigidBody>(); _drop.ThrowTarget && body && !body->IsKinematic())
      body->SetVelocity(_spiral.NextVelocity(pickUp->Tf().Position(), _drop.ThrowTarget->Position()));
    _drop.Released(*pickUp);
  }

  // Must stay the first member: `_loot` refers into it, and `_spiral` is built from it.
  const ChestDrop _drop;
  const ChestLoot& _loot = _drop.Loot;
  const CancelSource _unloaded = CancelSource::New();
  LootSpiral _spiral{_drop.ThrowSpread};
};
}  // namespace

// The local pointer keeps the Emptying alive until its last piece is out, whatever becomes of the
// chest.
Task<> ChestDrop::Run(ChestDrop drop) {
  const auto emptying = Make<Emptying>(std::move(drop));
  co_await emptying->Run().Quiet();
}

void ChestLoot::GrantOnceItems(const Guid& chest) const {
  // The chest's id on the granted piece is what TakeUp later finds it by.
  auto grant = [&](const Ptr<ItemData>& item) {
    if (item) WaitingLoot::Grant(*item)->Chest = chest;
  };
  if (DropSet) {
    // A stream apart from that of Draw, so that drawing from the set doesn't shift the chest's
    // other seeds.
    RandomStream picks = PersistedRng::Take(fmt::format("{}/{}/set", PersistedRng::DomainLootChest, chest.ToString()));
    // Places that have had their draw are skipped, so a second call for the same chest takes
    // nothing more from the set.
    for (int index = 0; index < DropSetCount; ++index)
      if (const std::string place = SetPlace(chest, index); !DropSet->HasTaken(place))
        grant(DropSet->TryTake(place, &picks));
  }
  // Leaves before IsFirstTime, so that a chest with nothing to give is not marked.
  if (!DropItemsOnlyOnce || Items.empty()) return;
  if (IsFirstTime(Facade::Storage->SharedStorage->Progress.ChestGuaranteeDropped, chest))
    std::ranges::for_each(Items, grant);
}

// Starts at a random angle, so that not every chest throws its first piece to the same side.
LootSpiral::LootSpiral(float spread) : _spread(spread), _throwAngle(Random::Value() * 2 * Pi) {}

// Each call moves on along the spiral, so call it once for each piece. From (0, 1, 0) to a target
// at (4, 0, 0), with no offset, the way is (4, -0.85, 0), which 0.7 s of flight covers at about
// 5.7 m/s sideways.
Vec3 LootSpiral::NextVelocity(Vec3 from, Vec3 target) {
  constexpr double FlightSeconds = 0.7;
  constexpr float AimAbove = 0.15f;
  const auto offset = LootThrow::SpreadOffset(_thrown++, _throwAngle, _spread);
  const Vec3 way = target + Vec3{float(offset.X), AimAbove, float(offset.Z)} - from;
  const auto velocity = LootThrow::LaunchVelocity(way.X, way.Y, way.Z, FlightSeconds, Physics::Gravity().Y);
  return {float(velocity.X), float(velocity.Y), float(velocity.Z)};
}

void ChestLoot::DropProbability::Describe(Fields& f) {
  f("weight", Weight);
  f("item", ItemData);
  f("count", Count);
}

void ChestLoot::DropProbabilityEach::Describe(Fields& f) {
  f("probability", Probability);
  f("item", ItemData);
  f("count", Count);
}

// LootChest passes its own Fields in here, so these names must differ from those of the chest.
void ChestLoot::Describe(Fields& f) {
  f("chestSettings", ChestSettings);
  f("dropItemsOnlyOnce", DropItemsOnlyOnce);
  f("items", Items);
  f("dropOneOfOnlyOnce", DropOneOfOnlyOnce);
  f("oneOf", OneOf);
  f("dropEachOfOnlyOnce", DropEachOfOnlyOnce);
  f("eachOf", EachOf);
  f("dropSet", DropSet);
  f("dropSetCount", DropSetCount);
}

// Only oneOf may have entries without an item, as they give "nothing" a weight. In the other lists
// such an entry could never drop anything.
void ChestLoot::Validate(Checker& check) const {
  auto canLand = [](const Ptr<ItemData>& item) { return item && item->DropPrefab().IsSet(); };
  for (auto& item : Items) check.Expect(canLand(item), "has no item with a dropPrefab in an entry of items");
  for (auto& one : OneOf) {
    check.Expect(one.Weight >= 0, "has a weight below 0 in oneOf");
    check.Expect(!one.ItemData || canLand(one.ItemData), "has an item without a dropPrefab in oneOf");
  }
  for (auto& each : EachOf) {
    check.Expect(each.Probability >= 0 && each.Probability <= 1, "has a probability outside of 0 to 1 in eachOf");
    check.Expect(canLand(each.ItemData), "has no item with a dropPrefab in an entry of eachOf");
  }
}
