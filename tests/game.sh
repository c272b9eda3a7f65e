#!/usr/bin/env bash
# Plays the whole game without a window: the Java application, the game's library and the sample servers. The arguments
# are the build folder and the name of a part of this test, like "wars". The scripts in tests/game/ wait for changes on
# the screen, and not for a fixed time. So they also work on a slow machine.
set -euo pipefail
build=$1 folder=$(mktemp -d) servers=
finish() {
  local status=$?
  if [[ $servers ]] && kill "$servers"; then wait "$servers" || true; fi
  ((status == 0)) || tail -n 40 "$folder/log"
  rm -rf "$folder"
}
trap finish EXIT
export GAME_FOLDER=$folder/device GAME_SETTINGS=$folder/settings.ini GALLIUM_NOOP=1
mkdir "$GAME_FOLDER"
# Choose a time zone in which it is noon. Otherwise an invitation could cover the button that a script presses. For
# example, the servers call all players to the world boss at eight.
export TZ=NOON$(($(date -u +%-H) - 12))
# Several parts of this test may run at the same time. So each one gives its servers their own address.
sed "s/127\.0\.0\.1/127.2.$(($$ / 250 % 250)).$(($$ % 250 + 1))/g" content/settings.ini >"$GAME_SETTINGS"

play() {  # arguments: options of ./play; the script is read from standard input
  ./play --built "$build" --offscreen "$@" --do - >>"$folder/log" 2>&1
}
script() {  # prints the command `patience`, then the scripts with these names
  echo "patience ${PATIENCE-180}"
  for name; do cat "tests/game/$name.txt"; done
}

# The only part of this test that draws pictures. It also checks that ./play reports a failed script, and that the game
# offers an update.
start() {
  unset GALLIUM_NOOP
  { script && echo "until CCMainCtiyScene" && echo "shot $folder/shot.png"; } | play --debug --size 1280x720
  [[ $(stat -c %s "$folder/shot.png") -gt 20000 ]]
  if play <<<'until nothing 0'; then exit 1; fi
  grep -q 'line 1: until nothing 0' "$folder/log"
  script update | GALLIUM_NOOP=1 play --set getGameVersionName=1.7.0.0
  GALLIUM_NOOP=1 newGoods
  killed
}
# After the player has opened the arena's shop, an update gives the shop other goods. He must see them from then on.
newGoods() {
  local tables=package/assets/StaticData/StaticData_zh_CN
  script arena_shop | play --debug
  cp -rs "$(realpath "$build")/package" "$folder"
  cp --remove-destination "$build/$tables/ShopItem.xml" "$folder/$tables/ArenaShopItem.xml"
  for _ in 1 2; do
    { script arena_shop && echo 'until "Red gem"'; } | play --debug --package "$folder/package" --set isNeedCheck=1.7.4.0
  done
}
# If ./play gets a signal, the game must end, too, and without a crash.
killed() {
  mkfifo "$folder/commands"
  ./play --built "$build" --offscreen --debug --do - <"$folder/commands" >>"$folder/log" 2>&1 &
  local script=$! game
  exec {commands}>"$folder/commands"
  echo "tree $folder/started" >&"$commands"
  while [[ ! -e $folder/started ]]; do
    kill -0 "$script"
    sleep 0.2
  done
  game=$(pgrep -P "$script" java)
  kill "$script"
  wait "$script" || true
  if kill -0 "$game" 2>/dev/null || [[ -e hs_err_pid$game.log ]]; then exit 1; fi
}

beginner() {
  local device=(--set platformAccount=traveller --set isDebugAble=true)
  script greeting first_start | play "${device[@]}"
  script greeting second_start | play "${device[@]}"

  # No key or password of settings.ini may be readable in the log or in the preferences.
  secrets=$(sed -nE 's/^[a-z_]*(key|password|signing|digits|suffix)[a-z_]* = //p' content/settings.ini)
  grep -q 'Connect Server' "$folder/log"
  grep -q 'getVornPw=sealed:' "$GAME_FOLDER/preferences"
  if grep -F "$secrets" "$folder/log" "$GAME_FOLDER/preferences"; then exit 1; fi
}

# Plays as the veteran in the small edition, which downloads many of its pictures. No picture may be missing.
small() {
  script "$1" | play --as veteran --debug --set isSmall=true
  if grep -E '^(picture|frame) .* is missing' "$folder/log"; then exit 1; fi
}
places() { small places; }
towers() { small towers; }
wars() { small wars; }
reports() { small reports; }

serve() {
  exec {told}< <(exec "$build/peer" "$build/package/assets" </dev/null 2>>"$folder/log")
  servers=$!
  read -r -u "$told" _
}
# Restarts the servers during a war. The game must offer a new login, after which the player can continue.
war_fight() {
  serve
  exec {commands}> >(play --as veteran --no-peer)
  local game=$!
  { script greeting war_fight && echo "tree $folder/reached"; } >&"$commands"
  while [[ ! -e $folder/reached ]]; do
    kill -0 "$game"
    sleep 0.2
  done
  kill "$servers"
  wait "$servers" || true
  serve
  { script lost_connection && echo quit; } >&"$commands"
  wait "$game"
}

"$2"

# The log names the line of each server script that has failed.
if grep -E '\.lua:[0-9]+: ' "$folder/log"; then exit 1; fi
