"""Fails when a module includes a folder that the layers do not allow it.

check_includes.py SRC STAMP MODULE OWN,FOLDERS ALLOWED,FOLDERS
"""
import os
import re
import sys

src, stamp, module, own, allowed = sys.argv[1:]
allowed = tuple(folder + "/" for folder in allowed.split(","))
include = re.compile(r'\s*#\s*include\s*"([^"]+)"')
faults = []

for folder in own.split(","):
    for place, _, names in os.walk(os.path.join(src, folder)):
        for name in sorted(names):
            if name.startswith(".") or not name.endswith((".h", ".cpp")):
                continue
            path = os.path.join(place, name)
            with open(path, encoding="utf-8") as text:
                for number, line in enumerate(text, 1):
                    found = include.match(line)
                    if found and not found[1].startswith(allowed):
                        faults.append(f'{path}:{number}: error: {module} may not include "{found[1]}"')

if faults:
    sys.exit("\n".join(faults))
with open(stamp, "w", encoding="utf-8"):
    pass
