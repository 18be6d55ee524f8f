// The materials of the regions, which differ in their texts and prices. Only content files name the classes that are
// declared here.
#include "game/items/crafting/resource_item.hpp"

namespace {
// Keeps the order of the entries, which is the order of the lines in the list.
StatLines SourceLines(std::initializer_list<std::string_view> entries) {
  StatLines lines;
  for (auto entry : entries) lines.push_back(MasterText(entry));
  return lines;
}
}  // namespace

// Extends the base list instead of repeating it, so a source added to ResourceItem turns up here
// too. The call has to name ResourceItem, as a plain GetSources() would call itself without end.
class ResourceItemStone : public ResourceItem {
  StatLines GetSources() const override { return WithMarbleSentinels(ResourceItem::GetSources()); }
};
REGISTER_TYPE(ResourceItemStone);

// The sources special to this part come first, followed by the two of any plain resource.
StatLines ScorpionPart::GetSources() const {
  StatLines lines = SourceLines({"Canyon of the Forgotten", "Defeat Scorpions"});
  Append(lines, ResourceItem::GetSources());
  return lines;
}
REGISTER_TYPE(ScorpionPart);

// Derives from StackableItem and not from ResourceItem, so it has a description of its own and
// does not list dismantling as a source.
class AmberrootResin : public StackableItem {
  StatLines GetLocalizedStats(IInventoryItem& item) const override {
    return CountAnd(item, {MasterText("AmberrootResin Description")});
  }
  StatLines GetSources() const override { return SourceLines({"Forest", "Defeat Plant Monsters", "Mystery Shop"}); }
};
REGISTER_TYPE(AmberrootResin);

class SaltedCarapace : public StackableItem {
  StatLines GetLocalizedStats(IInventoryItem& item) const override {
    return CountAnd(item, {MasterText("SaltedCarapace Description")});
  }
  StatLines GetSources() const override {
    return SourceLines({"Seashore", "Defeat Fishmen", "Defeat Turtles", "Mystery Shop"});
  }
};
REGISTER_TYPE(SaltedCarapace);

// Overrides nothing but the sources, so its stat lines are those of StackableItem. The kinds below
// do the same.
class GhostCap : public StackableItem {
  StatLines GetSources() const override { return SourceLines({"Dead Forest", "Mystery Shop"}); }
};
REGISTER_TYPE(GhostCap);

class IronThistle : public StackableItem {
  StatLines GetSources() const override { return SourceLines({"Valleys", "Open Fields", "Mystery Shop"}); }
};
REGISTER_TYPE(IronThistle);

class OnyxFeather : public StackableItem {
  StatLines GetSources() const override { return SourceLines({"Graveyard", "Mystery Shop"}); }
};
REGISTER_TYPE(OnyxFeather);

class VeinstoneCore : public StackableItem {
  StatLines GetSources() const override { return SourceLines({"Marble Quarries", "Mystery Shop"}); }
  // The only kind here that sets its own sell price. The others keep what their base class
  // returns.
  std::optional<int> FixedSellPrice() const override { return 550; }
};
REGISTER_TYPE(VeinstoneCore);

class ViperFang : public StackableItem {
  StatLines GetSources() const override { return SourceLines({"Swamps", "Defeat Snakes", "Mystery Shop"}); }
};
REGISTER_TYPE(ViperFang);
