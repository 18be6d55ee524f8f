// Writes all slots together: when one saver saves, the unsaved changes of the other slots are written too.
#pragma once
#include "engine/core/task.hpp"
#include "game/save/slots/joint_files.hpp"

class PlayerStorageAutoSaver;

class JointSaves : public Entity {
 public:
  explicit JointSaves(const std::filesystem::path& folder) : _files(std::make_shared<JointFiles>(folder)) {}
  ILocalStorage& Join(PlayerStorageAutoSaver& saver, std::unique_ptr<ILocalStorage> file);
  void FinishInterrupted();  // call it when all savers have joined, before any of them loads

  // Write all unsaved changes. If that fails, it is tried again some seconds later.
  Task<> Save();   // on a worker
  bool SaveNow();  // blocks; returns whether it succeeded

  bool IsWritten(int moment) const { return moment <= _files->Written(); }
  bool HasFailed() const { return _hasFailed; }                     // whether the last write failed
  Task<> LastWrite();                                               // ends when the last write ends, even if it fails
  void Forget(ILocalStorage& file);                                 // saves that began earlier no longer write the file
  TimeSpan PlayTimeWithout(const PropertiesContainer& tree) const;  // the play time of all other slots together

 private:
  JointFiles::Moment TakeMoment();
  void NoteEnd(bool hasFailed);

  const std::shared_ptr<JointFiles> _files;  // shared, since a worker may still use them after this object is destroyed
  std::vector<PlayerStorageAutoSaver*> _savers;
  Task<> _lastWrite;
  int _moments = 0;
  bool _hasFailed = false;
};
