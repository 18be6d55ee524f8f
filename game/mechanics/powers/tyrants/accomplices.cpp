/*
 * Shows short-lived doubles of the hero beside enemies, drawn from snapshots of his pose. Show
 * claims a ghost, gives it this frame's snapshot and fixes its place relative to the enemy;
 * Animate then moves and repaints it until its time is up. Ghosts hold their snapshots by shared
 * pointers, and SharedPose captures anew only into one that no ghost holds.
 */
#include "game/mechanics/powers/tyrants/accomplices.hpp"

#include "engine/scene/scene.hpp"
#include "game/mechanics/powers/tyrants/conspiracy.hpp"

Accomplices::~Accomplices() {
  for (const Ghost& ghost : _ghosts)
    if (ghost.Root) ghost.Root->Destroy();
}

void Accomplices::Show(AI& enemy) {
  Ghost* ghost = _power.GhostMaterial ? GhostFor(enemy) : nullptr;
  if (!ghost) return;
  // Releases the ghost's old snapshot, so SharedPose can reuse it, and leaves the ghost hidden if
  // the new pose has no meshes.
  Hide(*ghost);
  const auto pose = SharedPose();
  if (pose->Copy.Renderers().empty()) return;

  const Vec3 hero = _hero.Tf().Position();
  ghost->Enemy = &enemy;
  ghost->BornAt = Time::Now();
  ghost->TriedSecondPose = false;
  // Kept in the enemy's own yaw, so the double swings round with him when he turns.
  ghost->LocalSide = Inverse(YawOf(enemy)) * _power.GhostSide(enemy, hero);
  ghost->Distance = _power.GhostDistance(enemy, hero);
  ShowPose(*ghost, pose);
  ghost->Root->SetActive(true);
  Animate(*ghost);
}

// Returns the double that strikes this enemy already, or else an unused one, a new one, or the oldest.
Accomplices::Ghost* Accomplices::GhostFor(AI& enemy) {
  Ghost *free = nullptr, *oldest = nullptr;
  for (Ghost& ghost : _ghosts) {
    if (!ghost.IsShown()) {
      if (!free) free = &ghost;
    } else if (ghost.Enemy == &enemy) {
      return &ghost;
    } else if (!oldest || ghost.BornAt < oldest->BornAt) {
      oldest = &ghost;
    }
  }
  // With a limit of 3 and three shown, the oldest is taken over. With a limit of 0 both pointers
  // are null, and Show gives up.
  if (free || int(_ghosts.size()) >= _power.MaxGhosts) return free ? free : oldest;
  // Growing the vector can move the ghosts, so no earlier pointer to one may be used after this.
  return &_ghosts.emplace_back();
}

std::shared_ptr<const Accomplices::Snapshot> Accomplices::SharedPose() {
  std::shared_ptr<Snapshot> free;
  for (const auto& pose : _poses) {
    if (pose->Frame == Time::Frame()) return pose;
    // A count of 1 means that only _poses holds it, so no double is showing its meshes.
    if (pose.use_count() == 1) free = pose;
  }
  if (!free) free = _poses.emplace_back(std::make_shared<Snapshot>());
  free->Copy.Capture(&_hero, _power.GhostMaterial);
  free->Copy.Hide();
  free->Hero = {_hero.Tf().Position(), _hero.Tf().Rotation()};
  free->Frame = Time::Frame();
  return free;
}

void Accomplices::ShowPose(Ghost& ghost, std::shared_ptr<const Snapshot> pose) const {
  if (!ghost.Root) {
    // The parts were children of the lost root, so their references are of no more use.
    ghost.Parts.clear();
    ghost.Root = &_hero.InScene()->Create("conspiracy-ghost");
  }
  // Makes each part relative to the hero, so the root can stand anywhere. With an unturned hero at
  // (5, 0, 0), a part at (5, 1, 0) gets the local place (0, 1, 0).
  const Pose toHero = Inverse(pose->Hero);
  const auto sources = pose->Copy.Renderers();
  for (size_t i = 0; i < sources.size(); ++i) {
    const MeshRenderer& source = *sources[i];
    MeshRenderer& part = PartAt(ghost, i);
    const Pose local = toHero * Pose(source.Tf().Position(), source.Tf().Rotation());
    part.Tf().SetLocalPose(local.Position, local.Rotation);
    part.Tf().SetLocalScale(source.Tf().LocalScale());
    part.SetShape(source.Shape());
    if (part.Materials().size() != source.Materials().size()) part.SetMaterials(source.Materials());
    part.Object().SetActive(true);
  }
  // Parts left over from a figure with more meshes are switched off and kept for later.
  for (size_t i = sources.size(); i < ghost.Parts.size(); ++i) ghost.Parts[i]->Object().SetActive(false);
  ghost.Figure = std::move(pose);
}

// The index may be at most one past the last part, as when ShowPose counts up; a new part is
// appended.
MeshRenderer& Accomplices::PartAt(Ghost& ghost, size_t index) const {
  if (index < ghost.Parts.size()) return *ghost.Parts[index];
  auto& part = _hero.InScene()->Create("part", &ghost.Root->Tf()).Add<MeshRenderer>();
  part.Shadows = ShadowCasting::Off;
  part.ReceivesShadows = part.LightProbes = part.ReflectionProbes = false;
  ghost.Parts.push_back(&part);
  return part;
}

void Accomplices::Animate() {
  for (Ghost& ghost : _ghosts)
    if (ghost.IsShown()) Animate(ghost);
}

void Accomplices::Animate(Ghost& ghost) {
  const float age = float(Time::Now() - ghost.BornAt);
  if (!ghost.Enemy || age >= _power.GhostDuration) {
    Hide(ghost);
    return;
  }
  // The exchange allows a single try, even if the mesh counts differ and the first pose stays.
  if (age >= _power.GhostSecondPoseAfter && !std::exchange(ghost.TriedSecondPose, true)) {
    const auto later = SharedPose();
    if (later->Copy.Renderers().size() == ghost.Figure->Copy.Renderers().size()) ShowPose(ghost, later);
  }
  const Vec3 side = YawOf(*ghost.Enemy) * ghost.LocalSide;
  // The lunge shortens the distance: from 1.5, a lunge of 0.25 ends at 1.25.
  const float distance = ghost.Distance - _power.GhostLungeAt(age);
  ghost.Root->Tf().SetPose(ghost.Enemy->Tf().Position() + side * distance, Quat::Look(-side));
  _paint.Apply(ghost.Parts, _power.GhostColor, _power.GhostRimColor, _power.GhostEmission, _power.GhostOpacity(age));
}

void Accomplices::Hide(Ghost& ghost) {
  ghost.Enemy = nullptr;
  ghost.Figure = nullptr;
  if (ghost.Root) ghost.Root->SetActive(false);
}
