"""The content server of a scenario: packs are taken out of the game, which has to fetch them again."""
import os
import subprocess
import urllib.request
from pathlib import Path

from .script import ROOT, Failure


class ContentServer:
    def __init__(self, folder, faults):
        packer = Path(os.environ.get("GAME", ROOT / "build/release/game")).with_name("pack_content")
        if not packer.is_file():
            raise Failure(f"{packer} is not built")
        packed = subprocess.run([packer, ROOT / "content", folder], text=True, capture_output=True)
        if packed.returncode != 0:
            raise Failure(packed.stderr)
        self._process = subprocess.Popen([ROOT / "tools/content-server", folder / "server"], text=True,
                                         stdout=subprocess.PIPE)
        self._address = self._process.stdout.readline().strip()
        self.options = ["--content", str(folder / "content"), "--set", f"content-server={self._address}",
                        "--set", f"migration-database={self._address}/", "--set", f"identity-server={self._address}"]
        self.fail(faults)

    def fail(self, faults):
        for fault in faults:
            try:
                urllib.request.urlopen(f"{self._address}/fail/{fault}").close()
            except OSError as error:
                raise Failure(f"the content server refuses '{fault}': {error}") from error

    def stop(self):
        self._process.kill()
        self._process.communicate()
