#!/usr/bin/env bash
# predicted_casting.sh PROGRAM NM: it must work, and have no system of the battle in it but its own.
set -euo pipefail
"$1"
systems=$("$2" -C "$1" | grep -o '[^ ]*::OnUpdate()')
grep -q 'PredictedCasting' <<<"$systems"
! grep '^Mechanic::Battle' <<<"$systems"
