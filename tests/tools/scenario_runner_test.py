"""A runner that passes everything would hide every fault: these see it refuse."""
import shutil
import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).resolve().parents[2] / "tools"))
from scenario import expectation, playing  # noqa: E402


class Expectations(unittest.TestCase):
    def test_each_form_takes_one_result_and_refuses_others(self):
        for form, taken, *refused in [
            ("0", "0 of 90", "10", "0.5", "1.0"),
            ("5", "Lever-5", "-5"),
            ("Chase", "State_Chase", "State_Chased"),
            ("walked*reached", "walked 3 m (reached)", "reached, walked"),
            ('"Map"', "Map", "Map, MapNote"),
            (r"/^\d+ left$/", "3 left", "none left"),
            ("= 50 - 8", "42 of 50", "Ring42 is 41"),
            ("> -1", "0", "-1"),
            ("40..60", "60", "39.9", "61"),
            ("within 0.1 of 2.5", "2.45", "2.3"),
            ("within 1 of (3, -4)", "hero at (3.5, 70.0, -4.0)", "(3, 0, 4)"),
            ("not Xiphos", "Item-Kopis", "Item-Xiphos"),
            ('not "Damage: 21\nStamina: 6"', "Damage: 22\nStamina: 6", "Damage: 21\nStamina: 6"),
        ]:
            with self.subTest(form):
                self.assertTrue(expectation.holds(form, taken))
                self.assertEqual([], [result for result in refused if expectation.holds(form, result)])


class Failures(unittest.TestCase):
    def test_a_failure_names_its_line_and_its_reason(self):
        for line, reason in [
            ("clipboard => salt", "got:      olives"),
            ("dance", "unknown command 'dance'"),
            ("clipboard => fails", "it was to fail"),
            ("until 0.2 clipboard => salt", "after 0.2 s still"),
            ("clipboard $salt", "no `let` has set $salt"),
            ("clipboard {dance}", "has logged an error"),
        ]:
            with self.subTest(line), tempfile.TemporaryDirectory() as folder:
                file = Path(folder) / "wrong.scenario"
                file.write_text(f"clipboard olives  # a comment\n{line}\n")
                failure = playing.play(file).failure
                self.assertIn(f"wrong.scenario:2: {line}", failure)
                self.assertIn(reason, failure)
                shutil.rmtree(Path(failure.split()[-1]).parent)


class Sequels(unittest.TestCase):
    def test_one_scenario_begins_with_what_another_has_left(self):
        with tempfile.TemporaryDirectory() as folder:
            first, second = (Path(folder) / f"{name}.scenario" for name in ("first", "second"))
            first.write_text("menu.play\nhero.gold 7\nleave-saves\n")
            second.write_text(f"after {first.with_suffix('')}\nmenu.play\nhero.gold => = 7\n")
            self.assertEqual("", playing.play(second).failure)
            first.write_text("dance\n")  # isn't played again
            self.assertEqual("", playing.play(second).failure)


unittest.main()
