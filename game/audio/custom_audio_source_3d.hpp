// A source that the sound manager lends out for one sound.
#pragma once
#include "engine/scene/component.hpp"

class SoundSource;

class CustomAudioSource3D : public Component {
 public:
  SoundSource& Source() const { return *_source; }

  // Stops the sound and hands the source back. Only this ends a looped one.
  void Dispose();
  Event<CustomAudioSource3D&> Disposed;
  bool IsDisposed = false;

  bool ReleaseDelayed = false;  // its pool disposes it after RemainingLifetime
  bool IsLifetimeUnscaled = false;
  float RemainingLifetime = 0;

  void Describe(Fields& f) override;

 private:
  Ref<SoundSource> _source;
};
