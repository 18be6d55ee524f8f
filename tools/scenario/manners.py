"""Plays a scenario in each of the ways in which players go on from line to line: its quests must go the same way."""
import difflib
import re

from . import playing

MANNERS = ("patient", "hurried", "box")  # of the game's option `talk`
STORY = ("quest.list", "save Progress.NpcTalks")


def play(file, **how):
    """Gives what came of it the first time that it failed or went another way, or else the last time."""
    first = None
    for manner in MANNERS:
        outcome = playing.play(file, options=["--set", f"talk={manner}"], last_questions=STORY, **how)
        story = re.split(r", |(?<=}),|\n", "\n".join(outcome.last_answers))
        first = first or story
        if not outcome.failure and story != first:
            changes = difflib.unified_diff(first, story, MANNERS[0], manner, n=0, lineterm="")
            outcome.failure = "\n".join(["its quests or talks went another way:", *changes, ""])
        if outcome.failure:
            outcome.failure = f"  {manner}\n{outcome.failure}"
            break
    return outcome
