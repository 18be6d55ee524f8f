/*
 * Each late frame looks for a target, fades the arrow towards shown or hidden, and places it if
 * there is a target. Target gives one only when few enemies are left, all of them have appeared
 * and none is on the screen; it picks the one nearest to the player. Place then turns the enemy's
 * viewport position into a point on an inner rectangle of the screen, with the triangle facing
 * outwards and the count behind it.
 */
#include "game/arena/ui/ui_arena_enemy_arrow.hpp"

#include "engine/camera/camera.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/arena/arena.hpp"
#include "game/arena/ui/arena_text.hpp"
#include "game/combat/health/health.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIArenaEnemyArrow);

void UIArenaEnemyArrow::Describe(Fields& f) {
  f("area", _area, Fill::Required);
  f("root", _root, Fill::Required);
  f("group", _group, Fill::Required);
  f("triangle", _triangle, Fill::Required);
  f("count", _count, Fill::Required);
  f("countLabel", _countLabel, Fill::Required);
  f("showWhenLeft", _showWhenLeft);
  f("edgeMargin", _edgeMargin);
  f("onScreenMargin", _onScreenMargin);
  f("labelGap", _labelGap);
  f("nudge", _nudge);
  f("nudgeSeconds", _nudgeSeconds);
  f("fade", _fade);
}

void UIArenaEnemyArrow::OnFirstFrame() {
  _group->SetAlpha(0);
  _root->Object().SetActive(false);
}

void UIArenaEnemyArrow::OnLateFrame() {
  const auto target = Target();
  _group->SetAlpha(MoveTowards(_group->Alpha(), target ? 1.f : 0.f, float(Time::Delta(Clock::Unscaled)) / _fade));
  // The root stays active until the fade has finished. Meanwhile the arrow keeps its last place
  // and count.
  _root->Object().SetActive(target || _group->Alpha() > 0);
  if (!target) return;
  if (std::exchange(_shownLeft, target->Left) != target->Left)
    _countLabel->Subscribe(ArenaText("arena-counter-enemies", target->Left));
  Place(target->Position);
}

std::optional<UIArenaEnemyArrow::Sought> UIArenaEnemyArrow::Target() const {
  const Ref<Arena> arena = Facade::Arena;
  const Ref<Camera> camera = Camera::Main();
  if (!arena || !arena->IsRunning() || !camera || !Facade::Player) return std::nullopt;
  const int left = arena->WaveLeft();
  if (left == 0 || left > _showWhenLeft) return std::nullopt;
  const auto& enemies = arena->WaveEnemies();
  if (std::ssize(enemies) < left) return std::nullopt;  // some enemies haven't appeared yet

  const Vec3 hero = Facade::Player->Tf().Position();
  std::optional<Sought> nearest;
  for (const auto enemy : enemies) {
    const Vec3 position = enemy->Tf().Position();
    // One visible enemy is enough to drop the arrow, even if others are far away.
    if (IsOnScreen(*camera, position)) return std::nullopt;
    if (!nearest || LengthSquared(position - hero) < LengthSquared(nearest->Position - hero))
      nearest = Sought{position, left};
  }
  return nearest;
}

bool UIArenaEnemyArrow::IsOnScreen(const Camera& camera, Vec3 position) const {
  const Vec3 seen = camera.ToViewport(position);
  auto isInside = [&](float share) { return share > _onScreenMargin && share < 1 - _onScreenMargin; };
  // A point behind the camera can still have X and Y within the range, so the depth is checked
  // too. By default both shares must lie between 0.03 and 0.97.
  return seen.Z > 0 && isInside(seen.X) && isInside(seen.Y);
}

void UIArenaEnemyArrow::Place(Vec3 target) {
  constexpr float Tiny = 0.0001f;
  const Vec3 seen = Camera::Main()->ToViewport(target);
  Vec2 away = Vec2{seen.X - 0.5f, seen.Y - 0.5f} * (seen.Z < 0 ? -1.f : 1.f);  // mirrored if it is behind the camera
  // A target in the very centre gives no direction, so the arrow points down. This also keeps at
  // least one part above Tiny, so toEdge can't return Infinity for both.
  if (LengthSquared(away) < Tiny) away = {0, -1};
  const Vec2 direction = Normalized(away);

  const Vec2 inner = _area->Size() * 0.5f - _edgeMargin;
  auto toEdge = [](float half, float part) { return std::abs(part) > Tiny ? half / std::abs(part) : Infinity; };
  // Stretches the vector until it meets the nearer side. In an area of 1920 by 1080, inner is 730
  // by 380, so (0.5, 0.1) is multiplied by 1460 and lands at (730, 146).
  const Vec2 onEdge = away * std::min(toEdge(inner.X, away.X), toEdge(inner.Y, away.Y));
  // The sine is shifted to between 0 and 1, so the arrow moves outwards by 0 to _nudge and never
  // inside the edge.
  const float bounce = _nudge * (float(std::sin(Time::Now(Clock::Unscaled) * 2 * Pi / _nudgeSeconds)) * 0.5f + 0.5f);

  _root->SetAnchoredPosition(onEdge + direction * bounce);
  _triangle->SetLocalRotation(Quat::Euler(0, 0, ToDegrees(std::atan2(direction.Y, direction.X))));
  // The pivot is the label's side that faces the triangle: pointing right gives (1, 0.5), so
  // longer text grows towards the middle of the screen.
  _count->SetPivot(direction * 0.5f + Vec2{0.5f, 0.5f});
  _count->SetAnchoredPosition(direction * -(_triangle->Size().X / 2 + _labelGap));
}
