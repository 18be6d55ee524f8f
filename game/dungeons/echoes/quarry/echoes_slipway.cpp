/*
 * Lets blocks down onto a landing in turn and sends them sliding along a path, crushing whoever
 * they meet. SendBlocks drives the loop: it awaits LetDown but starts Slide without awaiting it,
 * so the next block can come down while the last one still slides. A stone on the landing ends the
 * loop through Jam, which keeps the pose in _jam and in the run flags. Initialize has to run
 * before OnEnabled, which reads _jam to choose between showing the jam and starting the loop.
 */
#include "game/dungeons/echoes/quarry/echoes_slipway.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/sound/sound_source.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/feedback/effects.hpp"
#include "game/dungeons/echoes/echoes_run_flags.hpp"
#include "game/dungeons/echoes/traps/echoes_roller_block.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_slipway_rules.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_trap_rules.hpp"

REGISTER_TYPE(EchoesSlipway);

// The sound of a block, for as long as it slides.
class EchoesSlipway::Rumble {
 public:
  Rumble(Vec3 place, Ptr<AudioEffect> sfx) : _playing(SoundManager::PlaySfx(place, sfx, true)) {
    if (!_playing) return;
    _volume = _playing->Source().Volume;
    _pitch = _playing->Source().Pitch;
  }
  Rumble(const Rumble&) = delete;
  ~Rumble() {
    if (_playing && !_playing->IsDisposed) _playing->Dispose();
  }

  // Scales the values the source had at first, not its present ones, so calls don't add up: from
  // 0.8, a creep volume of 0.35 gives 0.28 however often it is set.
  void Sound(Vec3 place, float volume, float pitch) const {
    if (!_playing || _playing->IsDisposed) return;
    _playing->Tf().SetPosition(place);
    _playing->Source().Volume = _volume * volume;
    _playing->Source().Pitch = _pitch * pitch;
  }

 private:
  SoundManager::Playing _playing;
  float _volume = 1, _pitch = 1;
};

namespace {
// Keeps the turn about the vertical axis and drops the tilt, so a block hangs level even if the
// landing slopes.
Quat Upright(Quat rotation) { return Quat::Euler(0, rotation.ToEuler().Y, 0); }

void SetSolid(const Transform& block, bool solid) {
  if (const auto collider = block.Find<Collider>()) collider->SetEnabled(solid);
}

void HideMoving(Ref<Transform> part) {
  if (!part) return;
  // A tween left running would go on moving the part after it is hidden.
  Tweens::KillAll(&*part);
  part->Object().SetActive(false);
}
}  // namespace

void EchoesSlipway::Initialize(const PlacedDungeonBlock& placed) {
  _key = EchoesRunFlags::Key(placed, _guid, "slipway");
  _pauses = DungeonRolls::Stream(placed.BlockGuid, placed.IdOf(_guid).ToString(), "slipway");
  _stones.FindIn(*Object().InScene());
  // A jam from earlier in the run comes back here, so the slipway stays shut.
  _jam = EchoesRunFlags::Get(_key);
}

void EchoesSlipway::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Traps.push_back({.Guid = _guid.ToString(),
                         .Kind = TrapKind::Slipway,
                         .KeepChain = place.KeepChain,
                         .Repeatable = true,
                         .HitsEnemies = true});
}

void EchoesSlipway::OnEnabled() {
  HideAll();
  if (_jam) {
    // The first block stands in for whichever one jammed, as the run flags keep the pose but not
    // the block.
    ShowJammed(*_blocks.front());
    return;
  }
  _loop = CancelSource::Linked(this);
  SendBlocks(_loop).Detach();
}

void EchoesSlipway::OnDisabled() {
  // Cancel first, so that no coroutine moves a block again once it is hidden.
  _loop.Cancel();
  HideAll();
}

void EchoesSlipway::HideAll() const {
  for (const auto& block : _blocks) {
    if (block) SetSolid(*block, false);
    HideMoving(block);
  }
  HideMoving(_hook);
}

Task<> EchoesSlipway::SendBlocks(CancelToken enabled) {
  constexpr float ShortestPause = 0.1f;
  while (true) {
    // The interval covers a whole round, so the time for lowering, settling and creeping comes off
    // it: 2 + 0.3 seconds with the default fields, plus the warning. If less than ShortestPause is
    // left, the round takes longer than the interval.
    const float others = EchoesTrapRules::SlipwayWarning + _lowerSeconds + _settleSeconds;
    const float pause = EchoesTrapRules::SlipwayInterval(_pauses.NextDouble()) - others;
    co_await Wait::Seconds(std::max(pause, ShortestPause), enabled);

    const Ref<Transform> block = _blocks[_next];
    _next = (_next + 1) % _blocks.size();
    if (!co_await LetDown(*block, enabled)) co_return;
    co_await Wait::Seconds(_settleSeconds, enabled);
    Slide(*block, enabled).Detach();
    co_await Wait::Seconds(EchoesTrapRules::SlipwayWarning, enabled);  // while the block creeps
  }
}

Task<bool> EchoesSlipway::LetDown(Transform& block, CancelToken enabled) {
  constexpr float TurnsBelow = 0.5f;  // metres above the landing at which the block begins to tilt to match it
  const Vec3 landing = _landing->Position();
  const Quat hanging = Upright(_landing->Rotation());
  HideMoving(&block);
  block.SetPose(landing + Vec3::Up * _lowerHeight, hanging);
  block.Object().SetActive(true);
  SoundManager::PlaySfx(landing, _lowerSfx);

  float elapsed = 0, height = _lowerHeight;
  while (height > 0) {
    HangOnHook(block);
    co_await Wait::NextFrame(enabled);
    elapsed += float(Time::Delta());
    // Falls fast and slows near the ground: with the defaults, after 1 of 2 seconds the ease gives
    // 0.75, which leaves 2.5 of 10 metres.
    height = _lowerHeight * (1 - Eased(Ease::OutQuad, Clamp01(elapsed / _lowerSeconds)));
    // A stone can lie in the landing box while the block is still far above it. The jam comes once
    // the block's bottom is down to the stone's top, and the block is then set at that top, even
    // if this frame's height is a little lower.
    if (const auto stone = _stones.HighestIn(BoxAt({landing, hanging}))) {
      const float top = stone->Bounds().Max.Y;
      if (top >= landing.Y + height) {
        stone->Pin();
        Jam(block, {{landing.X, top, landing.Z}, hanging});
        co_return false;
      }
    }
    // No tilt down to 0.5 metres, half of it at 0.25, and the landing's full rotation at 0.
    block.SetPose(landing + Vec3::Up * height, Slerp(hanging, _landing->Rotation(), Clamp01(1 - height / TurnsBelow)));
  }
  TouchDown(block);
  co_return true;
}

void EchoesSlipway::TouchDown(Transform& block) const {
  SetSolid(block, true);
  Crush(block, EchoesCrush::FromAbove, nullptr);
  SoundManager::PlaySfx(block.Position(), _startSfx);
  if (_warningDust) _warningDust->Play();
  if (!_hook) return;
  // The loop in LetDown hung the hook before its last SetPose, so the hook has to catch up with
  // the block first.
  HangOnHook(block);
  const Vec3 up = _hook->Position() + Vec3::Up * (_lowerHeight + 2);
  Tweens::Move(*_hook, up, _ropeUpSeconds).Ease(Ease::InQuad).OnDone(this, [this] {
    _hook->Object().SetActive(false);
  });
}

void EchoesSlipway::Jam(Transform& block, const Pose& where) {
  _jam = where;
  EchoesRunFlags::Set(_key, where);
  ShowJammed(block);
  SoundManager::PlaySfx(where.Position, _startSfx);
}

void EchoesSlipway::ShowJammed(Transform& block) const {
  block.SetPose(_jam->Position, _jam->Rotation);
  block.Object().SetActive(true);
  SetSolid(block, true);
  HangOnHook(block);
}

void EchoesSlipway::HangOnHook(const Transform& block) const {
  if (!_hook) return;
  Tweens::KillAll(&*_hook);
  _hook->Object().SetActive(true);
  _hook->SetPose(block.Position() + block.Up() * _blockSize.Y, Upright(block.Rotation()));
}

Task<> EchoesSlipway::Slide(Transform& sliding, CancelToken enabled) {
  constexpr float LevelsOutFaster = 4;
  const Ref<Transform> block = &sliding;
  // Hides the block on each way out: at the end of the path, after breaking on a stone, and when
  // cancelled.
  const Finally away{[block] { HideMoving(block); }};
  SoundManager::PlaySfx(block->Position(), _rumbleSfx);
  const Rumble rumble(block->Position(), _slideSfx);
  rumble.Sound(block->Position(), _creepVolume, _creepPitch);
  co_await Tweens::Move(*block, block->Position() + _landing->Forward() * _creepDistance,
                        EchoesTrapRules::SlipwayWarning)
      .Ease(Ease::InQuad)
      .Done(enabled);

  // From here on the collider is off, and the block acts through Crush and the stone test below.
  SetSolid(*block, false);
  std::vector<Vec3> way = Path();
  const Quat tilted = block->Rotation(), level = Upright(_path[1]->Rotation());
  // The creep has moved the block on from the landing, so the way starts where it is now, without
  // a jump.
  way.front() = block->Position();
  EchoesCrush::LastHits struck;
  for (float elapsed = 0; elapsed < _slideSeconds;) {
    co_await Wait::NextFrame(enabled);
    elapsed += float(Time::Delta());
    const float share = Clamp01(elapsed / _slideSeconds);
    const Vec3 before = block->Position();
    // Speeds up as it goes: at half time the ease gives 0.25. The tilt is gone after a quarter of
    // the time, 0.6 of 2.4 seconds by default.
    block->SetPose(EchoesSlipwayRules::Along(way, Eased(Ease::InQuad, share)),
                   Slerp(tilted, level, Clamp01(share * LevelsOutFaster)));
    rumble.Sound(block->Position(), 1, Lerp(_slidePitch.X, _slidePitch.Y, share));
    Crush(*block, EchoesCrush::KnockDown, &struck);
    // The move since the last frame gives the direction, so a stone behind the block doesn't stop
    // it.
    const auto stone = _stones.InTheWayOf(BoxAt({block->Position(), block->Rotation()}), block->Position() - before);
    if (!stone) continue;
    BreakOn(*stone, *block);
    co_return;
  }
}

void EchoesSlipway::BreakOn(EchoesRollerBlock& stone, const Transform& block) const {
  constexpr double DebrisSeconds = 4;
  SoundManager::PlaySfx(block.Position(), _shatterSfx);
  Effects::Play(_debris, {block.Position(), block.Rotation()}, DebrisSeconds);
  EchoesSlipwayStones::ShoveAside(stone, Path(), _blockSize.X, _shoveSeconds);
}

std::vector<Vec3> EchoesSlipway::Path() const {
  std::vector<Vec3> points;
  for (const auto& point : _path) points.push_back(point->Position());
  return points;
}

TurnedBox EchoesSlipway::BoxAt(const Pose& block) const {
  const Vec3 half = _blockSize / 2;
  // The pose is that of the block's bottom, so the centre lies half a height up along its own
  // axis: 0.65 metres for a height of 1.3.
  return {block * (Vec3::Up * half.Y),
          {block.Rotation * Vec3::Right * half.X, block.Rotation * Vec3::Up * half.Y,
           block.Rotation * Vec3::Forward * half.Z}};
}

// Hits a box larger than the block: by default 0.1 metres beyond each side and 0.5 above its top.
// The box is raised along the world's up, not the block's.
void EchoesSlipway::Crush(const Transform& block, const AnimationTags& tags, EchoesCrush::LastHits* spared) const {
  EchoesCrush::HitAll({block.Position() + Vec3::Up * (_hitSize.Y / 2), _hitSize / 2, block.Rotation()}, _weight, tags,
                      spared);
}

void EchoesSlipway::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("path", _path);
  f("blocks", _blocks);
  f("blockSize", _blockSize);
  f("hitSize", _hitSize);
  f("landing", _landing, Fill::Required);
  f("hook", _hook);
  f("lowerHeight", _lowerHeight);
  f("lowerSeconds", _lowerSeconds);
  f("ropeUpSeconds", _ropeUpSeconds);
  f("settleSeconds", _settleSeconds);
  f("creepDistance", _creepDistance);
  f("slideSeconds", _slideSeconds);
  f("shoveSeconds", _shoveSeconds);
  f("warningDust", _warningDust);
  f("rumbleSfx", _rumbleSfx);
  f("startSfx", _startSfx);
  f("lowerSfx", _lowerSfx);
  f("slideSfx", _slideSfx);
  f("shatterSfx", _shatterSfx);
  f("slidePitch", _slidePitch);
  f("creepVolume", _creepVolume);
  f("creepPitch", _creepPitch);
  f("debris", _debris);
  _weight.Describe(f);
}

// Slide reads _path[1], and SendBlocks takes _next modulo the number of blocks, so both need these
// minimums.
void EchoesSlipway::Validate(Checker& check) const {
  check.Expect(_path.size() >= 2, "has no way to slide along");
  check.Expect(!_blocks.empty(), "has no blocks");
}
