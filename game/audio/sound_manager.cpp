/*
 * Sets up the sound of the game and keeps it up to date. OnCreated prepares the channels, the
 * source pools and the two track stacks, then subscribes to changes of pause, focus and lowpass
 * factors. Mixer snapshots form a stack of owners: the mixer moves to the last one pushed, or to
 * DefaultSnapshot when the stack is empty. OnFrame advances the spam timers and the pools for
 * short sounds, and replaces the top snapshot once its owner is dead.
 */
#include "game/audio/sound_manager.hpp"

#include "engine/core/application.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "game/audio/music/track_stack.hpp"
#include "game/audio/pools/looped_pool.hpp"
#include "game/audio/pools/recyclable_object_pool.hpp"
#include "game/core/pause_stack.hpp"

REGISTER_TYPE(SoundManager);

Ref<SoundManager> SoundManager::Instance;
START_UP(ResetStatics, [] { SoundManager::Instance = nullptr; });

namespace {
// The sizes of the pools for short sounds: with ten 2D sounds playing, the eleventh has to take
// over a source.
constexpr size_t TwoDSources = 10, ThreeDSources = 20;
constexpr float TrackBlend = 0.5f, PauseTransition = 0.3f, DeadOwnerTransition = 0.5f;
// Separate keys keep the mute for a paused application apart from the mute for lost focus.
constexpr SourceKey PausedGame = "sound-manager/paused-game", AppPaused = "sound-manager/app-paused",
                    FocusLost = "sound-manager/focus-lost";
constexpr Name LowpassParameters[] = {"NpcLowpass", "FxLowpass", "MusicLowpass"};
}  // namespace

// Both are defined here because a unique_ptr needs the complete type to delete its object, and the
// headers of the pools and stacks are included above.
SoundManager::SoundManager() = default;
SoundManager::~SoundManager() = default;

void SoundManager::Describe(Fields& f) {
  f("master", ChannelMaster.Group, Fill::Required);
  f("music", ChannelMusic.Group, Fill::Required);
  f("bossMusic", ChannelBossMusic.Group, Fill::Required);
  f("ambient", ChannelAmbient.Group, Fill::Required);
  f("ui", ChannelUI.Group, Fill::Required);
  f("fx", ChannelFX.Group, Fill::Required);
  f("npc", ChannelNPC.Group, Fill::Required);
  f("defaultSourceUI", _defaultSourceUI, Fill::Required);
  f("defaultSource3D", _defaultSource3D, Fill::Required);
  f("defaultSnapshot", DefaultSnapshot, Fill::Required);
  // This snapshot and the next two may be left out, since PushSnapshot ignores null.
  f("pauseSnapshot", PauseSnapshot);
  f("npcTalkSnapshot", NpcTalkSnapshot);
  f("exhaustedSnapshot", ExhaustedSnapshot);
  f("distructingLowpassCutoffCurve", _distructingLowpassCutoffCurve);
}

void SoundManager::Validate(Checker& check) const {
  // OnCreated builds all four pools from the CustomAudioSource3D of these two sources.
  for (auto& source : {_defaultSourceUI, _defaultSource3D})
    check.Expect(!source || source->Get<CustomAudioSource3D>(), "has a source without a CustomAudioSource3D");
}

auto SoundManager::Channels() -> std::array<SoundChannel*, 7> {
  return {&ChannelMaster, &ChannelMusic, &ChannelBossMusic, &ChannelAmbient, &ChannelUI, &ChannelFX, &ChannelNPC};
}

void SoundManager::OnCreated() {
  // The mixer is taken to be in the default snapshot already, so nothing moves until a different
  // one is on top.
  _currentSnapshot = DefaultSnapshot;
  // The manager itself is the key under which a channel sets its volume factor to 0 while muted.
  for (SoundChannel* channel : Channels()) channel->Initialize(this);

  const auto twoD = _defaultSourceUI->Get<CustomAudioSource3D>(), threeD = _defaultSource3D->Get<CustomAudioSource3D>();
  _twoDPool = std::make_unique<RecyclableObjectPool>(twoD, Tf(), TwoDSources);
  _threeDPool = std::make_unique<RecyclableObjectPool>(threeD, Tf(), ThreeDSources);
  _loopedPool = std::make_unique<LoopedPool>(*this, twoD);
  _looped3DPool = std::make_unique<LoopedPool>(*this, threeD);
  MusicPlayer = std::make_unique<LoopMusicPlayer>(*this, "Music", ChannelMusic, TrackBlend);
  AmbientPlayer = std::make_unique<LoopMusicPlayer>(*this, "Ambient", ChannelAmbient, TrackBlend);

  PauseStack::PauseChanged.Add(this, &SoundManager::OnPauseChanged);
  DistructingLowpassCutoffNormalizedValueScaler.ValuesChanged.Add(this,
                                                                  [this](ExtraValuesCollection&) { ApplyLowpass(); });
  Application::PauseChanged.Add(this, [this](bool paused) {
    if (paused)
      Mute(AppPaused);
    else
      UnMute(AppPaused);
  });
  Application::FocusChanged.Add(this, [this](bool focused) {
    if (focused)
      UnMute(FocusLost);
    else
      Mute(FocusLost);
  });
  // Set last, so that the music components, which wait for it, find the pools and stacks ready.
  Instance = this;
}

void SoundManager::OnFrame() {
  const auto scaled = float(Time::Delta()), unscaled = float(Time::Delta(Clock::Unscaled));
  AdvanceThresholdTimers(unscaled);
  _twoDPool->Update(scaled, unscaled);
  _threeDPool->Update(scaled, unscaled);
  // Looking at the top is enough: a dead owner further down has no effect on the mixer, and its
  // entry goes at the next ApplyTopSnapshot.
  if (!_snapshotStack.empty() && _snapshotStack.back().Owner.IsDeadObject()) ApplyTopSnapshot(DeadOwnerTransition);
}

void SoundManager::OnPauseChanged(bool paused) {
  if (paused)
    PushSnapshot(PausedGame, PauseSnapshot, PauseTransition);
  else
    RemoveSnapshot(PausedGame, PauseTransition);
}

void SoundManager::ApplyLowpass() {
  // The combined multiplier of all factors is the input of the curve, and the three parameters get
  // the same result.
  const float cutoff = _distructingLowpassCutoffCurve(DistructingLowpassCutoffNormalizedValueScaler.Multiplier());
  for (Name parameter : LowpassParameters) SoundMixer::Set(parameter, cutoff);
}

void SoundManager::PushSnapshot(SourceKey owner, Ptr<MixerSnapshot> snapshot, float transitionDuration) {
  if (!snapshot) return;
  // An owner has one entry at most: pushing again replaces its snapshot and moves it to the top.
  RemoveFromSnapshotStack(owner);
  _snapshotStack.push_back({owner, std::move(snapshot)});
  ApplyTopSnapshot(transitionDuration);
}

void SoundManager::RemoveSnapshot(SourceKey owner, float transitionDuration) {
  // If the removed entry wasn't the top one, the target stays the same and the mixer doesn't move.
  if (RemoveFromSnapshotStack(owner)) ApplyTopSnapshot(transitionDuration);
}

bool SoundManager::RemoveFromSnapshotStack(SourceKey owner) {
  return std::erase_if(_snapshotStack, [&](auto& entry) { return entry.Owner == owner; }) > 0;
}

void SoundManager::ApplyTopSnapshot(float transitionDuration) {
  // Done before the top is chosen, so that the snapshot of a dead owner can't be the target.
  std::erase_if(_snapshotStack, [](auto& entry) { return entry.Owner.IsDeadObject(); });
  const Ptr<MixerSnapshot>& target = _snapshotStack.empty() ? DefaultSnapshot : _snapshotStack.back().Snapshot;
  // Two owners can ask for the same snapshot; moving to it again would start a needless
  // transition.
  if (target == _currentSnapshot) return;
  _currentSnapshot = target;
  SoundMixer::MoveTo(*target, transitionDuration);
}
