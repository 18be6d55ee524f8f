#!/usr/bin/env bash
# Forms that would dangle at run time: the compiler must refuse each file here with the error in its first line.
# Usage: refused.sh COMPILER
set -u
here=$(cd "$(dirname "$0")" && pwd)
check=("$1" -std=c++23 -Wall -Wextra -Werror -fsyntax-only -I "$here/../../../..")
out=$(mktemp -d)
trap 'rm -rf "$out"' EXIT

"${check[@]}" -x c++ "$here/cast.hpp" || { echo "cast.hpp must compile"; exit 1; }
try() {
  words=$(sed -n '1s,^// Compiler error: ,,p' "$1")
  name=$(basename "$1" .cpp)
  if [ -z "$words" ]; then echo "names no compiler error in its first line: $name" >"$out/$name"
  elif errors=$("${check[@]}" "$1" 2>&1); then echo "accepted: $name" >"$out/$name"
  elif ! grep -qF "$words" <<<"$errors"; then { echo "refused for another reason: $name"; grep -m2 'error:' <<<"$errors"; } >"$out/$name"
  fi
}
for file in "$here"/*.cpp; do
  while [ "$(jobs -r | wc -l)" -ge 8 ]; do wait -n; done
  try "$file" &
done
wait
cat "$out"/* 2>/dev/null && exit 1
echo "$(ls "$here"/*.cpp | wc -l) forms refused"
