// Lets the savers of all slots write as one: whichever of them asks, what is unsaved in the others goes along.
#pragma once
#include "engine/core/task.hpp"
#include "game/save/slots/joint_files.hpp"

class PlayerStorageAutoSaver;

class JointSaves : public Entity {
 public:
  explicit JointSaves(const std::filesystem::path& folder) : _files(std::make_shared<JointFiles>(folder)) {}
  ILocalStorage& Join(PlayerStorageAutoSaver& saver, std::unique_ptr<ILocalStorage> file);
  void FinishInterrupted();  // once all have joined, and before any of them loads

  // What couldn't be written is tried again some seconds later.
  Task<> Save();   // on a worker
  bool SaveNow();  // on the disk when this returns, if that is true

  bool IsWritten(int moment) const { return moment <= _files->Written(); }
  bool HasFailed() const { return _hasFailed; }                     // the last time
  Task<> LastWrite();                                               // ends with it, well or not
  void Forget(ILocalStorage& file);                                 // no save until now brings it back any more
  TimeSpan PlayTimeWithout(const PropertiesContainer& tree) const;  // of all others together

 private:
  JointFiles::Moment TakeMoment();
  void NoteEnd(bool hasFailed);

  const std::shared_ptr<JointFiles> _files;  // a worker may use them a little longer
  std::vector<PlayerStorageAutoSaver*> _savers;
  Task<> _lastWrite;
  int _moments = 0;
  bool _hasFailed = false;
};
