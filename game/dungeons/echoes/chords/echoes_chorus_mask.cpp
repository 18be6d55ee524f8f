/*
 * Keeps a breakable mask's looks in step with its health, and draws the circle around it on the
 * floor. When the health reports a death, the looks change, sound and effect play, and Broken
 * tells the listeners. Show sets the same state silently, for a mask already broken when the room
 * is set up.
 */
#include "game/dungeons/echoes/chords/echoes_chorus_mask.hpp"

#include "engine/physics/simple_colliders.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/scene/clone.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_chorus.hpp"
#include "game/dungeons/logic/rooms/echoes/floor_circle.hpp"
#include "game/dungeons/traps/rules/dungeon_hit_feedback.hpp"

REGISTER_TYPE(EchoesChorusMask);
DEBUG_COMMAND(&EchoesChorusMask::BreakMask,
              {.Prefix = "dungeon", .Description = "Break the masks that call back the fallen"});

namespace {
bool IsInside(const BoxCollider& room, Vec3 point) {
  // Height is ignored: in a box 10 units wide, local X from -5 to 5 is inside, whatever Y is.
  const Vec3 offset = room.Tf().ToLocal(point) - room.Center();
  return std::abs(offset.X) <= room.Size().X / 2 && std::abs(offset.Z) <= room.Size().Z / 2;
}
}  // namespace

void EchoesChorusMask::OnCreated() {
  if (_health) _health->Death.Add(this, [this](const DamageTakenEventArgs&) { OnDeath(); });
}

bool EchoesChorusMask::IsStanding() const { return _health && _health->IsAlive(); }

void EchoesChorusMask::SetHitPoints(int hitPoints) {
  if (!IsStanding()) return;
  _health->SetMaxValue(hitPoints);
  _health->SetValue(hitPoints);
}

void EchoesChorusMask::Show(bool standing) {
  // The circle is drawn at the first standing Show; a second drawing would clone its further arcs
  // again.
  if (standing && _circle && !std::exchange(_circleDrawn, true)) DrawCircle();
  ShowLooks(standing);
  if (!standing && IsStanding()) _health->SetValue(0);  // this raises no Death event
}

void EchoesChorusMask::BreakMask() {
  if (IsStanding()) _health->Kill();
}

void EchoesChorusMask::ShowLooks(bool standing) const {
  if (_intact) _intact->SetActive(standing);
  if (_glow) _glow->SetActive(standing);
  if (_broken) _broken->SetActive(!standing);
}

void EchoesChorusMask::DrawCircle() {
  constexpr int CirclePoints = 96;
  const auto points = FloorCircle::Points(Tf().Position(), EchoesChorus::Radius, CirclePoints);
  // One flag for each point; the runs made from them are the stretches of the circle to draw.
  std::vector<bool> onFloor;
  for (Vec3 point : points) onFloor.push_back(!_room || IsInside(*_room, point));

  const auto runs = FloorCircle::Runs(onFloor);
  for (size_t i = 0; i < runs.size(); ++i) {
    std::vector<Vec3> line;
    for (int point : runs[i]) line.push_back(points[size_t(point)]);
    // If walls cut the circle into two arcs, the first uses the original line and the second a
    // clone. Clones go under the same parent, so they are hidden along with it.
    LineRenderer& arc = i == 0 ? *_circle : Clone(*_circle, Place::Under(*_circle->Tf().Parent()));
    arc.SetInWorld(true);
    arc.SetPoints(std::move(line));
  }
}

void EchoesChorusMask::OnDeath() {
  ShowLooks(false);
  SoundManager::PlaySfx(Tf().Position(), _breakSfx);
  if (!_breakVfxAddress.empty()) DungeonHitFeedback::Play(_breakVfxAddress, "", Tf().Position() + Vec3::Up);
  Broken.RaiseLogged(*this);
}

void EchoesChorusMask::Describe(Fields& f) {
  f("health", _health);
  f("intact", _intact);
  f("broken", _broken);
  f("glow", _glow);
  f("circle", _circle);
  f("room", _room);
  f("breakSfx", _breakSfx);
  f("breakVfxAddress", _breakVfxAddress);
}
