// Loads a slot's file at the start, writes it shortly after every change, and counts the play time into it.
#pragma once
#include <memory>
#include <optional>

#include "game/core/properties_container.hpp"
#include "game/save/slots/joint_files.hpp"
#include "game/save/slots/local_auto_saver.hpp"
#include "game/save/slots/save_device.hpp"

class JointSaves;
class ObservableTreeSerializer;

class PlayerStorageAutoSaver final : public ILocalAutoSaver {
 public:
  static constexpr double SaveThreshold = 5;           // a save starts this many seconds after the last change,
  static constexpr double SaveDeadlineThreshold = 15;  // but at most this many after the first unsaved change

  PlayerStorageAutoSaver(JointSaves& joint, std::unique_ptr<ILocalStorage> file, Ptr<PropertiesContainer> tree,
                         ObservableTreeSerializer& serializer, SaveDevice device);

  const std::string& Id() const override { return _file.Id(); }
  bool IsInitialized() const { return _isInitialized; }  // loading has ended, successfully or not

  Task<> ResolveGameOpenAsync() override;
  Task<> LoadAnew() override;
  void BeginAnew() override;
  Task<> DeleteSaves() override;
  Task<> TriggerSave() override;
  Task<> ForceSave() override { return SaveAsync(); }
  bool SaveImmediate() override;
  bool KeepsChanges() override;
  bool IsFailing() const override;

  // For JointSaves.
  const PropertiesContainer& Tree() const { return *_tree; }
  bool IsUnsaved() const;  // whether there are changes that can be saved
  JointFiles::Moment::Text TakeSnapshot(int moment);
  void ScheduleSave();

 private:
  void FinishLoading(const std::string& failure, SaveRecovery recovery);
  void ReportRecovery(SaveRecovery recovery) const;
  void NoteDamage();
  void OnTreeOverridden(PropertiesContainer& tree);
  void Subscribe();
  void OnChanged();

  bool CanSave() const { return _isInitialized && IsEnabled; }
  Task<> SaveAsyncDelayed();
  Task<> SaveAsync();

  void AccrueUnsavedPlayTime();
  void AddPlayTime();
  TimeSpan PlayTimeNow() const;
  void RestartPlayTime();
  double SecondsPlayed() const;  // play time that isn't in the tree yet

  JointSaves& _joint;
  ILocalStorage& _file;
  const Ptr<PropertiesContainer> _tree;
  ObservableTreeSerializer& _serializer;
  const SaveDevice _device;

  Task<> _lastSaveTask;
  double _saveTargetTime = 0;
  std::optional<double> _saveDeadlineTime;
  struct {
    double Real = 0, Frames = 0;
  } _playedSince;                          // the start of the play time that isn't in the tree yet, on both clocks
  int _lastMoment = 0;                     // the last joint save that has taken a snapshot of this slot
  bool _dirty = false, _isPlayed = false;  // the tree has unsaved changes; some of them count as play
  bool _skipSave = false;                  // the saver itself is changing the tree
  bool _loadBegun = false, _isInitialized = false;
};
