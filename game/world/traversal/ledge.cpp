/*
 * Lets the hero grab a ledge and let go of it with the same interaction, and measures positions
 * along it for the climber. The animator's "ledge" state tells which of the two applies.
 */
#include "game/world/traversal/ledge.hpp"

#include "engine/render/sprite.hpp"
#include "game/animation/character_animator.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Ledge);

float Ledge::LocalProjectedLeft() const { return LocalProjectedPosition(_cornerLeft->Position()); }
float Ledge::LocalProjectedRight() const { return LocalProjectedPosition(_cornerRight->Position()); }
// Corners and other points are all measured on the object's own X axis, so they can be compared
// however the ledge is turned.
float Ledge::LocalProjectedPosition(Vec3 worldPosition) const { return Tf().ToLocal(worldPosition).X; }

bool Ledge::CanInteract() const { return Mechanism::CanInteract() && Facade::Player; }

LocString Ledge::Name() const { return _heroHangs ? LocString("Master", "Release") : LocString("Master", "Climb"); }

void Ledge::OnFrame() {
  const bool hangs = Facade::Player && Facade::Player->Animator()->Is("ledge");
  // Raised only when the state flips, because the label from Name changes with it.
  if (std::exchange(_heroHangs, hangs) != hangs) InteractionsChanges.Raise(*this);
}

Task<Ptr<Sprite>> Ledge::IconProvider() { return AssetRef<Sprite>("LadderIcon").LoadSafe(); }

Task<> Ledge::Use(Ref<Player> hero) {
  // Asks the animator directly, since _heroHangs is only as fresh as the last OnFrame.
  if (hero->Animator()->Is("ledge"))
    hero->Mover().Climber().ExitLedge();
  else
    hero->Mover().Climber().EnterLedge(this);
  co_return;
}

void Ledge::Describe(Fields& f) {
  f("cornerLeft", _cornerLeft, Fill::Required);
  f("cornerRight", _cornerRight, Fill::Required);
}
