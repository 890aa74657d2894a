#!/usr/bin/env bash
# Runs a test program of the thread sanitizer's build, brought up to date: tools/threaded.sh xmpp_tests
set -euo pipefail
[ -f build/threads/build.ninja ] || exit 77
cmake --build --preset threads --target "$1" >"build/threads/$1.log" 2>&1 || { tail -n 60 "build/threads/$1.log"; exit 1; }
exec "build/threads/$1"
