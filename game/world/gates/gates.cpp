/*
 * Runs an attempt to open gates from the hero's use of them to the moving timeline, and keeps
 * whether they are open. An attempt goes through Try(), which asks Objection() and then the locks,
 * and OpenByHand(), which places the hero and ends in Open(). Locks that change can also lead to
 * Open() directly, without a hero. Whatever takes hold of the hero must be given back through
 * Release(), however the attempt ends.
 */
#include "game/world/gates/gates.hpp"

#include "engine/animation/timeline_director.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/sprite.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/platform/achievements_provider.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/achievements/achievement_id_data.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/world/saved_state.hpp"

REGISTER_TYPE(Gates);

namespace {
constexpr Name Hold = "gates";  // the key under which gates take over the hero's legs and hands
constexpr double RefusalPause = 2, StepUpSeconds = 0.45;

void FreeLegs(PlayerMover& mover) {
  // A normal opening calls this twice, before the push and again in Release(), so it has to bear a
  // key that's already gone.
  mover.MoverDisabler.TryDeactivate(Hold);
  mover.RotationDeactivator.TryDeactivate(Hold);
}
}  // namespace

bool Gates::ClosedEachRun() {
  // Looked up once and remembered, so a component added after the first call changes nothing.
  if (!_closedEachRun) _closedEachRun = bool(Find<IGatesClosedEachRun>());
  return *_closedEachRun;
}

ObjectState<>& Gates::State() {
  if (!ClosedEachRun()) return SavedStateOf(_guid, _persistent);
  // This state lives in the object itself and goes with it, which is what closes the gates again
  // on the next load.
  if (!_runState) _runState = Make<ObjectState<>>("_runState");
  return *_runState;
}

void Gates::OnCreated() {
  // Kept because ShowOpened() plays another timeline on the same director, and Close() needs this
  // one back.
  if (_director) _opening = _director->Asset;
  _validators.Changed.Add(this, &Gates::UpdateValidation);
  ShowLocks();  // without opening anything yet
}

void Gates::OnFirstFrame() {
  _started = true;
  if (IsOpened()) ShowOpened();
}

void Gates::ShowOpened() {
  _canInteract = false;
  if (_director) _director->Play(_openedState, WrapMode::Hold);
}

void Gates::StartSolved() {
  if (_openedFromStart || ClosedEachRun()) return;
  _openedFromStart = true;
  // Before the first frame nothing is shown here: OnFirstFrame() finds IsOpened() true and does
  // it.
  if (_started) ShowOpened();
  UpdateValidation();
}

bool Gates::ShowLocks() {
  // Opened gates show no lock effects, even if one of their locks still refuses.
  const bool isLocked = _validators.AnyLocking() && !IsOpened();
  for (auto object : _lockedVfx)
    if (object) object->SetActive(isLocked);
  for (auto particles : _lockedParticles)
    if (particles) {
      if (isLocked)
        particles->Play();
      else
        particles->Stop();
    }
  return isLocked;
}

// In the first frame, the locks add themselves one after the other. So the check whether all are open waits until the
// frame's end.
void Gates::UpdateValidation() {
  if (ShowLocks() || !_autoOpen) return;
  const auto openIfAllAgree = [](this auto, Gates& self) -> Task<> {
    co_await Wait::FrameEnd(&self);
    // Several updates in one frame start several of these tasks. The first sets the state before
    // it waits for anything, so the others return from Open() at once.
    if (!self._validators.AnyLocking()) co_await self.Open();
  };
  openIfAllAgree(*this).Detach();
}

Task<Ptr<Sprite>> Gates::IconProvider() { return AssetRef<Sprite>("door").LoadSafe(); }

void Gates::Interact(IInteraction&, PlayerInteractor& interactor) { Try(&interactor).Detach(); }

bool Gates::OnSameSide(Vec3 a, Vec3 b) const {
  // The gates' plane divides the world in two: points 2 units and 0.5 units in front both give a
  // positive sign, a point 1 unit behind gives a negative one.
  auto sideOf = [&](Vec3 point) { return Sign(Dot(point - Tf().Position(), Tf().Forward())); };
  return sideOf(a) == sideOf(b);
}

std::optional<LocString> Gates::Objection(Vec3 hero) const {
  if (_oneWayOpen && !OnSameSide(_oneWayOpen->Position(), hero)) return LocString("Master", "Cant open from this side");
  // Only checks that the hero has the key, and leaves it in the inventory.
  if (_lockItem && !InventoryExtensions::HasItem(Facade::Storage->CurrentCharacterStorage().Inventory, *_lockItem))
    return LocString("Master", "Need a Key");
  return std::nullopt;
}

Task<> Gates::Try(Ref<PlayerInteractor> interactor) {
  Interacted.Raise();
  // Blocks a second attempt while this one waits for locks, animations or the pause after a
  // refusal.
  _canInteract = false;
  if (auto objection = Objection(interactor->Tf().Position())) {
    SoundManager::PlaySfx(Tf().Position(), _locked);
    // Only objections are announced here, since a lock that refuses shows its own message.
    Facade::Popup->ShowWarning(*objection);
  } else if (co_await _validators.Pass(interactor)) {
    // If the hero was interrupted he may try again: otherwise the gates would stay shut until their scene is loaded
    // anew.
    Finally offerAgain{[&] { _canInteract = _canInteract || (Alive() && !IsOpened()); }};
    co_await OpenByHand(&interactor->Player());
    co_return;
  }
  co_await Wait::Seconds(RefusalPause, this);
  _canInteract = !IsOpened();  // their last lock may have opened them meanwhile
}

Task<> Gates::OpenByHand(Ref<Player> hero) {
  const bool isDoor = _gatesType == GatesType::Door;
  _holdsHero = true;
  if (!isDoor) hero->Object().SetLayer(Layers::Index("invulnerable-player"));
  // Covers each way out from here on, including a cancelled wait, a dead hero and an animation
  // that didn't start.
  Finally release{[&] { Release(*hero); }};

  // A hero on the side of the push point pushes the door, and from the other side he pulls it.
  // Gates are always pushed.
  const bool pulls = isDoor && !OnSameSide(hero->Tf().Position(), _startPontOutside_Push->Position());
  const Transform& stand = pulls ? *_startPontInside_Pull : *_startPontOutside_Push;
  ::Name animation = _gatesType == GatesType::GatesHeavy ? ::Name("Gate_Open") : ::Name("Gate_Open_Light");
  if (isDoor) animation = pulls ? ::Name("Door_Open_In") : ::Name("Door_Open_Out_1");

  hero->Mover().MoverDisabler.Activate(Hold);
  hero->Mover().RotationDeactivator.Activate(Hold);
  const Task<bool> hands = isDoor ? Task<bool>() : hero->Equipment().FreeHands(Hold);
  co_await Sequence(hero.Get())
      .Append(Tweens::Move(hero->Tf(), stand.Position(), StepUpSeconds))
      .Join(Tweens::Turn(hero->Tf(), stand.Rotation(), StepUpSeconds))
      .In(Phase::FixedStep);
  // Empty for a door, which the hero opens without freeing his hands.
  if (hands) co_await hands;
  // He may have died during the waits above, and then the gates must stay shut.
  if (!hero->Health()->IsAlive()) co_return;
  for (auto* slot : {hero->Equipment().ActiveRightArmSlot(), hero->Equipment().ActiveLeftArmSlot()})
    if (slot) slot->Deactivator.Activate(Hold);
  FreeLegs(hero->Mover());

  auto pushing = hero->Animator()->PlayLocked(animation);
  if (!pushing->EntranceSuccess()) co_return;
  // The animation lets the hero go at this event, which can come well before Open() has finished.
  pushing->SubscribeForEvent("unlock", this, [this, hero] { Release(*hero); });
  co_await Open();
}

// Only the first call has an effect: while the gates still move, the hero may already be rolling, and a second call
// would make him vulnerable.
void Gates::Release(Player& hero) {
  if (!std::exchange(_holdsHero, false)) return;
  FreeLegs(hero.Mover());
  for (auto* slot : hero.Equipment().HeroWeaponSlots()) slot->Deactivator.TryDeactivate(Hold);
  if (_gatesType != GatesType::Door) hero.Object().SetLayer(Layers::Index("player-controller"));
  hero.Mover().AllowMovementBlend();
}

Task<> Gates::Open() {
  if (IsOpened()) co_return;
  SoundManager::PlaySfx(Tf().Position(), _open);
  _canInteract = false;
  if (_director) _director->Play();
  // Set before the wait below, so that leaving the game while the gates swing still counts as
  // opened.
  State().State = true;
  // Without events, Open() returns while the timeline may still be playing.
  if (_events) co_await _events->WaitForEvent("Opened");
  if (_achievement && Facade::AchievementsProvider) Facade::AchievementsProvider->Increment(*_achievement, 1).Detach();
}

Task<> Gates::Close() {
  _canInteract = false;
  if (_director && _opening) {
    SoundManager::PlaySfx(Tf().Position(), _open);
    _director->Stop();
    _director->Asset = _opening;
    auto show = [this](float time) {
      _director->Time = time;
      _director->Evaluate();
    };
    // Plays the opening backwards at double speed: a timeline of 3 seconds runs from 3 to 0 in 1.5
    // seconds.
    const auto duration = float(_opening->Duration());
    show(duration);
    co_await Tweens::Value(this, duration, 0.f, duration / ClosingSpeed, show);
  }
  _canInteract = true;
}

void Gates::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("persistent", _persistent);
  f("gatesType", _gatesType);
  f("director", _director);
  f("openedState", _openedState);
  f("events", _events);
  f("oneWayOpen", _oneWayOpen);
  f("lockItem", _lockItem);
  f("push", _startPontOutside_Push);
  f("pull", _startPontInside_Pull);
  f("locked", _locked);
  f("open", _open);
  f("achievement", _achievement);
  // Comes from the data alone, and SetCanInteract() can't override it: CanInteract() needs both
  // flags.
  f("canInteract", _canInteractInternal);
  f("autoOpen", _autoOpen);
  f("lockedVfx", _lockedVfx);
  f("lockedParticles", _lockedParticles);
}
