// A mark that follows an enemy's chest, such as a small halo with twinkling stars. It shows that one of the hero's
// powers applies to this enemy.
#pragma once
#include "engine/math/color.hpp"
#include "engine/tween/tween.hpp"
#include "game/enemies/framework/ai.hpp"

class SpriteRenderer;

enum class MarkGain : int32_t { Damage, Health, Stone, Death, Stamina };  // the power's effect; decides the colour

class EnemyMark : public Component {
 public:
  static constexpr Color DefaultColor{1, 0.8f, 0.35f, 1};  // for powers without a mark template

  Color ColorOf(MarkGain gain) const;
  float ViewRange() const { return _viewRange; }
  float RefreshInterval() const { return _refreshInterval; }
  float PipFlash() const { return _pipFlash; }

  void Show(AI& enemy, Color color);
  void Hide();
  void Flash();
  Ref<AI> Enemy() const { return _enemy; }
  static Ref<SceneObject> ChestOf(const AI& enemy);  // null unless its skeleton is humanoid

  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void Tint(Color color);
  void Twinkle();
  void Play(const Tween& change);
  void SetScale(float scale);
  Vec3 AnchorOf(const AI& enemy) const;

  Ref<SpriteRenderer> _halo;
  Ref<Transform> _stars;
  std::vector<Ref<SpriteRenderer>> _starRenderers;
  float _size = 0.6f;
  float _towardCamera = 0.45f, _chestBelowHead = 0.4f;  // in metres
  float _viewRange = 8;                                 // round the hero
  float _refreshInterval = 0.2f, _pipFlash = 0.6f;      // in seconds
  Color _damage{1, 0.78f, 0.28f, 1}, _health{0.45f, 1, 0.45f, 1}, _stone{0.82f, 0.86f, 0.92f, 1};
  Color _death{0.6f, 0.3f, 1, 1}, _stamina{1, 0.58f, 0.22f, 1};
  float _starWhiteness = 0.85f;
  float _twinkle = 0.15f, _twinklePeriod = 1, _twinkleTurn = 8;
  float _showFromScale = 1.8f, _showDuration = 0.35f;
  float _flashScale = 0.35f, _flashDuration = 0.3f;

  Ref<AI> _enemy;
  Ref<SceneObject> _bone;
  Tween _change, _twinkling;
};
