"""Every file and folder that the handbook names exists. Of a path its end is enough, as the pages shorten them."""

import re
import subprocess
import sys
from pathlib import Path

NAMED = re.compile(r"`(\w[\w./#-]*(?:/|\w\.(?:asset|blueprint|cpp|csv|h|md|py|scene|sh|shader|txt)))`")
# what programs make, and what stands for any name
OTHER = re.compile(r"^(build|data|cache|player-files|internal)/|^failed\.txt$|NAME|KIND|FLAG")

known = set()
for file in subprocess.check_output(["git", "ls-files"], text=True).splitlines():
    parts = file.split("/")
    known.update("/".join(parts[start:end]) for end in range(1, len(parts) + 1) for start in range(end))

missing = [f"{page}:{number}: there is no {path}"
           for page in [Path("README.md"), *sorted(Path("docs").glob("*.md"))]
           for number, line in enumerate(page.read_text().splitlines(), 1)
           for path in NAMED.findall(line)
           if path.rstrip("/") not in known and not OTHER.search(path)]
sys.exit("\n".join(missing) or 0)
