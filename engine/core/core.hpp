// The basics of the core: references, shared objects, routines, callbacks and events. README.md explains their rules.
#pragma once
#include "engine/core/completion_source.hpp"
#include "engine/core/event.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/core/posted_event.hpp"
#include "engine/core/tags.hpp"
#include "engine/core/wait.hpp"
