"""Reads a scenario's file into lines, with those of its preludes in their places."""
import re
from dataclasses import dataclass
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
FOLDER = ROOT / "tests/game/scenarios"


class Failure(Exception):
    """Why a line has failed, in words for its author."""


@dataclass
class Line:
    place: str  # "file:number"
    command: str
    expectations: list

    def __str__(self):
        return " => ".join([self.command, *self.expectations])


def title(file):
    file = file.resolve().with_suffix("")
    return str(file.relative_to(FOLDER) if file.is_relative_to(FOLDER) else file)


def prelude(name, beside):
    for folder in (beside.parent, FOLDER / "preludes"):
        if (folder / f"{name}.prelude").is_file():
            return folder / f"{name}.prelude"
    raise Failure(f"{beside}: there is no {name}.prelude beside it or in {FOLDER / 'preludes'}")


def read(file):
    lines = []
    for number, text in enumerate(file.read_text().splitlines(), 1):
        text = re.sub(r"^\s*#.*|\s#(\s.*|$)", "", text).strip()  # "#ff0000" within a line is a colour
        if text.startswith("include "):
            lines += read(prelude(text.split()[1], file))
        elif text:
            command, *expectations = (part.strip() for part in re.split(r"\s=>", text))
            lines.append(Line(f"{file}:{number}", command, expectations))
    return lines
