/*
 * Runs a statue's round from its perch to the hero and back. Wake starts Haunt, which loops
 * through StepDown, Hunt with its Strike, and StepHome; Settle cancels that loop, waits for it to
 * end and brings the body home itself. The agent moves the body on the ground and tweens move it
 * between perch and ground, so the agent is enabled just while the statue is down. OnFrame pushes
 * walking sentinels apart, and struckHeroes is shared by them.
 */
#include "game/dungeons/echoes/sentinels/echoes_sentinel.hpp"

#include "engine/navigation/nav_agent.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/echoes/sentinels/hero_watches.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_sentinel_hall.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EchoesSentinel);

namespace {
constexpr double SentinelCheckSeconds = 0.1;

// Sentinels don't hurt a hero whom one of them has just knocked down: three who reach him together could kill him with
// one blow each.
constexpr double SecondsOnTheGround = 2.6;
EchoesCrush::LastHits struckHeroes(SecondsOnTheGround);
}  // namespace

void EchoesSentinel::Wake() {
  if (IsAwake()) return;
  if (const Transform* hall = Tf().Parent()) _fellows = hall->Object().FindAllBelow<EchoesSentinel>();
  _awake = CancelSource::Linked(this);
  _haunting = Haunt(_awake);
}

Task<> EchoesSentinel::Settle() {
  constexpr float OnPerch = 0.05f;
  if (!IsAwake()) co_return;
  // _awake is emptied before the wait, so IsAwake is false at once and a second call returns.
  // Haunt must have ended before StepHome, or both would move the body.
  std::exchange(_awake, {}).Cancel();
  co_await std::exchange(_haunting, {}).Quiet();
  Tweens::KillAll(_body.Get());
  if (Distance(_body->Position(), _perch->Position()) > OnPerch) co_await StepHome(this);
}

Task<> EchoesSentinel::Haunt(CancelToken awake) {
  while (true) {
    co_await Wait::Until(awake, [this] { return IsHeroNear() && !IsWatched(); });
    co_await StepDown(awake);
    const bool hasStruck = co_await Hunt(awake);
    co_await StepHome(awake);
    // It rests after a blow; if the hero just got away, it can come down again at once.
    if (hasStruck) co_await Wait::Seconds(EchoesSentinelHall::RestSeconds, awake);
  }
}

bool EchoesSentinel::IsHeroNear() const {
  constexpr float LeaveRange = 30, LeaveHeight = 4;
  const auto hero = Facade::Player;
  if (!hero || !hero->Health()->IsAlive()) return false;
  // Measured from home, not from the body, so the range is a leash: a hunt ends when the hero is
  // 30 metres from there, or 4 above or below.
  const Vec3 way = hero->Tf().Position() - _home->Position();
  return Length(Flat(way)) < LeaveRange && std::abs(way.Y) < LeaveHeight;
}

bool EchoesSentinel::IsWatched() const { return HeroWatches(_body->Position(), _gazeRange); }

bool EchoesSentinel::ReachesHero() const {
  const auto hero = Facade::Player;
  return hero && hero->Health()->IsAlive() && EchoesSentinelHall::Reaches(_body->Position(), hero->Tf().Position());
}

Task<> EchoesSentinel::StepDown(CancelToken awake) {
  SoundManager::PlaySfx(_body->Position(), _grindSfx);
  co_await Tweens::Move(*_body, _home->Position(), _stepSeconds).Ease(Ease::InQuad).Done(awake);
  _agent->SetEnabled(true);
  _agent->Speed = _speed;
  _agent->Warp(_home->Position());
  _agent->IsStopped = false;
  ShowDust(true);
}

Task<bool> EchoesSentinel::Hunt(CancelToken awake) {
  // Thaws the statue on each way out, also when cancelled while frozen, so the walk home isn't
  // held up.
  Finally goesOn{[this] { SetFrozen(false); }};
  while (true) {
    co_await Wait::Seconds(SentinelCheckSeconds, awake);
    if (!IsHeroNear()) co_return false;
    SetFrozen(IsWatched());
    if (_isFrozen) continue;
    _agent->SetDestination(Facade::Player->Tf().Position());
    if (!ReachesHero()) continue;
    co_await Strike(awake);
    co_return true;
  }
}

// Keeps the sentinels apart: they all walk to the same place, and agents don't avoid one another.
void EchoesSentinel::OnFrame() {
  constexpr float Apart = 1.1f;
  if (!_agent->Enabled() || _agent->IsStopped) return;
  for (const auto& fellow : _fellows) {
    if (!fellow || fellow == this || !fellow->_agent->Enabled()) continue;
    const Vec3 away = Flat(_body->Position() - fellow->_body->Position());
    // At 0.55 metres, half of Apart, this is 0.5 and the push is 2 * 2.2 * 0.5 = 2.2 metres a
    // second at the default speed; from 1.1 metres on there is none.
    const float tooNear = 1 - Length(away) / Apart;
    if (tooNear > 0) _agent->Move(Normalized(away) * (2 * _speed * tooNear * float(Time::Delta())));
  }
}

void EchoesSentinel::SetFrozen(bool frozen) {
  if (std::exchange(_isFrozen, frozen) == frozen || !_agent) return;
  _agent->IsStopped = frozen;
  if (frozen) _agent->Velocity = {};
  ShowDust(!frozen);
}

void EchoesSentinel::ShowDust(bool shown) const {
  if (!_dust) return;
  if (shown)
    _dust->Play();
  else
    _dust->Stop();
}

Task<> EchoesSentinel::Strike(CancelToken awake) {
  constexpr float LeanDegrees = 18, MinSqrDistance = 0.01f;
  constexpr double LeanSeconds = 0.18, RiseSeconds = 0.25;
  _agent->IsStopped = true;
  _agent->Velocity = {};
  const Vec3 toHero = Flat(Facade::Player->Tf().Position() - _body->Position());
  // Closer than 0.1 metres the direction says too little, so the body keeps its rotation.
  if (LengthSquared(toHero) > MinSqrDistance) _body->SetRotation(Quat::Look(toHero));
  SoundManager::PlaySfx(_body->Position(), _strikeSfx);

  const Quat upright = _body->LocalRotation(), leaning = upright * Quat::AngleAxis(LeanDegrees, Vec3::Right);
  co_await Tweens::TurnLocal(*_body, leaning, LeanSeconds).Done(awake);
  // Tested again after the lean, during which the hero can step away. TryHit comes second, so a
  // blow that falls short doesn't touch the record the sentinels share.
  if (ReachesHero() && struckHeroes.TryHit(*Facade::Player->Health())) {
    EchoesCrush::Hit(Facade::Player->Health(), {.PlayerShare = EchoesSentinelHall::StrikeShare},
                     EchoesCrush::KnockDown);
    Struck.RaiseLogged(*this);
  }
  co_await Tweens::TurnLocal(*_body, upright, RiseSeconds).Ease(Ease::InOutQuad).Done(awake);
}

Task<> EchoesSentinel::StepHome(CancelToken token) {
  constexpr float AtHome = 0.35f;
  constexpr double LongestWay = 12;  // in seconds
  if (_agent->IsOnMesh()) {
    // Strike leaves the agent stopped.
    _agent->IsStopped = false;
    _agent->SetDestination(_home->Position());
    // If it can't get home in 12 seconds, it gives up walking and the tween takes it to the perch
    // from where it is.
    const double latest = Time::Now() + LongestWay;
    while (Length(Flat(_body->Position() - _home->Position())) > AtHome && Time::Now() < latest)
      co_await Wait::Seconds(SentinelCheckSeconds, token);
  }
  _agent->SetEnabled(false);
  ShowDust(false);
  // Not awaited: the body turns while the move below goes on, and both take _stepSeconds.
  Tweens::Turn(*_body, _perch->Rotation(), _stepSeconds);
  co_await Tweens::Move(*_body, _perch->Position(), _stepSeconds).Done(token);
}

void EchoesSentinel::Describe(Fields& f) {
  f("body", _body, Fill::Required);
  f("agent", _agent, Fill::Required);
  f("perch", _perch, Fill::Required);
  f("home", _home, Fill::Required);
  f("speed", _speed);
  f("gazeRange", _gazeRange);
  f("stepSeconds", _stepSeconds);
  f("dust", _dust);
  f("grindSfx", _grindSfx);
  f("strikeSfx", _strikeSfx);
}
