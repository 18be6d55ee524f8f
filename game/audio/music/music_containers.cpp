/*
 * Registers both asset types and describes their one field, a clip reference or a list.
 */
#include "game/audio/music/music_containers.hpp"

#include "engine/sound/sound_clip.hpp"

REGISTER_TYPE(SingleMusicContainer);
REGISTER_TYPE(PlaylistMusicContainer);

void SingleMusicContainer::Describe(Fields& f) { f("clip", Clip); }
void PlaylistMusicContainer::Describe(Fields& f) { f("clips", Clips); }
