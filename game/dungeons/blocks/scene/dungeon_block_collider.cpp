/*
 * Tracks which of the hero's colliders are in a block's box and passes trigger events on. His
 * first collider to enter subscribes to his warps; a warp empties the list and raises the exit
 * itself, and a later exit from the physics is then dropped. Boxes also list themselves in a
 * shared static list from creation to destruction.
 */
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"

REGISTER_TYPE(DungeonBlockCollider);

static std::vector<Ref<DungeonBlockCollider>> allBlockColliders;
START_UP(ResetStatics, [] { allBlockColliders.clear(); });

const std::vector<Ref<DungeonBlockCollider>>& DungeonBlockCollider::Instances() { return allBlockColliders; }

Bounds DungeonBlockCollider::RoomOf(const DungeonBlock& block) {
  Bounds room = Bounds::Nothing();
  for (const auto& box : block.Colliders())
    if (box && box->Find<Collider>() && !Contains(block.SilentColliders(), box)) room = room.With(box->WorldBounds());
  return room;
}

bool DungeonBlockCollider::HasPlayerInside() const {
  // References that have become null don't count as the hero.
  return std::ranges::any_of(_playerColliders, [](auto& collider) { return bool(collider); });
}

void DungeonBlockCollider::OnCreated() { allBlockColliders.emplace_back(this); }

void DungeonBlockCollider::OnDestroyed() {
  std::erase(allBlockColliders, this);
  _warps = nullptr;
}

void DungeonBlockCollider::OnTriggerEnter(Collider& other) {
  if (auto hero = other.Find<Player>()) {
    // A collider that was disabled in this box enters again without having left.
    if (std::ranges::find(_playerColliders, &other) == _playerColliders.end()) _playerColliders.emplace_back(&other);
    // One subscription serves all his colliders, until the last one leaves or he warps.
    if (!_warps) _warps = hero->Mover().Warped.Subscribe(this, &DungeonBlockCollider::OnPlayerWarped);
  }
  TriggerEnter.RaiseGuarded(other);
}

void DungeonBlockCollider::OnTriggerExit(Collider& other) {
  if (other.Find<Player>()) {
    if (std::erase(_playerColliders, &other) == 0) return;  // he was warped away: OnPlayerWarped has raised the exit
    if (_playerColliders.empty()) _warps = nullptr;
  }
  TriggerExit.RaiseGuarded(other);
}

void DungeonBlockCollider::OnPlayerWarped() {
  // Kept before the list is cleared. Listeners to the exit then already find HasPlayerInside
  // false, and get one exit however many colliders were inside.
  const Ref<Collider> first = _playerColliders.empty() ? nullptr : _playerColliders.front();
  _playerColliders.clear();
  _warps = nullptr;
  if (first) TriggerExit.RaiseGuarded(*first);
}
