/*
 * Ends a lent sound: the flag is set and the source stopped before the listeners of Disposed run.
 */
#include "game/audio/custom_audio_source_3d.hpp"

#include "engine/data/types.hpp"
#include "engine/sound/sound_source.hpp"

REGISTER_TYPE(CustomAudioSource3D);

void CustomAudioSource3D::Describe(Fields& f) { f("source", _source, Fill::Self); }

void CustomAudioSource3D::Dispose() {
  IsDisposed = true;
  if (_source) _source->Stop();
  Disposed.RaiseLogged(*this);
}
