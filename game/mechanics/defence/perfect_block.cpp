/*
 * Turns a raise of the guard into a short window in which blows and shots are stopped and blocking
 * costs no stamina. Begin() connects the object to the hero's blocker, OnBlockRaised() sets the
 * end of the window, and the handlers ask IsWindowOpen() before they act. Stopped blows and shots
 * go through Flash(), so that several in one frame count as one success.
 */
#include "game/mechanics/defence/perfect_block.hpp"

#include "engine/core/start_up.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/defence/incoming_shot.hpp"
#include "game/player/player.hpp"

namespace {
constexpr float ChestHeight = 1.2f;

std::optional<uint64_t> lastShownFrame;
START_UP(ResetStatics, [] { lastShownFrame.reset(); });
}  // namespace

void PerfectBlock::Begin(double window, double lockout) {
  _window = window;
  _lockout = lockout;
  _blocker = _power.Player().Find<PlayerBlocker>();
  // Without a blocker nothing is connected, and IsWindowOpen() stays false.
  if (!_blocker) return;
  _blocker->BlockRaised.Set(this, &PerfectBlock::OnBlockRaised);
  _blocker->ProjectileStops.Set(this, &PerfectBlock::Stop);
  _blocker->PairlessProjectileStops.Set(this, &PerfectBlock::StopPairless);
  _blocker->LowStaminaBlockRescues.Set(
      this, [this](const LowStaminaBlock& block) { return !block.IsProjectile && IsWindowOpen(); });
  // Brings the normal price back if the power ends during a window.
  _power.Undo([this] { Free(false); });
}

bool PerfectBlock::IsWindowOpen() const {
  return Time::Now() <= _windowEndsAt && Armed() && _blocker && _blocker->IsBlocking();
}

void PerfectBlock::OnBlockRaised() {
  const double raised = _blocker->BlockRaisedTime();
  // A raise counts for the lockout even if it opens no window, so quick tapping keeps the window
  // shut: with a lockout of 0.5, raises at 10.0, 10.4 and 10.8 open it only at 10.0.
  const double previous = std::exchange(_previousRaise, raised);
  if (raised - previous < _lockout || !Armed()) return;
  _windowEndsAt = raised + _window;
  // A task that is already waiting reads the later end by itself, so no second one is started.
  if (!_isFree) BlockForFree().Detach();
}

Task<> PerfectBlock::BlockForFree() {
  Free(true);
  const Finally charge{[&] { Free(false); }};
  co_await Wait::Until(this, [this] { return Time::Now() > _windowEndsAt || !Armed(); });
}

void PerfectBlock::Free(bool isFree) {
  // The end of the window and the power's undo may both ask for the normal price; the second
  // request changes nothing.
  if (std::exchange(_isFree, isFree) == isFree) return;
  MechanicScaler& price = _power.Player().Stats().StaminaPriceScaler(StaminaAction::Block);
  if (isFree)
    price.Set(&_power.Mechanic(), 0);
  else
    price.Remove(&_power.Mechanic());
}

bool PerfectBlock::TryHold(DamageValidationEventArgs& hit) {
  if (!IsWindowOpen()) return false;
  hit.ModifiedDamage = 0;
  Flash();
  return true;
}

void PerfectBlock::Flash() {
  if (std::exchange(_flashFrame, Time::Frame()) != Time::Frame()) Perfect.RaiseGuarded();
}

bool PerfectBlock::Stop(const DamageValidationEventArgs& hit, Projectile& shot, ProjectileStop&) {
  const Tags& tags = hit.CustomData;
  if (!IsWindowOpen() || tags.Has<UnblockableTag>() || tags.Has<FatalAttackTag>() ||
      IncomingShot::IsUnblockable(shot) || !IncomingShot::IsInFront(*_blocker, shot, tags.Get<DungeonTrapBlockable>()))
    return false;
  Flash();
  return true;
}

bool PerfectBlock::StopPairless(Projectile& shot, const HitInfo&) {
  if (!IsWindowOpen() || IncomingShot::IsUnblockable(shot) || !IncomingShot::IsInFront(*_blocker, shot)) return false;
  Flash();
  return true;
}

void PerfectBlock::Show(const Player& player, const Look& look) {
  // The frame is shared by all powers, so two perfect blocks at once give one sound and one word.
  if (std::exchange(lastShownFrame, Time::Frame()) == Time::Frame()) return;
  const Vec3 chest = player.Tf().Position() + Vec3::Up * ChestHeight;
  if (look.Sfx.IsSet()) SoundManager::PlaySfx(look.Sfx, chest).Detach();
  Effects::Play(look.Vfx, {chest, Quat::Look(player.Tf().Forward())}, look.VfxLifetime);
  MechanicWords::TryShowOnHero(player, look.Key, look.Key, look.Color);
}
