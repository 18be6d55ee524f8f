#!/usr/bin/env bash
# The real program is played through the bridge: from the menu to the boar, to death at the camp and back, and then
# started again on the same saves. Usage: road.sh GAME
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
export GAME=$1 DATA=$(mktemp -d)
trap 'rm -rf "$DATA"' EXIT

play() {
  results=$("$here/../../../tools/play" "$here/$1" --fps 30 --seconds 7200 --set profile=test --set time-servers=device --set client-ads=local)
  [ "$(wc -l <<<"$results")" = "$(wc -l <"$here/$1")" ] || fail "one result for each command of $1"
  [ "$(grep -P '^\S+ fail ' <<<"$results" | cut -d' ' -f1 | xargs)" = "$2" ] || fail "only these to fail: $2"
}
expect() { grep -qP "^$1" <<<"$results" || fail "$1"; }
fail() { printf '%s\n\nexpected: %s\n' "$results" "$1"; exit 1; }

play first_day.cmd "failing hanging"
expect 'boot done .*in the main menu'
expect 'armed done Item-Xiphos in RightArm, Item-HealPotion in Potion'
expect 'open-bag done .*open windows: Inventory'
expect 'close-bag done .*in the world$'
expect 'open-again done .*open windows: Inventory'
expect 'back-out done .*in the world$'
expect 'boar done Boar is dead'
expect 'healed done ([4-9]\d|100) '
expect 'fall done .*died 1x and respawned'
expect 'back done 1 .*hero at \(-(28|30|32)\.\d, 4\.\d, -(29|30)\.\d\)'
expect 'poor done 0 '
expect "failing fail no teleport point 'Troy'"
expect 'hanging fail .*out of reach'  # behind the locked gate

play second_day.cmd ""
expect 'armed done Item-Xiphos in RightArm, Item-HealPotion in Potion'
expect 'deaths done 1 '
expect 'experience done [1-9]'
expect 'to-altar done reached'
expect 'owned done (?!.*Xiphos.*Xiphos).*Xiphos'  # the altar has no second one
