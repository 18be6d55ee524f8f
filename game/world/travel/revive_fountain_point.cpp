/*
 * Carries out fast travel to a fountain by its GUID, which works even while the fountain itself
 * isn't loaded. TeleportAction is the whole path: it closes the map, checks the arena and the
 * content packs, then goes free of charge to the active fountain or by scroll to another, and lets
 * the hero stand up at the end. Both ways meet in TeleportTo, which only moves him. The way by
 * scroll first offers help to a player who has none, and then follows the events of the reading
 * animation.
 */
#include "game/world/travel/revive_fountain_point.hpp"

#include "engine/core/start_up.hpp"
#include "game/animation/character_animator.hpp"
#include "game/app/streaming/content_pack_gates.hpp"
#include "game/arena/arena.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/usable/teleportation_scroll.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/ui/windows/map/window_not_enough_teleportation_scrolls.hpp"
#include "game/ui/windows/shop/panel/window_donate.hpp"
#include "game/world/refusal.hpp"
#include "game/world/travel/debug_teleport_point.hpp"
#include "game/world/travel/revive_fountain.hpp"

REGISTER_TYPE(ReviveFountainPoint);

namespace {
// In seconds: how long the scroll in the hand and its burning effect exist, and the waits before
// departure and after a refusal.
constexpr double ScrollSeconds = 5, BurnSeconds = 3, DeparturePause = 0.5, RefusalSeconds = 1;
constexpr Name ScrollInHand = "teleportation-scroll-use";

std::vector<Ref<ReviveFountainPoint>> fountainPoints;

CharacterStorage& Hero() { return Facade::Storage->CurrentCharacterStorage(); }
void Play(std::string sound) { SoundManager::PlaySfx2D(std::move(sound)).Detach(); }

Task<Ref<SceneObject>> PutScrollInHand(Ref<Player> hero) {
  const auto scroll = co_await HeroAtWork::PutInHand(hero, ReviveFountainPoint::ScrollItemData()->DropPrefab().Key(),
                                                     hero->Equipment().PotionHolder());
  // This timer removes the scroll in every case, also if the reading is interrupted; burning only
  // hides it.
  if (scroll) scroll->Destroy(ScrollSeconds);
  co_return scroll;
}

// The scroll is spent at the moment when it burns: a hero who is interrupted earlier keeps it, and stays.
Task<bool> TravelByScroll(Guid guid) {
  const Ref<Player> hero = Facade::Player;
  DebugTeleportPoint::SetFootOnGround();
  auto reading = hero->Animator()->PlayLocked("Item_Use");
  if (!reading->EntranceSuccess()) co_return false;
  Play("AudioEffect-get-scroll");
  if (!co_await reading->WaitForEvent("get")) co_return false;

  // Not awaited, so that loading the scroll doesn't hold up the animation. The result is looked at
  // only when the scroll burns.
  const auto inHand = PutScrollInHand(hero);
  const Ref<PlayerEquipmentSlot> arm = hero->Equipment().ActiveRightArmSlot();
  if (arm) arm->Hider.Activate(ScrollInHand);
  Finally showWeapon{[&] { arm->Hider.TryDeactivate(ScrollInHand); }};
  if (!co_await reading->WaitForEvent("use")) co_return false;

  InventoryExtensions::RemoveItems(Hero().Inventory, *ReviveFountainPoint::ScrollItemData(), 1);
  Play("AudioEffect-use-scroll");
  // If the scroll isn't in the hand by now, or couldn't be created, the effect is skipped and the
  // journey goes on.
  if (auto scroll = inHand.State() == TaskState::Succeeded ? inHand.Result() : nullptr) {
    const Place place = Place::At(scroll->Tf().Position());
    scroll->SetActive(false);
    (co_await Assets::Spawn("TeleportationScrollUseVFX", place))->Destroy(BurnSeconds);
  }
  co_await Wait::Seconds(DeparturePause, hero);
  co_await ReviveFountainPoint::TeleportTo(guid);
  co_return true;
}

// Returns true if the player has watched an ad, and may travel at once. If he goes to the shop instead, the map opens
// afterwards, at the destination that he wanted.
Task<bool> OfferWaysToAScroll(Ref<ReviveFountainPoint> destination) {
  using Result = Window_NotEnoughTeleportationScrolls::Result;
  Refuse(LocString("Master", "not enough teleportation scrolls"));
  co_await Wait::Seconds(RefusalSeconds, destination);
  const auto offer = co_await WindowManager::OpenWindowAsync(WindowOf<Window_NotEnoughTeleportationScrolls>);
  const Result result = co_await offer->WaitForResult();
  // Every result but the shop ends here: true for a watched ad, false for anything else.
  if (result != Result::DonatePanelOpened) co_return result == Result::AdWatched;

  const auto shop = co_await Window_Donate::OpenAt(DonatePageId::Alchemy);
  co_await shop->WaitForClosed();
  co_await Window_Map::OpenAt(destination);
  // False even if he has just bought scrolls; he starts the journey anew from the map.
  co_return false;
}

// Meant to run once the destination's scenes are loaded, as the fountain can't be found earlier.
// If it is missing even then, the hero arrives at the position passed in, that of the point.
Vec3 AtSpawnPoint(Guid guid, Vec3 otherwise) {
  auto fountain = ReviveFountain::WithGuid(guid);
  return fountain ? fountain->RandomSpawnPoint() : otherwise;
}
}  // namespace

START_UP(ResetStatics, [] { fountainPoints.clear(); });

const std::vector<Ref<ReviveFountainPoint>>& ReviveFountainPoint::Instances() { return fountainPoints; }

void ReviveFountainPoint::OnCreated() {
  fountainPoints.push_back(this);
  MapPins::Add(this);
}

void ReviveFountainPoint::OnDestroyed() {
  std::erase(fountainPoints, Ref<ReviveFountainPoint>(this));
  MapPins::Remove(this);
}

Ref<ReviveFountainPoint> ReviveFountainPoint::Find(::Guid guid) {
  auto found = std::ranges::find_if(fountainPoints, [&](auto point) { return point && point->Guid() == guid; });
  return found == fountainPoints.end() ? nullptr : *found;
}

// The scroll is recognised by its type; the first such item counts, and null means that there is
// none.
Ptr<TeleportationScroll> ReviveFountainPoint::ScrollItemData() {
  for (auto& item : Facade::Items)
    if (auto scroll = item.As<TeleportationScroll>()) return scroll;
  return nullptr;
}

int ReviveFountainPoint::ScrollsCount() {
  auto scroll = ScrollItemData();
  return scroll ? InventoryExtensions::GetItemsCount(Hero().Inventory, *scroll) : 0;
}

LocString ReviveFountainPoint::ActionLabel_Active() { return LocString("Master", "Teleport"); }

LocString ReviveFountainPoint::ActionLabel_Found() {
  // The numbers are the price and the stock: a hero with three scrolls gets 1 and 3.
  return LocString("Master", "teleport-by-scroll", 1, ScrollsCount());
}

Task<> ReviveFountainPoint::TeleportAction(::Guid guid) {
  const auto point = Find(guid);
  if (!point) throw std::invalid_argument("no fast-travel point has the GUID " + guid.ToString());
  co_await DebugTeleportPoint::CloseMap();
  if (Arena::HoldsHero()) {
    Refuse({"Master", "Can not teleport from Arena"});
    co_return;
  }
  // Asked before a scroll is spent, so a journey that ends here costs nothing.
  if (!co_await ContentPackGates::TeleportToFountainAsync(guid, point->Tf().Position())) co_return;

  if (point->IsActive()) {
    co_await DebugTeleportPoint::KneelDown(0)->WaitForExit();
    co_await TeleportTo(guid);
  } else {
    // The offer appears only at a count of zero. A watched ad lets him go on; otherwise the
    // journey ends here.
    if (ScrollsCount() == 0 && !co_await OfferWaysToAScroll(point)) co_return;
    // False means that the reading didn't start or was interrupted before the scroll burned: he
    // has neither paid nor moved, and StandUp is skipped.
    if (!co_await TravelByScroll(guid)) co_return;
  }
  co_await DebugTeleportPoint::StandUp();
}

// The GUID must belong to an existing point, which TeleportAction checks before it comes here.
Task<> ReviveFountainPoint::TeleportTo(::Guid guid) {
  const Ref<ReviveFountainPoint> point = Find(guid);
  const Vec3 position = point->Tf().Position();
  Play("AudioEffect-start");
  // The packs are asked for here too, which covers callers that don't come through TeleportAction.
  // The callback picks the spawn point late, since the fountain may not exist when the journey
  // starts.
  co_await DebugTeleportPoint::Teleport(position, ContentPackGates::TeleportToFountainAsync(guid, position),
                                        {point.Get(), [guid](Vec3 at) { return AtSpawnPoint(guid, at); }});
  Play("AudioEffect-end");
}
