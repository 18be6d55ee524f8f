/*
 * Registers the component type; its behaviour is in the header.
 */
#include "game/audio/custom_audio_listener.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(CustomAudioListener);
