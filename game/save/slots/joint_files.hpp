// The save files of all slots. They change together or not at all, so that they show the same moment of the game even
// after a crash: an item that was moved from one slot to another is never in both files or in neither.
#pragma once
#include <atomic>
#include <filesystem>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "game/core/local_storage.hpp"

// All functions except Add may be called on any thread.
class JointFiles {
 public:
  struct Moment {
    int Number = 0;  // a moment isn't written after a later one
    struct Text {
      ILocalStorage* Slot;
      std::string Json;
    };
    std::vector<Text> Texts;  // of all slots that had unsaved changes
  };

  explicit JointFiles(const std::filesystem::path& folder) : _note(folder / "joint-save.txt") {}
  ILocalStorage& Add(std::unique_ptr<ILocalStorage> slot);

  void Write(const Moment& moment);  // throws if a file can't be written; the saves stay consistent
  int Written() const { return _written; }

  void FinishWrite();                            // ends a write that a crash has interrupted; call it before loading
  void Forget(ILocalStorage& slot, int moment);  // moments up to this number no longer write the slot's file

 private:
  struct Slot {
    std::unique_ptr<ILocalStorage> File;
    int ForgottenUpTo = 0;
  };
  bool Counts(const Moment& moment, const Moment::Text& text) const;
  void UseNoted();

  const std::filesystem::path _note;  // lists the prepared files: once this note exists, they are the saves
  std::mutex _lock;
  std::vector<Slot> _slots;
  std::atomic<int> _written = 0;
  bool _mayBeNoted = true;
};
