#include "game/devtools/remote/remote_hero.hpp"

#include "engine/camera/camera.hpp"
#include "engine/input/on_screen_control.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/members/converters.hpp"
#include "game/devtools/remote/real_now.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr std::string_view StickPath = "<Gamepad>/leftStick", LightAttackPath = "<Gamepad>/buttonEast";
constexpr double WalkBaseSeconds = 10, WalkSecondsPerMetre = 1, StuckSeconds = 3;
constexpr float ProgressMetres = 0.3f;
constexpr float WanderLegMinSeconds = 2, WanderLegMaxSeconds = 4;
constexpr float WanderStuckCheckSeconds = 1.5f, WanderStuckMetres = 0.75f, WanderTurnAwaySpread = 60;
constexpr double PressSeconds = 0.1, AttackGapSeconds = 0.6, GoToSeconds = 90;

bool IsLiving(Ref<Player> hero) { return hero && hero->Health()->IsAlive(); }
Vec3 Turned(Vec3 direction, float degrees) { return Quat::Euler(0, degrees, 0) * direction; }
Vec3 RandomDirection() { return Turned(Vec3::Forward, Random::Float(0, 360)); }
double LegSeconds() { return Random::Float(WanderLegMinSeconds, WanderLegMaxSeconds); }

const char* WhyItEnds(CancelToken run, Ref<Player> hero) {
  return run.Cancelled() ? "stopped" : !IsLiving(hero) ? "the hero died" : nullptr;
}
}  // namespace

RemoteHero::RemoteHero(Component& bridge) : Entity(&bridge) {
  _controls = &bridge.Object().InScene()->Create("RemoteHero", &bridge.Tf(), false);
  auto addControl = [&](std::string_view path) {
    auto& control = _controls->Add<OnScreenControl>();
    control.Path = path;
    return &control;
  };
  _stick = addControl(StickPath), _lightAttack = addControl(LightAttackPath), _anyButton = addControl(LightAttackPath);
}

Player& RemoteHero::RequireHero() {
  if (!IsLiving(Facade::Player)) throw std::logic_error("there is no living hero");
  return *Facade::Player;
}

CancelToken RemoteHero::Begin() {
  Stop();
  _cancellation = CancelSource::New();
  _controls->SetActive(true);
  return _cancellation.Token();
}

void RemoteHero::End(CancelToken run) {
  if (run == _cancellation.Token()) Stop();
}

void RemoteHero::Stop() {
  std::exchange(_cancellation, {}).Cancel();
  if (_controls) _controls->SetActive(false);
}

// The stick is pushed all the way to where the screen shows that direction.
void RemoteHero::Steer(Vec3 worldDirection) {
  const auto camera = Camera::Main();
  if (!camera) return;
  const Vec3 up = Normalized(Flat(camera->Tf().Up())), right = Normalized(Flat(camera->Tf().Right()));
  const float determinant = up.Z * right.X - up.X * right.Z;
  if (std::abs(determinant) < 1e-4f) return;
  const Vec3 way = worldDirection;
  _stick->Send(Normalized(Vec2{way.X * up.Z - way.Z * up.X, way.Z * right.X - way.X * right.Z} / determinant));
}

Task<std::string> RemoteHero::WalkAsync(Vec3 direction, float metres) {
  const Ref<Player> hero = &RequireHero();
  const double limit = WalkBaseSeconds + metres * WalkSecondsPerMetre, startedAt = RealNow();
  RemoteCommands::ExtendDeadline(limit);
  const CancelToken run = Begin();
  Finally end{[&] { End(run); }};

  const Vec3 start = hero->Tf().Position();
  float best = 0;
  double bestAt = startedAt;
  auto outcome = [&]() -> const char* {
    if (auto why = WhyItEnds(run, hero)) return why;
    const float distance = Length(Flat(hero->Tf().Position() - start));
    if (distance >= metres) return "reached";
    if (distance > best + ProgressMetres) best = distance, bestAt = RealNow();
    return RealNow() - bestAt > StuckSeconds ? "stuck" : RealNow() - startedAt > limit ? "out of time" : nullptr;
  };
  const char* reason;
  while (!(reason = outcome())) {
    Steer(direction);
    co_await Wait::FrameEnd(this);
  }
  const Vec3 finish = hero ? hero->Tf().Position() : start, moved = Flat(finish - start);
  co_return fmt::format("walked {:.1f} of {:g} m ({}), {:.1f} m along the direction, end {}", Length(moved),
                        std::round(metres * 10) / 10, reason, Dot(moved, direction), ConvertToString(finish));
}

Task<std::string> RemoteHero::WanderAsync(float seconds) {
  const Ref<Player> hero = &RequireHero();
  RemoteCommands::ExtendDeadline(seconds);
  const CancelToken run = Begin();
  Finally end{[&] { End(run); }};

  const double startedAt = RealNow();
  Vec3 direction = RandomDirection(), last = hero->Tf().Position(), checkpoint = last;
  double legEndsAt = startedAt + LegSeconds(), checkpointAt = startedAt;
  float path = 0;
  int turns = 0, stuckTurns = 0, hits = 0;
  const auto counting = hero->Health()->DamageTaken.Subscribe(this, [&hits](const DamageTakenEventArgs&) { ++hits; });

  const char* reason = nullptr;
  while (RealNow() - startedAt < seconds && !(reason = WhyItEnds(run, hero))) {
    const Vec3 position = hero->Tf().Position();
    path += Length(Flat(position - std::exchange(last, position)));
    if (RealNow() - checkpointAt >= WanderStuckCheckSeconds) {
      if (Length(Flat(position - checkpoint)) < WanderStuckMetres) {
        direction = Turned(direction, 180 + Random::Float(-WanderTurnAwaySpread, WanderTurnAwaySpread));
        legEndsAt = RealNow() + LegSeconds(), ++stuckTurns;
      }
      checkpoint = position, checkpointAt = RealNow();
    }
    if (RealNow() >= legEndsAt) direction = RandomDirection(), legEndsAt = RealNow() + LegSeconds(), ++turns;
    Steer(direction);
    co_await Wait::FrameEnd(this);
  }
  co_return fmt::format("wandered {:.0f} s ({}), ran {:.0f} m, {} turns, {} turns when stuck, {} hits taken, end {}",
                        RealNow() - startedAt, reason ? reason : "time is up", path, turns, stuckTurns, hits,
                        ConvertToString(hero ? hero->Tf().Position() : last));
}

Task<> RemoteHero::Tap(Ref<OnScreenControl> button) {
  button->Send(1.f);
  co_await Wait::Seconds(PressSeconds, this, Clock::Real);
  button->Send(0.f);
  co_await Wait::Seconds(AttackGapSeconds, this, Clock::Real);
}

Task<std::string> RemoteHero::AttackAsync(int count) {
  RequireHero();
  const CancelToken run = Begin();
  Finally end{[&] { End(run); }};
  int pressed = 0;
  for (; pressed < count && !run.Cancelled(); ++pressed) co_await Tap(_lightAttack);
  co_return fmt::format("pressed light attack {}x", pressed);
}

Task<std::string> RemoteHero::PressAsync(std::string control) {
  Stop();
  _anyButton->Path = "<Gamepad>/" + control;
  const CancelToken run = Begin();
  Finally end{[&] { End(run), _anyButton->Path = LightAttackPath; }};
  co_await Tap(_anyButton);
  co_return "pressed " + control;
}

Task<std::string> RemoteHero::GoToAsync(Ref<Transform> target, float near, bool attacks) {
  const Ref<Player> hero = &RequireHero();
  const CancelToken run = Begin();
  const Ref<NavAgent> guide = &_controls->InScene()->Create("guide", &_controls->Tf()).Add<NavAgent>();
  Finally end{[&] { End(run), guide->Object().Destroy(); }};
  guide->Speed = 0;

  const std::string name = target->Object().Name;
  const auto prey = target->Find<Health>();
  const double deadline = RealNow() + GoToSeconds;
  const char* reason;
  while (!(reason = WhyItEnds(run, hero))) {
    if (!target || (attacks && !prey->IsAlive())) co_return name + (attacks ? " is dead" : " is gone");
    const Vec3 here = hero->Tf().Position(), way = Flat(target->Position() - here);
    if (RealNow() > deadline)
      throw std::runtime_error(fmt::format("{} at {} was out of reach for {} s: the hero stands at {}", name,
                                           ConvertToString(target->Position()), GoToSeconds, ConvertToString(here)));
    if (Length(way) > near) {
      guide->Warp(here), guide->SetDestination(target->Position());
      Steer(guide->HasPath() ? Flat(guide->SteeringTarget() - here) : way);  // far ground is streamed in as he comes
      co_await Wait::FrameEnd(this);
    } else if (attacks) {
      Steer(way);
      co_await Tap(_lightAttack);
    } else {
      co_return "reached " + name;
    }
  }
  co_return fmt::format("{} on the way to {}", reason, name);
}
