"""Every file, folder and asset that the handbook names exists. Of a path its end is enough, as the pages shorten them."""

import re
import subprocess
import sys
from pathlib import Path

NAMED = re.compile(r"[`(](\w[\w./#-]*)[`)]")
# what programs make, what stands for any name, and examples
OTHER = re.compile(r"^(build|cache|data|internal|out|player-files)/|NAME|KIND|ADDRESS|WALK")
EXAMPLES = {"Grass.png", "Header/Back", "Scenes/TutorialMap", "Wear/Motions/Skills/Roll", "failed.png", "failed.txt"}

files = [Path(file) for file in subprocess.check_output(["git", "ls-files", "-co", "--exclude-standard"], text=True).splitlines()]
known, endings = set(EXAMPLES), {file.suffix for file in files if file.suffix}
for file in filter(Path.exists, files):
    for parts in file.parts, file.with_suffix("").parts:
        known.update("/".join(parts[start:end]) for end in range(1, len(parts) + 1) for start in range(end))

missing = [f"{page}:{number}: there is no {path}"
           for page in [Path("README.md"), *sorted(Path("docs").glob("*.md"))]
           for number, line in enumerate(page.read_text().splitlines(), 1)
           for path in NAMED.findall(line)
           if ("/" in path or Path(path).suffix in endings) and path.rstrip("/") not in known and not OTHER.search(path)]
sys.exit("\n".join(missing) or 0)
