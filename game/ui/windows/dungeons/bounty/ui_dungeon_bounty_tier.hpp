// A tier of a floor's bounty: the stars that it needs, its rewards, and the button that claims them.
#pragma once
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/scene/component.hpp"

class UIInventoryItem;
class UILocalizedLabel;
class UiButton;
enum class TierState;
struct Reward;

class UIDungeonBountyTier : public Component {
 public:
  Event<UIDungeonBountyTier&> ClaimClicked;

  void Show(int tierIndex, int threshold, int stars, TierState state, bool canClaim);
  void ShowRewards(const UIInventoryItem& cellTemplate, std::span<const Reward> rewards);
  void SetClaimInteractable(bool interactable);
  int TierIndex() const { return _tierIndex; }  // from 0
  UiButton& Claim() const { return *_claim; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _threshold, _progress;
  Ref<Transform> _rewardsHolder;
  Ref<UiButton> _claim;
  Ref<SceneObject> _claimed;
  std::vector<Ref<UIInventoryItem>> _items;  // the cells of the rewards; surplus ones are hidden
  int _tierIndex = 0;
};
