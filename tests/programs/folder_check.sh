#!/usr/bin/env bash
# The project builds in a folder whose name is as people write it, and where the system's encoding can't read it. A file
# of the game is compiled there, with all that comes before it.
set -euo pipefail
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
export LC_ALL=C PYTHONUTF8=0

fail() { echo "folder_check: $*"; exit 1; }
compile() { ninja src/CMakeFiles/game.dir/main.cpp.o | tee steps; }

project=$folder/"Jörg & Ann's games (1)"
mkdir "$project"
ln -s "$PWD"/{CMake*,bench,cmake,src,tests} "$project"
cd "$project"
cmake --preset release
cd build
ninja -t commands | bash -n

compile
! grep Linking steps || fail "the game's files wait for its libraries"
compile
grep -q "no work to do" steps || fail "each build would compile all anew"
