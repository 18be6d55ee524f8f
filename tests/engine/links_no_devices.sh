#!/usr/bin/env bash
# The simulation runs where there is no display, graphics card or sound card: its program must not ask for their libraries.
set -euo pipefail
needed=$(readelf -d "$1" | grep NEEDED)
if grep -iE 'lib(SDL|GL|EGL|epoxy|openal|X11|wayland)' <<<"$needed"; then
  echo "$1 needs libraries of devices" >&2
  exit 1
fi
