#!/bin/sh
# hash_packages_headers.sh FILE COMPILER... HEADER
#
# Keeps in FILE the compiler's version and the hashes of all that HEADER includes from packages. Writes it only when one
# of them has changed.
set -e
file=$1
shift
version=$("$1" --version | head -n 1)
grep -qsxF "$version" "$file" && sha256sum --check --status "$file" 2>/dev/null && exit

includes=$("$@" -M)
hashes=$(sha256sum $(echo "$includes" | grep -oE '(^| )/usr/[^ ]*'))
printf '%s\n' "$version" "$hashes" >"$file"
