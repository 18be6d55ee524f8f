"""A headless game that takes commands from a pipe. Its time stands still between them, so every run is the same."""
import os
import re
import select
import subprocess
from dataclasses import dataclass
from pathlib import Path

from .script import ROOT, Failure

# No network, and the same day and dice for everybody. Options that come later take the place of these.
USUAL_OPTIONS = ("--headless --strict --fps 30 --seed 1 --set commands=pipe --set profile=test --set client-ads=local "
                 "--set client-crashes=local --set date=2026-03-04T12:00:00Z").split()
ENVIRONMENT = {"ALSOFT_DRIVERS": "null", "ASAN_OPTIONS": "handle_segv=2"}  # 2: the sanitizer reports crashes itself
KILLED = 137  # the status of a game that `quit.killed` has ended
PATIENCE = 600  # real seconds for one command: only a game that hangs takes so long


def program():
    return Path(os.environ.get("GAME", ROOT / "build/release/game"))


class Ended(Failure):
    """The game is no more, though nobody has told it to end."""

    def __init__(self, status, last_words):
        super().__init__("\n".join([f"the game has ended with status {status}:", *last_words]))
        self.status = status


@dataclass
class Answer:
    failed: bool
    text: str


class Game:
    def __init__(self, folder, options, draws):
        """`folder` keeps the saves and the log. Only a game that `draws` can take screenshots."""
        if not program().is_file():
            raise Failure(f"{program()} is not built")
        self.seconds = 0.0  # that it has played
        self._stderr = folder / "stderr"
        self._crash = folder / "data/crash.txt"
        log = folder / "log"
        log.write_text("")
        self._log = log.open(errors="replace")
        places = ["--content", ROOT / "content", "--data", folder / "data", "--log", log]
        screen = ["--screenshot", folder / "last.png", "--set", "whole-picture=true"] if draws else []
        with self._stderr.open("w") as stderr:
            self._process = subprocess.Popen([program(), *USUAL_OPTIONS, *places, *screen, *options], text=True,
                                             errors="replace", stdin=subprocess.PIPE, stdout=subprocess.PIPE,
                                             stderr=stderr, env={**ENVIRONMENT, **os.environ, "TZ": "UTC"})

    def ask(self, command):
        try:
            print(command, file=self._process.stdin, flush=True)
        except BrokenPipeError:
            pass  # the missing answer says so
        if not select.select([self._process.stdout], [], [], PATIENCE)[0]:
            raise Failure(f"the game hangs: no answer in {PATIENCE} s")
        answer = self._process.stdout.readline().rstrip("\n")
        if not answer:
            raise self._end()
        verdict, seconds, text = answer.split(" ", 2)
        self.seconds = float(seconds)
        return Answer(verdict == "fail", text.removeprefix("[console:Output] ").replace("\x1f", "\n"))

    def new_log(self):
        return self._log.read()

    def quit(self):
        """As a player does: what he has is saved."""
        self.ask("quit")
        if self._process.wait(PATIENCE) != 0:
            raise self._end()

    def kill(self):
        """Gives the rest of the log."""
        self._process.kill()
        self._process.communicate()
        with self._log:
            return self.new_log()

    def _end(self):
        status = self._process.wait()
        return Ended(status, self._crashed_in() + self._stderr.read_text(errors="replace").splitlines()[-60:])

    def _crashed_in(self):
        """The calls at a crash, the innermost first."""
        if not self._crash.is_file():
            return []
        places = re.findall(rf"{re.escape(program().name)}\(\+(0x\w+)\)", self._crash.read_text(errors="replace"))
        return subprocess.run(["addr2line", "-Cfips", "-e", program(), *places], text=True,
                              capture_output=True).stdout.splitlines()
