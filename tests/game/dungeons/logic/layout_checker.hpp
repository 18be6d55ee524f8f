// Checks a finished layout, rule by rule, without the code that built it.
#pragma once
#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include <fmt/format.h>

#include "game/dungeons/logic/layout/generation_rules.hpp"

// Collects broken rules as sentences instead of stopping at the first, so that one failed test
// shows as much as possible. An empty result means that no checked rule is broken. The instance
// lives only inside Check, and the sentences are copied out before it goes.
class LayoutChecker {
 public:
  // Returns a sentence for each broken rule. A generator that finds nothing better may repeat a dead end more often
  // than the rules allow: set `limitRepeats` to false if there are few dead ends to choose from.
  static std::vector<std::string> Check(const Layout& layout, const GenerationRules& rules, StagePassage arrival,
                                        bool limitRepeats = true) {
    LayoutChecker checker(layout, rules);
    // The later checks follow parent indices and templates without testing them again, so they run
    // only on a sound tree.
    if (checker.CheckTree()) {
      checker.CheckMainPath(arrival);
      checker.CheckConnections();
      checker.CheckBranches();
      checker.CheckTemplates();
      checker.CheckOverlaps();
      if (limitRepeats && rules.MaxDeadEndRepeats > 0) checker.CheckRepeats();
    }
    return checker._broken;
  }

 private:
  LayoutChecker(const Layout& layout, const GenerationRules& rules) : _layout(layout), _rules(rules) {}

  // The values are evaluated even if the rule holds, so a call must not pass one that is valid
  // only in the failing case.
  template <class... T> void Expect(bool holds, fmt::format_string<T...> rule, T&&... values) {
    if (!holds) _broken.push_back(fmt::format(rule, std::forward<T>(values)...));
  }
  // A negative index becomes a huge size_t, so at() throws instead of reading outside the list.
  const PlacedBlock& At(int index) const { return _layout.Blocks.at(size_t(index)); }
  static const LayoutConnector& Opening(const PlacedBlock& block, int number) {
    return block.Block->Connectors.at(size_t(number));
  }

  // Returns false if anything is wrong with the tree of blocks, since the other rules can't be checked then.
  bool CheckTree() {
    std::set<Guid> guids;
    std::vector<int> depthFirst;
    for (int i = 0; i < int(_layout.Blocks.size()); ++i) {
      const PlacedBlock& block = At(i);
      // A missing template is just noted here. The result of CheckTree then keeps the other checks
      // from dereferencing it.
      Expect(block.Index == i && block.Block, "#{} doesn't know its place or template", i);
      Expect(guids.insert(block.Guid).second, "#{} shares its GUID", i);
      if (i == 0) {
        Expect(block.ParentIndex == -1 && block.Depth == 0 && block.TreeAddress == "0", "the start is no root");
        continue;
      }
      // This must stop at once, since the parent is looked up right below. Requiring a smaller
      // index also means that following parents always ends at the start.
      if (block.ParentIndex < 0 || block.ParentIndex >= i) {
        _broken.push_back("a block comes before its parent");
        return false;
      }
      const PlacedBlock& parent = At(block.ParentIndex);
      Expect(block.Depth == parent.Depth + 1, "#{} has a wrong depth", i);
      // An address lists the connectors on the way from the start: a block on connector 2 of the
      // start is "0.2", and one on connector 1 of that block is "0.2.1".
      Expect(block.TreeAddress == parent.TreeAddress + "." + std::to_string(block.ParentConnector),
             "#{} has a wrong address", i);
      Expect(std::ranges::count(parent.Children, i) == 1, "#{} isn't among its parent's children", i);
    }
    if (_layout.Blocks.empty()) {
      _broken.push_back("no blocks");
      return false;
    }

    // Walks the tree with a stack of its own and notes the order of the visits.
    std::vector<int> open{0};
    while (!open.empty()) {
      int index = open.back();
      open.pop_back();
      depthFirst.push_back(index);
      std::vector<int> children = At(index).Children;
      Expect(std::ranges::is_sorted(children, {}, [&](int child) { return At(child).ParentConnector; }),
             "#{} has unsorted children", index);
      // Children go onto the stack in reverse, so that the first one is taken off next and its
      // whole branch comes before its siblings.
      open.insert(open.end(), children.rbegin(), children.rend());
    }
    // Blocks must be numbered in the order of the walk: if the start has children 1 and 3, and 1
    // has child 2, the walk gives 0, 1, 2, 3. Comparing the sizes catches blocks it didn't reach.
    Expect(std::ranges::is_sorted(depthFirst) && depthFirst.size() == _layout.Blocks.size(),
           "the blocks aren't depth first");
    return _broken.empty();
  }

  void CheckMainPath(StagePassage arrival) {
    auto only = [&](BlockRole role, int index) {
      // The test for a negative index has to come before At, which would throw.
      Expect(std::ranges::count(_layout.Blocks, role, &PlacedBlock::Role) == 1 && index >= 0 && At(index).Role == role,
             "there isn't just one block of role {}", int(role));
    };
    only(BlockRole::Start, _layout.StartIndex);
    only(BlockRole::End, _layout.EndIndex);
    only(BlockRole::Exit, _layout.ExitIndex);
    // The lines below look up the end and exit blocks by index, so they need all three to be
    // there.
    if (!_broken.empty()) return;

    Expect(_layout.StartIndex == 0 && At(0).Offset == Int3(), "the start isn't at the origin");
    Expect(At(0).Block->Passage == arrival, "the start doesn't suit the arrival");
    Expect(At(_layout.ExitIndex).ParentIndex == _layout.EndIndex, "the exit isn't behind the end block");
    // With the line above, this makes the exit the end block's one child.
    Expect(At(_layout.EndIndex).Children.size() == 1 && At(_layout.ExitIndex).Children.empty(),
           "something grows from the end");

    std::set<int> path;
    // The walk goes from the exit up to the start, whose parent index of -1 ends the loop.
    for (int i = _layout.ExitIndex; i >= 0; i = At(i).ParentIndex) path.insert(i);
    for (const PlacedBlock& block : _layout.Blocks)
      Expect(block.IsOnMainPath == path.contains(block.Index), "#{} is wrong about the main path", block.Index);
    // The path length counts rooms including the start, and a maximum below 1 means no limit. With
    // a length of 5 and a maximum of 3 there are 3 rooms, so 5 blocks with the end and the exit. A
    // length of 0 still leaves the start.
    int rooms = std::max(1, _rules.MaxBlocks >= 1 ? std::min(_rules.PathLength, _rules.MaxBlocks) : _rules.PathLength);
    Expect(int(path.size()) == rooms + 2, "the main path has {} blocks, not {}", path.size(), rooms + 2);
  }

  void CheckConnections() {
    // Holds pairs of block index and connector number. It is filled for each link and then shows
    // which exits stayed open.
    std::set<std::pair<int, int>> used;
    for (const PlacedBlock& block : _layout.Blocks) {
      if (block.ParentIndex < 0) continue;
      const PlacedBlock& parent = At(block.ParentIndex);
      const LayoutConnector &out = Opening(parent, block.ParentConnector), &in = Opening(block, block.EntryConnector);
      Expect(out.Flags != ConnectorFlags::Entrance && out.Flags != ConnectorFlags::None, "#{} hangs from no exit",
             block.Index);
      Expect(in.Flags != ConnectorFlags::Exit && in.Flags != ConnectorFlags::None, "#{} is entered by no entrance",
             block.Index);
      // Connector positions are relative to their block, so both offsets are added before
      // comparing. The two openings must meet exactly, without tolerance.
      Expect(out.Position.X + parent.Offset.X == in.Position.X + block.Offset.X &&
                 out.Position.Y + parent.Offset.Y == in.Position.Y + block.Offset.Y &&
                 out.Position.Z + parent.Offset.Z == in.Position.Z + block.Offset.Z,
             "#{} is apart from its parent", block.Index);
      // Openings must look at each other: a difference of 2 pairs 0 with 2 and 1 with 3.
      Expect(std::abs(int(out.Facing) - int(in.Facing)) == 2, "#{} doesn't face its parent", block.Index);
      // A link takes up a connector on both sides, so an entrance can't serve as an exit to a
      // child as well.
      Expect(used.emplace(parent.Index, block.ParentConnector).second &&
                 used.emplace(block.Index, block.EntryConnector).second,
             "#{} uses a connector twice", block.Index);
    }
    // Every way out of a room leads somewhere.
    for (const PlacedBlock& block : _layout.Blocks)
      for (int i = 0; i < int(block.Block->Connectors.size()); ++i)
        if ((block.Role == BlockRole::Start || block.Role == BlockRole::WalkThrough) && Opening(block, i).IsExit())
          Expect(used.contains({block.Index, i}), "exit {} of #{} is open", i, block.Index);
  }

  void CheckBranches() {
    int rooms = 0;
    for (const PlacedBlock& block : _layout.Blocks) {
      bool isRoom = block.Role == BlockRole::Start || block.Role == BlockRole::WalkThrough;
      rooms += isRoom;
      // Side branches are held to this too. With a path length of 4, walk-through rooms lie at
      // depths 1 to 3, as the end block of a full path is at 4.
      if (block.Role == BlockRole::WalkThrough)
        Expect(block.Depth < std::max(1, _rules.PathLength), "#{} is too deep", block.Index);
      // The end block is exempt because the exit hangs from it.
      if (!isRoom && block.Role != BlockRole::End) Expect(block.Children.empty(), "dead end #{} leads on", block.Index);
    }
    Expect(_rules.MaxBlocks < 1 || rooms <= _rules.MaxBlocks, "{} rooms are more than {}", rooms, _rules.MaxBlocks);
    // The minimum counts all blocks but the start, dead ends included, whereas the maximum above
    // counts only rooms.
    int others = int(_layout.Blocks.size()) - 1;
    Expect(others >= _rules.MinBlocks, "{} blocks are less than {}", others, _rules.MinBlocks);
  }

  void CheckTemplates() {
    std::set<std::string> specials;
    for (const SpecialRoomRule& rule : _rules.SpecialRooms) specials.insert(rule.Blocks.begin(), rule.Blocks.end());
    // Roles without a list here can be filled only from the special rooms.
    std::map<BlockRole, const std::vector<std::string>*> lists{{BlockRole::Start, &_rules.StartBlocks},
                                                               {BlockRole::WalkThrough, &_rules.WalkThroughBlocks},
                                                               {BlockRole::DeadEnd, &_rules.DeadEndBlocks},
                                                               {BlockRole::End, &_rules.EndBlocks},
                                                               {BlockRole::Exit, &_rules.ExitBlocks}};
    for (const PlacedBlock& block : _layout.Blocks) {
      bool mayBeSpecial =
          block.Role != BlockRole::Start && block.Role != BlockRole::End && block.Role != BlockRole::Exit;
      // The role is looked up first, because operator[] would add a null pointer for a missing
      // one, which would then be dereferenced.
      bool listed = lists.contains(block.Role) && std::ranges::count(*lists[block.Role], block.Block->PrefabGuid);
      bool special = mayBeSpecial && specials.contains(block.Block->PrefabGuid);
      Expect(listed || special, "#{} isn't among the blocks of its role", block.Index);
      // A special room may stand in for a walk-through room or dead end, but in a role without a
      // list it must have been made for that role.
      if (!lists.contains(block.Role))
        Expect(block.Role == block.Block->Role, "#{} plays another special role", block.Index);
    }
    for (const SpecialRoomRule& rule : _rules.SpecialRooms) {
      auto isCopy = [&](const PlacedBlock& block) {
        return std::ranges::count(rule.Blocks, block.Block->PrefabGuid) > 0;
      };
      // The limit holds for the rule as a whole: if it lists two templates, one copy of each is
      // already too many.
      Expect(std::ranges::count_if(_layout.Blocks, isCopy) <= 1, "a special room is there twice");
    }
  }

  void CheckOverlaps() {
    auto apart = [&](int min, int max, int otherMin, int otherMax) {
      // Ranges may overlap by up to the tolerance. For 0 to 1000 and 990 to 2000 the overlap is
      // 10, which passes if the tolerance is at least 10. Ranges with a gap give a negative
      // number.
      return std::min(max, otherMax) - std::max(min, otherMin) <= _rules.OverlapToleranceMm;
    };
    // Two boxes collide if they overlap on each axis. With anyHeight the vertical axis is left
    // out, so a block above another counts as a collision.
    auto collide = [&](const PlacedBlock& a, const auto& ofA, const PlacedBlock& b, const auto& ofB, bool anyHeight) {
      for (const LayoutBox& one : ofA)
        for (const LayoutBox& two : ofB) {
          Int3 p = a.Offset, q = b.Offset;
          if (!apart(one.Min.X + p.X, one.Max.X + p.X, two.Min.X + q.X, two.Max.X + q.X) &&
              !apart(one.Min.Z + p.Z, one.Max.Z + p.Z, two.Min.Z + q.Z, two.Max.Z + q.Z) &&
              (anyHeight || !apart(one.Min.Y + p.Y, one.Max.Y + p.Y, two.Min.Y + q.Y, two.Max.Y + q.Y)))
            return true;
        }
      return false;
    };
    for (const PlacedBlock& a : _layout.Blocks)
      for (const PlacedBlock& b : _layout.Blocks) {
        if (a.Index == b.Index) continue;
        // Bodies collide both ways, so each pair is tested once. Clearance isn't mutual, so the
        // check after it runs for both orders.
        if (a.Index < b.Index)
          Expect(!collide(a, a.Block->Boxes, b, b.Block->Boxes, _rules.NoStacking), "#{} and #{} collide", a.Index,
                 b.Index);
        Expect(!collide(a, a.Block->SpacerBoxes, b, b.Block->Boxes, false), "#{} stands in the clearance of #{}",
               b.Index, a.Index);
      }
  }

  void CheckRepeats() {
    std::map<std::string, int> copies;
    for (const PlacedBlock& block : _layout.Blocks) {
      // Caps may repeat freely, so they aren't counted.
      if (block.Role != BlockRole::DeadEnd || block.Block->IsCap) continue;
      std::string room = block.Block->Name;
      size_t hyphen = room.rfind('-');
      // Numbered variants count as one room: "crypt-12" becomes "crypt", while "crypt-", "crypt-a"
      // and "crypt-1b" keep their names.
      if (hyphen != room.npos && hyphen + 1 < room.size() &&
          room.find_first_not_of("0123456789", hyphen + 1) == room.npos)
        room.resize(hyphen);
      ++copies[room];
    }
    for (auto& [room, count] : copies) Expect(count <= _rules.MaxDeadEndRepeats, "{} is there {} times", room, count);
  }

  // Both are references, so the layout and the rules must outlive the checker.
  const Layout& _layout;
  const GenerationRules& _rules;
  std::vector<std::string> _broken;
};
