// One of the five mastery trees.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/save/schema/hero/masteries.hpp"

class MasterySkillData;
class Sprite;

enum class MasteryTree { Warfare, Defense, Hunting, Spirit, Rogue };  // their names are their keys in the save

// `Facade::GetMasteryData<WarfareMasteryData>()` returns a tree. It has no state of its own: what is learned is read
// from the save of the selected hero.
class MasteryData : public Asset {
 public:
  AssetRef<Template> UiMasteryTreeTemplate;
  AssetRef<Sprite> Icon;

  virtual MasteryTree Tree() const = 0;
  virtual bool IsActive() const = 0;  // whether the hero has learned a root node of the tree
  ::Mastery& StoreMastery() const { return StoreOf(Tree()); }
  static ::Mastery& StoreOf(MasteryTree tree);
  // All trees that the hero has opened; the one that the player looked at last comes first.
  static std::vector<Ptr<MasteryData>> Followed();

  void Describe(Fields& f) override;

 protected:
  // The sum of a value over several nodes, such as the roots: `SumOf(Mastery, &RogueMastery::AddDexterity)`.
  template <class Node, class T> static T SumOf(const std::vector<Ptr<Node>>& nodes, T (Node::*value)() const) {
    T sum{};
    for (const Ptr<Node>& node : nodes) sum += ((*node).*value)();
    return sum;
  }
  template <class Node> static bool AnyLearned(const std::vector<Ptr<Node>>& nodes) {
    return std::ranges::any_of(nodes, [](const Ptr<Node>& node) { return node->IsActive(); });
  }
};
