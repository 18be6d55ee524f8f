// Lets optional content (music, sounds, damage numbers) wait until the essential content is loaded.
#pragma once
#include "engine/core/completion_source.hpp"

class IDelayedNonMandatoryResourceLoadingAccessProvider {
 public:
  virtual ~IDelayedNonMandatoryResourceLoadingAccessProvider() = default;
  virtual bool CanLoad() const = 0;
  virtual Task<> WaitWhenCanLoadAsync() = 0;
  virtual void TrySetCanLoad(bool /*canLoad*/) {}  // does nothing unless the implementation can block loads
};

// Never blocks loads, since optional content is always on the device.
class DummyDelayedNonMandatoryResourceLoadingAccessProvider : public Entity,
                                                              public IDelayedNonMandatoryResourceLoadingAccessProvider {
 public:
  bool CanLoad() const override { return true; }
  Task<> WaitWhenCanLoadAsync() override { co_return; }
};

// For the web portal, where essential content needs all the bandwidth. Blocks loads until SetCanLoad(true) is called.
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
