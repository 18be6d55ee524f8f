/*
 * Drops the loot of a character when its Health reports the death. DropLootAt first grants the
 * lasting pieces, which are guaranteed equipment and items from sets, and only then spawns
 * pick-ups one after another, waiting for each. Ordinary rewards are rolled between those waits
 * and are not granted beforehand. Initialize may add random drops or turn the loot off, so it has
 * to run before the death.
 */
#include "game/items/drops/kill_drop.hpp"

#include "engine/data/checker.hpp"
#include "engine/physics/character_controller.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/random_picks.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/drops/item_drop_set.hpp"
#include "game/items/drops/waiting_loot.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/save/schema/random/persisted_rng.hpp"

REGISTER_TYPE(KillDrop);

// Guaranteed equipment comes from characters who die only once, so it waits until the hero takes it.
static bool IsLasting(const Ptr<ItemData>& item) { return bool(item.As<EquipmentData>()); }

void KillDrop::OnCreated() {
  if (!_health) _health = Find<Health>();
  _health->Death.Add(this, [this](auto&) { DropLoot(); });
}

// The mere presence of "summoned" counts, whatever its value. Random drops are found by the type
// of the object, under whatever name, and one that is there already isn't added again.
void KillDrop::Initialize(const SpawnOverrides& overrides) {
  if (overrides.Has("summoned")) _isSummoned = true;
  for (auto& [name, value] : overrides)
    if (Ptr<ItemDropSetRandomDrop> drop = value.Object.As<ItemDropSetRandomDrop>().Get())
      AddUnique(_randomDropSets, drop);
}

void KillDrop::DropLoot() {
  constexpr float Spread = 0.25f;
  if (_isSummoned) return;
  // Adds the radius of the body to the spread, so that loot lands around a large one: a radius of
  // 1 gives a ring of 1.25.
  const auto body = _dropsBeyondBody ? Find<CharacterController>() : nullptr;
  DropLootAt(Tf().Position() + Vec3::Up, Spread + (body ? body->Radius() : 0), Object().InScene()).Detach();
}

Task<> KillDrop::DropLootAt(Vec3 basePosition, float randomizeRadius, Ref<Scene> scene) {
  // Comes before GrantLasting, so that nothing gets into the save for a character that is to drop
  // nothing.
  if (auto ai = Find<AI>(); ai && ai->DropsNothing) co_return;
  const Ring ring{basePosition, randomizeRadius, scene};

  const auto lasting = GrantLasting(basePosition);
  // GrantLasting lists the guaranteed equipment first, in the order of _guaranteed, and the items
  // from sets after it. The loop below steps through the same order, so both must choose with
  // IsLasting, or pieces and entries no longer match.
  auto next = lasting.begin();

  // An entry without a reward is a chance for nothing: with weight 3 beside a reward of weight 1,
  // three of four kills give nothing here.
  const DropProbability one = RandomOrDefault(_oneOf, [](const DropProbability& entry) { return entry.Weight; });
  if (one.Reward) co_await Drop(one.Reward, one.Count.GetRandomInt(), ring);
  // Each entry has its own roll, so several may drop from one kill, or none.
  for (auto& each : _eachOf)
    if (each.Reward && ProbabilitiesUtils::DoExperiment(each.Probability))
      co_await Drop(each.Reward, each.Count.GetRandomInt(), ring);
  for (auto& item : _guaranteed)
    if (IsLasting(item))
      co_await Drop(*next++, ring);
    else
      co_await Drop(item, 1, ring);
  while (next != lasting.end()) co_await Drop(*next++, ring);
}

// In the frame of the death, grants all items that drop only once, so that no save has the death without them.
std::vector<Ptr<WaitingPiece>> KillDrop::GrantLasting(Vec3 place) {
  std::vector<Ptr<WaitingPiece>> pieces;
  auto grant = [&](const Ptr<ItemData>& item) { pieces.push_back(WaitingLoot::GrantFallen(*item, place, *this)); };
  std::ranges::for_each(_guaranteed | std::views::filter(&IsLasting), grant);
  // Without any set this is skipped, so that such a kill takes no stream from the save.
  if (_dropSet || !_randomDropSets.empty()) std::ranges::for_each(TakeFromSets(), grant);
  return pieces;
}

// Rolls with a random stream from the hero's save, so that reloading and killing again gives the same items.
std::vector<Ptr<ItemData>> KillDrop::TakeFromSets() {
  std::vector<Ptr<ItemData>> taken;
  RandomStream rnd = PersistedRng::Take(PersistedRng::DomainKillDrops);
  // All sets draw from one stream, so changing the order of entries, or of the two loops, changes
  // what a saved state gives.
  for (auto& drop : _randomDropSets)
    if (auto item = drop->TryDropFromKill(&rnd)) taken.push_back(item);

  // Each index is a place of its own, "guid/0", "guid/1" and so on, and can give one item of the
  // set.
  for (int index = 0; _dropSet && index < _dropSetCount; ++index) {
    const std::string place = fmt::format("{}/{}", _guid.ToString(), index);
    // TryTake would return the same item again for a known place, so a second kill has to skip it
    // here.
    if (_dropSet->HasTaken(place)) continue;
    const auto item = _dropSet->TryTake(place, &rnd);
    // Nothing remains in the set, so the further places would stay empty too.
    if (!item) break;
    taken.push_back(item);
  }
  return taken;
}

// A spot on the edge of the ring, not within it, at a whole number of degrees and at the height of
// the centre.
Vec3 KillDrop::Ring::AnySpot() const {
  return Centre + Quat::AngleAxis(float(Random::Int(0, 360)), Vec3::Up) * Vec3::Forward * Radius;
}

// Each piece gets a spot of its own, and a count of 0 drops nothing. The ring is passed by value,
// as a reference might not outlive the waits.
Task<> KillDrop::Drop(Ptr<ItemData> item, int count, Ring ring) {
  for (int i = 0; i < count; ++i) {
    const auto pickUp = co_await item->DropItem(ring.AnySpot(), ring.InScene);
    pickUp->WithSource(ItemSource::Enemy, Object().Name);
  }
}

// The piece is granted already; this only brings its pick-up into the scene.
Task<> KillDrop::Drop(Ptr<WaitingPiece> piece, Ring ring) {
  const auto pickUp = co_await WaitingLoot::Drop(piece, ring.AnySpot(), ring.InScene);
  pickUp->WithSource(ItemSource::Enemy, Object().Name);
}

void KillDrop::Describe(Fields& f) {
  f("health", _health, Fill::Self);
  f("guaranteed", _guaranteed);
  f("oneOf", _oneOf);
  f("eachOf", _eachOf);
  f("guid", _guid);
  f("dropSet", _dropSet);
  f("dropSetCount", _dropSetCount);
  f("randomDropSets", _randomDropSets);
  f("dropsBeyondBody", _dropsBeyondBody);
}

void KillDrop::Validate(Checker& check) const {
  auto canLand = [](const Ptr<ItemData>& item) { return item && item->DropPrefab().IsSet(); };
  for (auto& item : _guaranteed) check.Expect(canLand(item), "has no item with a dropPrefab in an entry of guaranteed");
  // An empty reward is allowed here, unlike in the other lists, as it stands for no drop.
  for (auto& one : _oneOf) {
    check.Expect(one.Weight >= 0, "has a weight below 0 in oneOf");
    check.Expect(!one.Reward || canLand(one.Reward), "has a reward without a dropPrefab in oneOf");
  }
  for (auto& each : _eachOf) {
    check.Expect(each.Probability >= 0 && each.Probability <= 1, "has a probability outside of 0 to 1 in eachOf");
    check.Expect(canLand(each.Reward), "has no item with a dropPrefab in an entry of eachOf");
  }
  for (auto& drop : _randomDropSets) check.Expect(bool(drop), "has an empty one of randomDropSets");
  // Characters without a guid would build the same place keys, so the first kill would use up the
  // places of the others.
  check.Expect(!_dropSet || _guid, "has a dropSet but no guid for its places in it");
}
