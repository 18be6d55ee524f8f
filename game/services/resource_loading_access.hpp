// The gate at which loads wait that the game can do without: music, sounds, the numbers of damage.
#pragma once
#include "engine/core/completion_source.hpp"

class IDelayedNonMandatoryResourceLoadingAccessProvider {
 public:
  virtual ~IDelayedNonMandatoryResourceLoadingAccessProvider() = default;
  virtual bool CanLoad() const = 0;
  virtual Task<> WaitWhenCanLoadAsync() = 0;
  virtual void TrySetCanLoad(bool /*canLoad*/) {}  // for gates that can be shut
};

// Always open: everything is on the device.
class DummyDelayedNonMandatoryResourceLoadingAccessProvider : public Entity,
                                                              public IDelayedNonMandatoryResourceLoadingAccessProvider {
 public:
  bool CanLoad() const override { return true; }
  Task<> WaitWhenCanLoadAsync() override { co_return; }
};

// The web portal's, where the first scene must not share the line. Shut at first; once opened, nobody waits again.
class VantrellDelayedNonMandatoryResourceLoadingAccessProvider
    : public Entity,
      public IDelayedNonMandatoryResourceLoadingAccessProvider {
 public:
  bool CanLoad() const override { return _canLoad; }
  Task<> WaitWhenCanLoadAsync() override { return _opened.Task(); }
  void TrySetCanLoad(bool canLoad) override { SetCanLoad(canLoad); }
  void SetCanLoad(bool canLoad) {
    _canLoad = canLoad;
    if (canLoad) _opened.TrySet();
  }

 private:
  bool _canLoad = false;
  CompletionSource<> _opened{this};
};
