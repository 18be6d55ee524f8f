// The banner of the boss whom the hero fights: the boss's name, and a bar for each of its health pools.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class Health;
class IBossOverlayData;
class UIHealthBar;
class UILocalizedLabel;
class UiGroup;
class UiRect;

// A BossAreaTrigger decides when it is shown, and for which boss.
class BossHpOverlay : public Component {
 public:
  static inline Event<> BossKilled;  // raised when the boss on the banner dies

  void Show(Ref<IBossOverlayData> boss);
  void Hide();
  bool IsShown() const;
  Ref<Health> CurrentHealth() const { return _currentHealth; }  // the main pool of the boss who was shown last

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  void Follow(Health& pool, UIHealthBar& bar);
  void ShowMainBar();
  void ShowAdditionalBars(const IBossOverlayData& boss);
  void OnDeath();

  Ref<UiGroup> _cg;
  Ref<UILocalizedLabel> _bossNameLabel, _bossSubTitleLabel;
  Ref<UIHealthBar> _hpBar, _hpBarPrefab;
  Ref<UiRect> _secondaryHpHolder;
  Ref<UiRect> _fullBarRect, _additionalBarsRect;  // the main bar's place, and that of the others below it
  Ref<Health> _currentHealth;

  Tween _showTween;
  std::vector<Subscription> _following;
};
