/*
 * Answers the hero once in a run by revealing the blocks of the stage, and otherwise shows a text
 * like a tablet. All oracles share spokenBlock: it is empty until one is consulted, then holds the
 * guid of the block that spoke, and Line derives from it what the hero gets. Begin branches on
 * that. ConsultAsync records the guid, reveals the stage, blazes up, opens the text and the map,
 * and dies down. _speaking prevents reading until the text is due, and _hasHearer decides whether
 * the text is closed at the end.
 */
#include "game/dungeons/cave/hewn_cave_oracle.hpp"

#include <optional>
#include <set>

#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/map/dungeon_map_memory.hpp"
#include "game/dungeons/run/per_run_store.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/dungeons/map/dungeon_map_reveal_overlay.hpp"
#include "game/ui/windows/dungeons/map/revealed_blocks.hpp"

REGISTER_TYPE(HewnCaveOracle);

static PerRunStore<std::optional<Guid>> spokenBlock;

bool HewnCaveOracle::IsConsulted() { return spokenBlock->has_value(); }

OracleLine HewnCaveOracle::Line() const {
  // An empty optional equals no guid, so the comparison also holds before any oracle has spoken.
  // The check of _block keeps an oracle without a block from matching an empty guid that another
  // one recorded.
  return HewnCaveOracleSight::LineOf(IsConsulted(), _block && *spokenBlock == _block);
}

std::vector<Ref<DungeonBlock>> HewnCaveOracle::RevealStage() {
  std::vector<Ref<DungeonBlock>> known;
  // The blocks shown so far must be listed before anything is revealed, since the result is the
  // difference between this list and the one at the end.
  for (const RevealedBlock& shown : RevealedBlocks()) known.push_back(shown.Block);
  std::set<Guid> told;
  for (const auto& block : DungeonBlock::Instances()) {
    const PlacedBlock* placed = DungeonServices::Plans ? DungeonServices::Plans->TryGetPlaced(block) : nullptr;
    // Only a block that is known to be secret is held back. Without plans, or without an entry in
    // them, placed is null and the block is revealed.
    if (!block->DungeonLevelStage || (placed && !HewnCaveOracleSight::Reveals(placed->Role))) continue;
    told.insert(block->Guid);
    block->Cache().IsRevealed = true;
  }
  DungeonMapMemory::NoticeBlocks([&](const Guid& block) { return told.contains(block); });

  std::vector<Ref<DungeonBlock>> fresh;
  for (const RevealedBlock& shown : RevealedBlocks())
    if (!Contains(known, shown.Block)) fresh.push_back(shown.Block);
  return fresh;
}

void HewnCaveOracle::Initialize(const PlacedDungeonBlock& placed) {
  _block = placed.Block ? placed.BlockGuid : Guid();
  _speaking = false;
  if (_flare) {
    _flare->Intensity = 0;
    _flare->SetEnabled(false);
  }
  // An oracle that is set up after the answer starts with the look that SinkToEmbers leaves
  // behind, whichever oracle spoke.
  SetFire(IsConsulted() ? _embers : _smoulder);
  SetVapour(IsConsulted() ? _vapourSpent : _vapourIdle, _vapourColour);
}

LocString HewnCaveOracle::ReadName() const {
  return Line() == OracleLine::Consult ? LocString("Master", "Dungeon Oracle Consult")
                                       : DungeonTabletReading::ReadName();
}

LocString HewnCaveOracle::Text() {
  return Line() == OracleLine::Silent ? LocString("Master", "Dungeon Oracle Silent")
                                      : LocString("Master", "Dungeon Oracle Spoken");
}

void HewnCaveOracle::Begin() {
  if (Line() == OracleLine::Consult)
    ConsultAsync().Detach();
  else
    DungeonTabletReading::Begin();
}

void HewnCaveOracle::Lost(PlayerInteractor& hero) {
  DungeonTabletReading::Lost(hero);
  _hasHearer = false;
}

Task<> HewnCaveOracle::ConsultAsync() {
  const Finally done{[this] { _speaking = false; }};
  // Both are set before the first wait, so this oracle can't be read while it blazes up, and the
  // others already count as consulted.
  _speaking = true;
  *spokenBlock = _block;
  std::vector<Ref<DungeonBlock>> revealed = RevealStage();
  BlazeUp();
  co_await Wait::Seconds(_speakAfter, this);
  // Not left to the guard above, which runs only after the blaze: reading has to be possible from
  // here on.
  _speaking = false;
  Read().Detach();
  ShowOnMap(std::move(revealed));
  // Waits for the rest of the blaze, 3.5 - 1.2 = 2.3 seconds by default. If the blaze is set
  // shorter than the delay, the wait is 0 instead of negative.
  co_await Wait::Seconds(std::max(0.f, _blazeSeconds - _speakAfter), this);
  SinkToEmbers();
  if (!_hasHearer) Close();  // the hero left before the text opened, so his leaving didn't close it
}

void HewnCaveOracle::BlazeUp() {
  SoundManager::PlaySfx(Tf().Position(), _flareSfx);
  SoundManager::PlaySfx(Tf().Position(), _chimeSfx);
  if (_fire) Tweens::Scale(*_fire, Vec3::One * _blaze, 0.5).Ease(Ease::OutBack);
  TweenVapour(_vapourSurge, _vapourGlow, 0.8);
  if (!_flare) return;
  _flare->SetEnabled(true);
  TweenFlare(_flareIntensity, 0.5);
}

void HewnCaveOracle::SinkToEmbers() {
  constexpr double Seconds = 2.5;
  if (_fire) Tweens::Scale(*_fire, Vec3::One * _embers, Seconds).Ease(Ease::InOutSine);
  TweenVapour(_vapourSpent, _vapourColour, 3);
  // The light goes off only after the fade, which would be cut short otherwise.
  if (_flare) TweenFlare(0, Seconds).OnDone(this, [this] { _flare->SetEnabled(false); });
}

void HewnCaveOracle::ShowOnMap(std::vector<Ref<DungeonBlock>> revealed) {
  // Without a player there is no position to show, but the blocks stay revealed.
  if (!Facade::Player) return;
  DungeonMapRevealOverlay::Show(std::move(revealed), Facade::Player->Tf().Position(),
                                {this, [this] { return IsOpen(); }});
}

void HewnCaveOracle::SetFire(float scale) const {
  if (_fire) _fire->SetLocalScale(Vec3::One * scale);
}

void HewnCaveOracle::SetVapour(float rate, Color colour) const {
  if (!_vapour) return;
  _vapour->Emission.RateOverTime = rate;
  _vapour->Main.StartColor = colour;
}

void HewnCaveOracle::TweenVapour(float rate, Color colour, double seconds) {
  if (!_vapour) return;
  // Starting from the current values avoids a jump if an earlier change is still under way. From 7
  // to 18, the rate is 12.5 halfway.
  const float fromRate = _vapour->Emission.RateOverTime.Max;
  const Color fromColour = _vapour->Main.StartColor.Max;
  Tweens::Value(this, 0.f, 1.f, seconds,
                [=, this](float t) { SetVapour(Lerp(fromRate, rate, t), Lerp(fromColour, colour, t)); });
}

// Reads _flare at once, so callers have to check it first, as both do.
Tween HewnCaveOracle::TweenFlare(float intensity, double seconds) {
  return Tweens::Value(this, _flare->Intensity, intensity, seconds, [this](float value) { _flare->Intensity = value; });
}

void HewnCaveOracle::Describe(Fields& f) {
  f("fire", _fire);
  f("vapour", _vapour);
  f("flare", _flare);
  f("flareSfx", _flareSfx);
  f("chimeSfx", _chimeSfx);
  f("smoulder", _smoulder);
  f("blaze", _blaze);
  f("embers", _embers);
  f("vapourIdle", _vapourIdle);
  f("vapourSurge", _vapourSurge);
  f("vapourSpent", _vapourSpent);
  f("vapourColour", _vapourColour);
  f("vapourGlow", _vapourGlow);
  f("flareIntensity", _flareIntensity);
  f("speakAfter", _speakAfter);
  f("blazeSeconds", _blazeSeconds);
}
