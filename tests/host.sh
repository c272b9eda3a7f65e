#!/usr/bin/env bash
# Tests what the Java application saves, and what it passes to other programs. The argument of this script is the build
# folder.
set -euo pipefail
build=$1 folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
export GAME_FOLDER=$folder/device DISPLAY=:0 PATH=$folder:$PATH
java=$build/jdk/bin/java
"${java}c" -d "$folder" tests/host/Call.java
device() {  # calls a method of the Java application with these texts, and prints the result
  "$java" -Xshare:auto -XX:TieredStopAtLevel=1 -Dpackage="$build/package" -cp "$build/host:$folder" Call "$@"
}
expect() {  # compares a result with the expected text
  if [[ $1 != "$2" ]]; then
    printf '%q in place of %q\n' "$1" "$2" >&2
    exit 1
  fi
}

# Texts from the server can contain line breaks and backslashes. They must not change another preference.
storage=$(device getSdCardPath)
evil=$'1\rgetSdCardPath=/somewhere/\nisSmall=true\\n\\u0041=\r\n'
device setServerId "$evil"
device setDayOnelieTime "$evil" "$evil"
expect "$(device getServerId; echo .)" "$evil."
expect "$(device getDayOnelieTime "$evil"; echo .)" "$evil."
expect "$(device getSdCardPath)" "$storage"
expect "$(device isSmall)" false
echo 'getNickName=two\nlines, \u0041 = A' >>"$GAME_FOLDER/preferences"
expect "$(device getNickName)" $'two\nlines, A = A'

# A preference that is passed as `kept.NAME` must be saved.
"$java" -Dkept.getVornId=beginner -cp "$build/host:$folder" Call getServerId >"$folder/none"
expect "$(device getVornId)" beginner

# Passwords and tokens are encrypted in the preferences.
for name in setTempAccToken setAccpwd setQuoltaPwd setVornPw; do device $name "hidden=$name"; done
expect "$(device getVornPw)" hidden=setVornPw
if grep hidden "$GAME_FOLDER/preferences"; then exit 1; fi

# If a line or the key is damaged, all other preferences that aren't encrypted must survive. Afterwards, everything can
# be saved again.
id=$(device getDeveiceId)
printf 'getNickName=Li \xff\n' >>"$GAME_FOLDER/preferences"
printf short >"$GAME_FOLDER/key"
device setServerId 2
device setVornPw again
expect "$(device getDeveiceId) $(device getServerId) $(device getVornPw)" "$id 2 again"
# If the disk is full, the preferences stay as they were, and no temporary file is left.
before=$(ls "$GAME_FOLDER")
(ulimit -f 0; device setServerId 3 2>/dev/null)
expect "$(device getServerId) $(ls "$GAME_FOLDER")" "2 $before"
# A file of the package that doesn't fit must not leave its old copy behind, because the game would prefer that copy.
device CopySingleFile UI/c_1.plist
cmp "$build/package/assets/UI/c_1.plist" "$storage/UI/c_1.plist"
(ulimit -f 0; device CopySingleFile UI/c_1.plist 2>/dev/null)
expect "$(ls "$storage/UI")" ''

# All users of the machine can see the arguments of a process. So an address with payment data must not be among them:
# the browser gets a file that only the player can read.
cat >"$folder/xdg-open" <<'end'
#!/usr/bin/env bash
echo "$*" >"$GAME_FOLDER/seen"
if [[ -e $1 ]]; then cat "$1" >"$GAME_FOLDER/page"; stat -c %a "$1" >"$GAME_FOLDER/rights"; fi
end
ln -s "$(type -P true)" "$folder/sleep"
chmod +x "$folder/xdg-open"
device toPay 'http://forum.host/thread-5-1-1.html'
expect "$(<"$GAME_FOLDER/seen")" http://forum.host/thread-5-1-1.html
device toPay 'http://pay.host/order?name=a"><b&privatefield=hidden'
if grep hidden "$GAME_FOLDER/seen"; then exit 1; fi
grep -qF 'url=http://pay.host/order?name=a&quot;>&lt;b&amp;privatefield=hidden"' "$GAME_FOLDER/page"
expect "$(<"$GAME_FOLDER/rights")" 600
if compgen -G "$GAME_FOLDER/*.html"; then exit 1; fi
