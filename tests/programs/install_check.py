"""What operators install runs from any folder, without the source tree: install_check.py BUILD_FOLDER"""

import shutil
import socket
import subprocess
import sys
import tempfile
from pathlib import Path

sys.dont_write_bytecode = True
from running import Run, free_port

TOKEN = {"BATTLE_SERVER_AUTH_TOKEN": "of-the-fleet"}

with tempfile.TemporaryDirectory() as folder:
    root = Path(folder)
    for component in "game", "meta_server":
        subprocess.run(["cmake", "--install", sys.argv[1], "--prefix", root, "--component", component, "--strip"],
                       check=True, stdout=subprocess.DEVNULL)
    assert list(root.glob("data/Fonts/*.licence.txt")), "the fonts have no licences"

    # the unit that the guide gives for a fleet
    if shutil.which("systemd-analyze"):
        unit = root / "battle-server@5001.service"
        guide = Path("docs/server.md").read_text()
        unit.write_text(guide.split("```ini\n")[1].split("```")[0].replace("/opt/zarvik", folder))
        subprocess.run(["systemd-analyze", "verify", unit], check=True)

    home = {"HOME": folder, **TOKEN}
    with Run(root / "meta_server", "--port", 0, environment=home) as meta:
        meta.wait_for("listening on")
        port = meta.output().split("listening on 127.0.0.1:")[1].split()[0]
        with Run(root / "game", "--serverPort", free_port(socket.SOCK_DGRAM), "--metaIp", "127.0.0.1", "--metaPort",
                 port, environment=home):
            meta.wait_for("is announced")
print("what was installed runs")
