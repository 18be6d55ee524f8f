#!/usr/bin/env bash
# Ten minutes of random play on each seed, by hand: tests/game/road/random_play.sh build/debug/game 1 2 3
# It fails on an error in the log, a leak, a command that fails, and a hero who runs a minute without getting anywhere.
set -euo pipefail
root=$(cd "$(dirname "$0")/../../.." && pwd)
export GAME=$1; shift
points=(Grove Camp Graves Gate Fountain)

commands() {
  printf '%s\n' settle menu.play "seed $1" "give Item-Xiphos" "close-windows.auto on"
  for minute in {0..9}; do
    ((minute % 2)) || echo "teleport ${points[($1 + minute / 2) % 5]}"
    printf '%s\n' "wander 60" "attack 4" "press buttonNorth" "press buttonWest"
  done
  echo quit
}

for seed in "$@"; do
  results=$("$root/tools/play" <(commands "$seed" | nl -w1 -s' ') --fps 30 --set profile=test --set time-servers=device --set client-ads=local)
  ! grep -P '^\S+ fail |time is up\), ran 1?\d m' <<<"$results" || exit 1
  echo "seed $seed: ran $(grep -oP 'ran \K\d+' <<<"$results" | paste -sd+ | xargs -I{} bash -c 'echo $(({}))') m," \
    "died $(grep -c 'and respawned' <<<"$results" || true) times"
done
