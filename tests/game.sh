#!/usr/bin/env bash
# Plays the real game without a screen, inside its Java application and against the servers: BUILD
set -euo pipefail
build=$1 folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
# The Java machine loads the library late, which the sanitizers allow only where they are there from the start. It needs the
# fault signals for itself.
export ASAN_OPTIONS=handle_segv=0:handle_sigfpe=0:detect_leaks=0
LD_PRELOAD=$(ldd "$build/libgame.so" | awk '/lib(asan|ubsan|tsan)/ {printf "%s ", $3}')
play() {  # NAME OPTIONS
  GAME_FOLDER=$folder/$1 LD_PRELOAD=$LD_PRELOAD ./play --built "$build" --offscreen "${@:2}"
}

enter() {  # ROLE, as the server chooser shows it, and what leads from there to the city
  play road --set platformAccount=traveller --set isDebugAble=true --do - <<end
until "Welcome to the Warring Kingdoms." 180
shot $folder/shot.png
tap "Close"
until "The harvest festival has begun." 90
tap "Close"
wait 1
tap "$1"
${2-}
until CCMainCtiyScene 90
end
}
create='until g6_6_1.png 90
wait 1.5
tap 283 182
until Lusu 90
tap 400 30'
{ enter New "$create" && enter Lusu; } >"$folder/log" 2>&1 &  # at the second start he is known
road=$!
play debug --debug --size 1280x720 --do - <<end &
until CCMainCtiyScene 90
end
debug=$!
! play errors --do - <<<'until nothing 0' 2>"$folder/errors"
grep -q 'line 1: until nothing 0' "$folder/errors"
wait "$debug"
wait "$road" || { tail -n 50 "$folder/log"; exit 1; }
[[ $(stat -c %s "$folder/shot.png") -gt 2000 ]]

# Neither the diagnostic log nor the preferences hold a secret as it is.
secrets=$(sed -nE 's/^[a-z_]*(key|password|signing|digits|suffix)[a-z_]* = //p' content/settings.ini)
grep -q 'Connect Server' "$folder/log"
grep -q 'getVornPw=sealed:' "$folder/road/preferences"
if grep -F "$secrets" "$folder/log" "$folder/road/preferences"; then exit 1; fi
