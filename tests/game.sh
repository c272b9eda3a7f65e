#!/usr/bin/env bash
# Starts the real game without a screen, inside its Java application, and looks whether it draws and ends: BUILD JAVA_HOME
set -euo pipefail
build=$1 java=$2/bin/java
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
printf '%s\n' 'until CCGameLanch 20' "shot $folder/shot.png" 'until CCGameEnter 20' quit >"$folder/script"

export GAME_FOLDER=$folder/player SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
# The Java machine needs the fault signals for itself.
export ASAN_OPTIONS=handle_segv=0:handle_sigfpe=0:detect_leaks=0
sanitizers=$(ldd "$build/libgame.so" | awk '/lib(asan|ubsan|tsan)/ {printf "%s ", $3}')
LD_PRELOAD=$sanitizers "$java" -XX:TieredStopAtLevel=1 -cp "$build/host" com.vorn.pasko.rarozizaBV.Shell \
  "$build/libgame.so" "$build/package/" 800 480 "$folder/script" false
[[ $(stat -c %s "$folder/shot.png") -gt 2000 ]]
