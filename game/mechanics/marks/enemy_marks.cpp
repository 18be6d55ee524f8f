/*
 * Decides which enemies round the hero carry the mark of one power, and lends them mark objects
 * from a pool. Refresh() tests the enemies at intervals and passes each change to Set(), which
 * alone takes marks from the pool and returns them. All instances are listed in allMarks, through
 * which powers with the same template find out whether an enemy is already marked.
 */
#include "game/mechanics/marks/enemy_marks.hpp"

#include "engine/core/start_up.hpp"
#include "engine/scene/clone.hpp"
#include "engine/scene/scene.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/player.hpp"

namespace {
std::vector<EnemyMarks*> allMarks;
}

START_UP(ResetStatics, [] { EnemyMarks::IsPreviewOn = false; });
DEBUG_COMMAND(&EnemyMarks::IsPreviewOn, {.Prefix = "enemy",
                                         .Name = "marks-preview",
                                         .Description = "Show the marks also of powers that only light a pip"});

EnemyMarks::EnemyMarks(Player& player, std::string_view name, Ptr<Template> mark, Color color,
                       Callback<void(AI&)> shownNew)
    : _player(&player), _template(std::move(mark)), _color(color), _shownNew(std::move(shownNew)) {
  _root = &player.Object().InScene()->Create(std::string(name) + "-marks", &player.Tf());
  allMarks.push_back(this);
}

EnemyMarks::~EnemyMarks() {
  std::erase(allMarks, this);
  if (_root) _root->Destroy();
}

bool EnemyMarks::IsElsewhere(Ref<AI> enemy) const {
  return std::ranges::any_of(allMarks, [&](const EnemyMarks* other) {
    // An instance whose root is gone has no marks left to see, so it mustn't keep others from
    // marking the enemy.
    return other != this && other->_template == _template && other->_root && other->IsShown(enemy);
  });
}

void EnemyMarks::Refresh(FunctionRef<bool(AI&)> isMarked, bool force) {
  if (!_player || (!force && Time::Now() < _nextRefresh)) return;
  // A forced refresh restarts the interval too.
  _nextRefresh = Time::Now() + Look().RefreshInterval();

  const Vec3 origin = _player->Tf().Position();
  const float range = ViewRange > 0 ? ViewRange : Look().ViewRange();
  auto qualifies = [&](Ref<AI> enemy) {
    if (!EnemyClass::IsEnemy(enemy) || LengthSquared(enemy->Tf().Position() - origin) > range * range) return false;
    // Starts as false, so that a call to isMarked that is cut short leaves the enemy unmarked.
    bool isOne = false;
    Guarded(_player, [&] { isOne = isMarked(*enemy); });
    return isOne;
  };
  // Marks that end go back to the pool before new ones are handed out, so an enemy that has just
  // come into range can take one over without another clone.
  for (const auto& [enemy, mark] : _shown)
    if (!qualifies(enemy)) Set(enemy, false);
  for (Ref<AI> enemy : AI::Instances())
    if (!IsShown(enemy) && qualifies(enemy)) Set(enemy, true);
}

void EnemyMarks::Set(Ref<AI> enemy, bool isShown) {
  if (isShown == IsShown(enemy)) return;
  if (!isShown) {
    const Ref<EnemyMark> mark = *_shown.Find(enemy);
    _shown.Remove(enemy);
    if (mark) mark->Hide();
    _pool.push_back(mark);
    return;
  }
  // An enemy refused here stays out of _shown, so later refreshes try again and mark it once the
  // other power has let go.
  if (!enemy || !_root || IsElsewhere(enemy)) return;

  // Marks destroyed while they lay in the pool are null by now.
  std::erase(_pool, nullptr);
  if (_pool.empty()) _pool.push_back(&Clone(*_template->Get<EnemyMark>(), Place::Under(_root->Tf())));
  const Ref<EnemyMark> mark = _pool.back();
  _pool.pop_back();
  mark->Show(*enemy, _color);
  _shown[enemy] = mark;
  // Comes after the entry in _shown, so that a callback that asks IsShown() or calls Flash() finds
  // the mark.
  Guarded(_player, [&] { _shownNew(*enemy); });
}

void EnemyMarks::Flash(Ref<AI> enemy) {
  if (IsShown(enemy)) (*_shown.Find(enemy))->Flash();
}

void EnemyMarks::HideAll() {
  for (const auto& [enemy, mark] : _shown) Set(enemy, false);
}
