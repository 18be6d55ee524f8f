/*
 * Checks that the placed blocks form one connected tree whose connectors really meet, and
 * describes each problem as text. CheckBlocks tests each block's link to its parent and records
 * the sound links as neighbours; CheckReach then walks these from the start and reports what it
 * can't reach. A block with a bad link is therefore often reported twice, once for the link and
 * once as unreachable. An empty list of problems means that the layout is connected.
 */
#include "game/dungeons/logic/layout/layout_connectivity.hpp"

#include <cstdlib>
#include <set>
#include <utility>

#include "engine/core/enum_names.hpp"

namespace {
// Indices of -1 mean "none" and count as outside the list.
template <class List> bool Has(const List& list, int index) { return index >= 0 && size_t(index) < list.size(); }

class ConnectivityCheck {
 public:
  ConnectivityCheck(const Layout& layout, int toleranceMm)
      : _layout(layout), _blocks(layout.Blocks), _toleranceMm(toleranceMm) {}

  std::vector<std::string> Run() {
    if (_blocks.empty())
      Report("empty layout");
    else if (!Has(_blocks, _layout.StartIndex))
      Report("start index {} is outside the layout", _layout.StartIndex);
    else
      CheckBlocks();
    // Moves the problems out, so a check object serves for one run only.
    return std::move(_problems);
  }

 private:
  void CheckBlocks() {
    // Holds sound links only, in both directions, so the walk can go from a parent to its
    // children.
    std::vector<std::vector<int>> neighbours(_blocks.size());
    for (int i = 0; i < int(_blocks.size()); ++i) {
      const PlacedBlock& placed = _blocks[size_t(i)];
      if (!placed.Block) {
        Report("#{} has no metadata", i);
        // Without metadata there are no connectors to compare. The block gets no link of its own,
        // so CheckReach reports it too unless it is the start.
        continue;
      }
      // A wrong index is reported but doesn't end the check of this block.
      if (placed.Index != i) Report("#{} {} carries index {}", i, placed.Block->Name, placed.Index);
      if (i == _layout.StartIndex) {
        if (placed.ParentIndex >= 0) Report("start #{} {} has a parent #{}", i, placed.Block->Name, placed.ParentIndex);
      } else if (IsLinked(placed)) {
        neighbours[size_t(i)].push_back(placed.ParentIndex);
        neighbours[size_t(placed.ParentIndex)].push_back(i);
      }
    }
    CheckReach(neighbours);
  }

  // Finds what the link checks can't: two blocks that name each other as parent may both have
  // sound links, yet no way leads to them from the start.
  void CheckReach(const std::vector<std::vector<int>>& neighbours) {
    std::vector<bool> reached(_blocks.size());
    std::vector<int> open{_layout.StartIndex};
    reached[size_t(_layout.StartIndex)] = true;
    while (!open.empty()) {
      int block = open.back();
      open.pop_back();
      for (int next : neighbours[size_t(block)])
        if (!reached[size_t(next)]) {
          // Marking a block when it is added, not when it is taken out, keeps it from being added
          // twice.
          reached[size_t(next)] = true;
          open.push_back(next);
        }
    }
    for (size_t i = 0; i < _blocks.size(); ++i)
      if (!reached[i])
        Report("#{} {} is not reachable from the start through matched connectors", i,
               _blocks[i].Block ? _blocks[i].Block->Name : "");
  }

  // Judges a link by whether CheckLink added a problem, so whatever is reported there also cuts
  // the link.
  bool IsLinked(const PlacedBlock& placed) {
    size_t problemsBefore = _problems.size();
    CheckLink(placed);
    return _problems.size() == problemsBefore;
  }

  // Returns early where going on would read a missing parent, missing metadata or a missing
  // connector. The later tests don't depend on each other, so one link can give several problems.
  void CheckLink(const PlacedBlock& placed) {
    auto name = [](const PlacedBlock& block) { return fmt::format("#{} {}", block.Index, block.Block->Name); };
    auto who = [&] { return name(placed); };
    int up = placed.ParentIndex, exitNumber = placed.ParentConnector, entryNumber = placed.EntryConnector;

    // A block that is its own parent is refused here, as it would link only to itself.
    if (!Has(_blocks, up) || up == placed.Index) {
      Report("{} has no valid parent ({})", who(), up);
      return;
    }
    const PlacedBlock& parent = _blocks[size_t(up)];
    if (!parent.Block) {
      Report("{}: parent #{} has no metadata", who(), up);
      return;
    }
    auto parentWho = [&] { return name(parent); };
    if (!Has(parent.Block->Connectors, exitNumber)) {
      Report("{}: parent connector {} does not exist on {}", who(), exitNumber, parentWho());
      return;
    }
    if (!Has(placed.Block->Connectors, entryNumber)) {
      Report("{}: entry connector {} does not exist", who(), entryNumber);
      return;
    }

    const LayoutConnector& exit = parent.Block->Connectors[size_t(exitNumber)];
    const LayoutConnector& entry = placed.Block->Connectors[size_t(entryNumber)];
    if (!exit.IsExit()) Report("{}: parent connector {} of {} is not an exit", who(), exitNumber, parentWho());
    if (!entry.IsEntrance()) Report("{}: entry connector {} is not an entrance", who(), entryNumber);
    if (!LayoutConnectivity::Matches(exit, parent.Offset, entry, placed.Offset, _toleranceMm))
      Report("{}: entry connector {} at {} facing {} does not meet connector {} of {} at {} facing {}", who(),
             entryNumber, (entry.Position + placed.Offset).ToString(), EnumName(entry.Facing), exitNumber, parentWho(),
             (exit.Position + parent.Offset).ToString(), EnumName(exit.Facing));
    // Entries and exits share one set. If block 2 is entered by connector 0, a child hanging from
    // the same connector 0 is reported, whichever of the two is checked first.
    if (!_used.emplace(up, exitNumber).second)
      Report("{}: connector {} of {} already leads to another block", who(), exitNumber, parentWho());
    if (!_used.emplace(placed.Index, entryNumber).second)
      Report("{}: entry connector {} is already used", who(), entryNumber);
  }

  template <class... T> void Report(fmt::format_string<T...> text, T&&... values) {
    _problems.push_back(fmt::format(text, std::forward<T>(values)...));
  }

  // Only references are held, so the layout must outlive the check.
  const Layout& _layout;
  const std::vector<PlacedBlock>& _blocks;
  int _toleranceMm;
  std::set<std::pair<int, int>> _used;  // connectors, by block and number
  std::vector<std::string> _problems;
};
}  // namespace

std::vector<std::string> LayoutConnectivity::Check(const Layout& layout, int toleranceMm) {
  return ConnectivityCheck(layout, toleranceMm).Run();
}

bool LayoutConnectivity::IsConnected(const Layout& layout, int toleranceMm) {
  return Check(layout, toleranceMm).empty();
}

bool LayoutConnectivity::Matches(const LayoutConnector& a, Int3 offsetA, const LayoutConnector& b, Int3 offsetB,
                                 int toleranceMm) {
  Int3 first = a.Position + offsetA, second = b.Position + offsetB;
  // The 64-bit parameters keep the difference of two distant coordinates from overflowing. The
  // limit is inclusive: with a tolerance of 1, 1000 and 1001 are near, but 1000 and 1002 aren't.
  auto near = [&](int64_t x, int64_t y) { return std::abs(x - y) <= toleranceMm; };
  // The tolerance holds for each axis by itself, not for the straight distance. Facings get none:
  // they must be exact opposites.
  return near(first.X, second.X) && near(first.Y, second.Y) && near(first.Z, second.Z) &&
         a.Facing == Opposite(b.Facing);
}
