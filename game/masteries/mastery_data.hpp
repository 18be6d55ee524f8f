// One of the five trees in which a hero learns.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/save/schema/hero/masteries.hpp"

class MasterySkillData;
class Sprite;

enum class MasteryTree { Warfare, Defense, Hunting, Spirit, Rogue };  // their names are their keys in the save

// Found by `Facade::GetMasteryData<WarfareMasteryData>()`. It keeps no state: every answer is that of the selected
// hero.
class MasteryData : public Asset {
 public:
  AssetRef<Template> UiMasteryTreeTemplate;
  AssetRef<Sprite> Icon;

  virtual MasteryTree Tree() const = 0;
  virtual bool IsActive() const = 0;  // whether the hero has opened it
  ::Mastery& StoreMastery() const { return StoreOf(Tree()); }
  static ::Mastery& StoreOf(MasteryTree tree);
  static std::vector<Ptr<MasteryData>> Followed();  // all that he has opened, first the one that he looked at last

  void Describe(Fields& f) override;

 protected:
  // What the roots of a tree give together: `SumOf(Mastery, &RogueMastery::AddDexterity)`.
  template <class Node, class T> static T SumOf(const std::vector<Ptr<Node>>& nodes, T (Node::*value)() const) {
    T sum{};
    for (const Ptr<Node>& node : nodes) sum += ((*node).*value)();
    return sum;
  }
  template <class Node> static bool AnyLearned(const std::vector<Ptr<Node>>& nodes) {
    return std::ranges::any_of(nodes, [](const Ptr<Node>& node) { return node->IsActive(); });
  }
};
