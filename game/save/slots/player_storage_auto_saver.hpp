// Loads a slot's file at the start, writes it shortly after every change, and counts the play time into it.
#pragma once
#include <memory>
#include <optional>

#include "game/core/local_storage.hpp"
#include "game/core/properties_container.hpp"
#include "game/save/slots/local_auto_saver.hpp"
#include "game/save/slots/save_device.hpp"

class ObservableTreeSerializer;

class PlayerStorageAutoSaver final : public ILocalAutoSaver {
 public:
  static constexpr double SaveThreshold = 5;           // seconds after the last change,
  static constexpr double SaveDeadlineThreshold = 15;  // but no more after the first one that isn't saved

  PlayerStorageAutoSaver(std::unique_ptr<ILocalStorage> storage, Ptr<PropertiesContainer> tree,
                         ObservableTreeSerializer& serializer, SaveDevice device);

  const std::string& Id() const override;
  bool IsInitialized() const { return _isInitialized; }  // the load has ended, well or not

  Task<> ResolveGameOpenAsync() override;
  Task<> DeleteSaves() override;
  Task<> TriggerSave() override;
  Task<> ForceSave() override { return SaveAsync(); }
  void SaveImmediate() override;

 private:
  class WriteGate;
  struct Snapshot {
    int Number;
    std::string Text;
  };

  void FinishLoading(const std::string& failure, SaveRecovery recovery);
  void ReportRecovery(SaveRecovery recovery) const;
  void OnTreeOverridden(PropertiesContainer& tree);
  void Subscribe();

  bool CanSave() const { return _isInitialized && IsEnabled; }
  void MarkDirty();
  void ScheduleSave();
  Task<> SaveAsyncDelayed();
  Task<> SaveAsync();
  Snapshot TakeSnapshot();

  void AccrueUnsavedPlayTime();
  void AddPlayTime(TimeSpan played);
  void RestartPlayTime();
  double SecondsPlayed() const;  // that aren't in the tree yet

  const std::shared_ptr<WriteGate> _writeGate;  // a worker may use it a little longer
  const Ptr<PropertiesContainer> _tree;
  ObservableTreeSerializer& _serializer;
  const SaveDevice _device;

  Task<> _lastSaveTask, _lastWrite;
  double _saveTargetTime = 0;
  std::optional<double> _saveDeadlineTime;
  struct {
    double Real = 0, Frames = 0;
  } _playedSince;  // on both clocks
  int _snapshotVersion = 0;
  bool _dirty = false;
  bool _skipSave = false;  // the saver itself changes the tree
  bool _loadBegun = false, _isInitialized = false;
};
