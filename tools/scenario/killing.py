"""Plays a scenario, kills the game at a moment of it, and plays it once more on what was saved by then.

If it has lines with `always`, those are asked instead, and only moments after the first of them are chosen.
"""
import re

from . import playing, script
from .game import KILLED, Ended
from .script import Failure

SECOND_TRIES = 2  # what he was to do may be done already, or wait for something that comes first


def ended_quests(run):
    return {step for step in run.ask("quest.list").text.split(", ") if step.endswith("Completed")}


class Killing:
    def __init__(self, file, folder):
        self.lines = script.read(file)
        self._known_errors = [error for line in self.lines if line.command == "errors" for error in line.expectations]
        self._file = file
        self._folder = folder
        self._number = 0
        self.first_second = 0  # from which on it is worth killing

    def measure(self):
        """Plays it to its end. Gives the quests that this has ended, and how many seconds it took."""
        run = self._begin()
        for line in self.lines:
            if not run.lasting:
                self.first_second = run.seconds_now() + run.outcome.played
            run.line(line)
        if not run.lasting:
            self.first_second = 0
        quests = ended_quests(run)
        run.end(orderly=True)
        return quests, run.outcome.played

    def play(self, second, changes, quests):
        """Kills it after so many seconds, in the midst of the disk's next changes. Raises a Failure if a quest can no
        longer be ended, or if what always holds doesn't."""
        run = self._begin()
        try:
            killed_in = self._play_until(run, second, changes)
        finally:
            run.end(orderly=False)
            run.forget_unanswered()
        if not killed_in:
            return None
        try:
            if run.lasting:
                run.ask("menu.play")
                run.check_lasting()
                run.refuse_errors(but=self._known_errors)
                run.end(orderly=True)
                return killed_in
            for tries in range(SECOND_TRIES):
                if tries:
                    run.ask("close-windows")  # a key that was to close one may have opened another
                for line in self.lines:
                    if line.command == "ui.key Escape" and run.is_on() and not run.ask("windows").text:
                        continue  # what it was to close hasn't come this time: it would open the menu
                    self._try(run, line)
                    if line.command == "menu.play":
                        run.ask("keep-killing")  # who is struck meanwhile hears no one
                missing = quests - ended_quests(run)
                if not missing:
                    break
            run.end(orderly=True)
            if missing:
                raise Failure("these quests can't be ended any more:\n" + "\n".join(sorted(missing)))
        except Failure as failure:
            run.end(orderly=False)
            raise Failure(f"killed after {second:.2f} s, in {killed_in}\n{failure}") from failure
        return killed_in

    def _begin(self):
        self._number += 1
        folder = self._folder / str(self._number)
        folder.mkdir()
        return playing.Run(self._file, folder, None)

    def _play_until(self, run, second, changes):
        """The line in which the game has died. What is changed stands on the disk at once."""
        try:
            for line in self.lines:
                self._try(run, line)
                if line.command == "menu.play":
                    run.ask("save.each-frame")
                    run.ask(f"quit.killed {max(second - run.seconds_now() - run.outcome.played, 0):.3f} {changes}")
        except Ended as end:
            if end.status != KILLED:
                raise
            return line
        return None

    def _try(self, run, line):
        if re.match("content-server|screenshot", line.command) or (line.command.startswith("options") and run.is_on()):
            return
        if re.match("(saves|after) ", line.command) and run.has_saves():
            return  # what the killed game has left
        if any(what.startswith("fails") for what in line.expectations):
            return  # by now it may succeed, and then he is busy with it
        try:
            run.line(line)
        except Ended:
            raise
        except Failure:
            pass
        run.refuse_errors(but=self._known_errors)
