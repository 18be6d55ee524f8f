// The files of all slots. They change together or not at all, so that after a crash they show one moment of the game:
// what one slot gave, the other has got.
#pragma once
#include <atomic>
#include <filesystem>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "game/core/local_storage.hpp"

// All but Add may be called on any thread.
class JointFiles {
 public:
  struct Moment {
    int Number = 0;  // of two moments only the later one counts
    struct Text {
      ILocalStorage* Slot;
      std::string Json;
    };
    std::vector<Text> Texts;  // of all slots that had unsaved changes
  };

  explicit JointFiles(const std::filesystem::path& folder) : _note(folder / "joint-save.txt") {}
  ILocalStorage& Add(std::unique_ptr<ILocalStorage> slot);

  void Write(const Moment& moment);  // throws if a file couldn't be written, and then all are as they were
  int Written() const { return _written; }

  void FinishWrite();                            // what a crash has interrupted; to be called before anything is loaded
  void Forget(ILocalStorage& slot, int moment);  // no write that is still under way brings its file back

 private:
  struct Slot {
    std::unique_ptr<ILocalStorage> File;
    int ForgottenUpTo = 0;
  };
  bool Counts(const Moment& moment, const Moment::Text& text) const;
  void UseNoted();

  const std::filesystem::path _note;  // names the files in which texts lie prepared: once it is there, those count
  std::mutex _lock;
  std::vector<Slot> _slots;
  std::atomic<int> _written = 0;
  bool _mayBeNoted = true;
};
