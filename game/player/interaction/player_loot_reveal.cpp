#include "game/player/interaction/player_loot_reveal.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/physics.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/effects/figure_renderers.hpp"
#include "game/items/pickups/loot_filter_hidden_pickups.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/interaction/reveal_markers.hpp"
#include "game/player/player.hpp"
#include "game/rendering/reveal_glow_feature.hpp"

REGISTER_TYPE(PlayerLootReveal);
REGISTER_TYPE(RevealGlowRenderers);
REGISTER_TYPE(RevealSecret);

void PlayerLootReveal::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("keepAfterRelease", _keepAfterRelease);
  f("radius", _radius);
  f("refreshInterval", _refreshInterval);
  f("maxGlowWidth", _maxGlowWidth);
  f("secretRadius", _secretRadius);
}

void PlayerLootReveal::OnCreated() {
  _player->Input().LootRevealHeld.Add(this, [this](bool isHeld) {
    if (isHeld)
      Hold();
    else
      Release();
  });
}

void PlayerLootReveal::OnDisabled() {
  _countdown.Cancel();
  SetActive(false);
}

void PlayerLootReveal::Hold() {
  _countdown.Cancel();
  SetActive(true);
}

Task<> PlayerLootReveal::EndAfterAWhile() {
  std::exchange(_countdown, CancelSource::Linked(this)).Cancel();
  co_await Wait::Seconds(_keepAfterRelease, _countdown);
  SetActive(false);
}

void PlayerLootReveal::SetActive(bool isActive) {
  if (std::exchange(_isActive, isActive) == isActive) return;
  _player->Interactor().HiddenLoot().RevealsAll = isActive;
  if (isActive) {
    KeepSearching().Detach();
  } else {
    _searching.Cancel();
    _revealed.clear();
    _glowing.clear();
    RevealGlowFeature::Clear(RevealGlowFeature::Kind::Reveal);
  }
  ActiveChanged.RaiseGuarded();
}

Task<> PlayerLootReveal::KeepSearching() {
  const CancelToken searching = _searching = CancelSource::Linked(this);
  while (true) {
    Search();
    co_await Wait::Seconds(_refreshInterval, searching);
  }
}

void PlayerLootReveal::Search() {
  _revealed.clear();
  _nextGlowing.clear();
  Physics::Overlap(Shape::Sphere(_radius), Tf().Position(), _overlaps, Layers::All, Triggers::Include);
  for (const auto collider : _overlaps) {
    const auto thing = collider ? collider->FindAbove<IInteractable>() : nullptr;
    if (thing && Reveals(*thing) && AddUnique(_revealed, thing)) CollectGlow(thing->transform().Object());
  }
  std::erase_if(_nextGlowing, [this](Ref<Renderer> renderer) {
    return !renderer || !renderer->Running() || renderer->Tf().IsUnder(Tf()) || !CanGlow(*renderer, _maxGlowWidth);
  });

  for (const auto renderer : _glowing)
    if (!Contains(_nextGlowing, renderer)) RevealGlowFeature::Remove(renderer, RevealGlowFeature::Kind::Reveal);
  for (const auto renderer : _nextGlowing) RevealGlowFeature::Add(renderer, RevealGlowFeature::Kind::Reveal);
  std::swap(_glowing, _nextGlowing);
}

bool PlayerLootReveal::Reveals(const IInteractable& thing) const {
  const Transform& place = thing.transform();
  if (!thing.CanInteract() || place.IsUnder(Tf())) return false;
  const auto look = place.FindBelow<Renderer>();
  if (look && look->IsKeptOut) return false;  // it lies in a room that nobody has found yet
  return !place.FindAbove<RevealSecret>() || Distance(place.Position(), Tf().Position()) <= _secretRadius;
}

void PlayerLootReveal::CollectGlow(const SceneObject& thing) {
  if (const auto chosen = thing.Find<RevealGlowRenderers>())
    _nextGlowing.insert(_nextGlowing.end(), chosen->Renderers().begin(), chosen->Renderers().end());
  else
    CollectFigureRenderers(thing, _nextGlowing);
}
