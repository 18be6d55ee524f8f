// Lets optional loads wait until the essential ones are over: music, sounds, damage numbers.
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

// For the web portal, where the first scene needs the whole bandwidth. It starts shut, and stays open once opened.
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
