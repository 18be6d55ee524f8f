// Which markers the player has seen, in this attempt at a stage or in an earlier one at the same layout.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "game/dungeons/logic/map/map_markers.hpp"

// The seen markers of one dungeon in the save: for each block their keys, and the layout under which they were seen.
class IMapMemoryStore {
 public:
  virtual ~IMapMemoryStore() = default;
  virtual std::optional<std::string> LayoutOf(const Guid& block) const = 0;
  virtual void Reset(const Guid& block, std::string_view layout) = 0;  // forgets the block's markers
  virtual bool IsSeen(const Guid& block, std::string_view key) const = 0;
  virtual void MarkSeen(const Guid& block, std::string_view key) = 0;
};

class MapMemory {
 public:
  static std::string LayoutKey(uint64_t layoutHash);
  static std::string IdOf(const Guid& block, std::string_view key);

  bool HasPlan() const { return _store != nullptr; }
  bool InAttempt() const { return _inAttempt; }

  void Begin(std::unique_ptr<IMapMemoryStore> store, std::string layout);
  void End();     // the map still shows what was seen
  void Forget();  // the map shows no markers any more

  bool Notice(const Guid& block, std::string_view key);  // true the first time in an attempt
  int NoticeAll(std::span<const MapMarker> markers, const std::function<bool(const Guid& block)>& reveals);

  bool SeenThisAttempt(const Guid& block, std::string_view key) const;
  bool SeenBefore(const Guid& block, std::string_view key) const;
  MapMarkerLook Look(const Guid& block, std::string_view key, bool usedThisAttempt) const;

 private:
  std::unique_ptr<IMapMemoryStore> _store;
  std::string _layout;
  bool _inAttempt = false;
  std::set<std::string> _attempt;
};
