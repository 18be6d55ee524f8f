"""A fighter without a plan: an hour of one way to fight, with every button in any order and at any moment."""
import re

from .expectation import first_number
from .random_player import RandomPlayer
from .script import Failure

# What he wears for each, in both sets where the hand has two.
WAYS = {
    "one-hand": ["Xiphos RightArm", "BronzeKopis RightArm2"],
    "two-hands": ["Rhomphaia RightArm"],
    "two-blades": ["Xiphos RightArm", "BronzeDagger LeftArm", "BronzeMace RightArm2"],
    "bow": ["HuntingBow LeftArm", "Xiphos RightArm2"],
    "staff": ["PythianStaff RightArm"],
    "shield-right": ["WickerShield RightArm", "Xiphos LeftArm"],
    "shield-left": ["Xiphos RightArm", "Pelte LeftArm", "BronzeDagger RightArm2"],
}
HURTING = {  # skills that don't miss who stands before him
    "one-hand": "WarWind LeapStrike", "two-hands": "WarWind LeapStrike", "two-blades": "WarWind LeapStrike",
    "shield-right": "ShieldStrike ShieldBash", "shield-left": "ShieldStrike LeapStrike"}
PLACE, AHEAD = "(-40, -12)", "(-20, -12)"
SKILLS = ("WarWind LeapStrike KnifeThrow ShadowStep Rogue-FistfulOfSand ShieldBash ShieldStrike MaceGroundSlam "
          "SpearThrow Barrage SummonMeleeSkeleton SummonZombie SharedSuffering").split()
TREES = "Warfare Defense Rogue Hunting Spirit".split()
BUTTONS = {  # with how often he presses them
    "buttonEast": 6, "rightShoulder": 4, "leftShoulder": 6, "buttonNorth": 3, "rightTrigger+buttonEast": 4,
    "rightTrigger+buttonNorth": 3, "rightTrigger+buttonWest": 3, "rightTrigger+buttonSouth": 3, "dpad/up": 1,
    "dpad/right": 1, "dpad/left": 1, "rightStickPress": 1, "leftStickPress": 1, "buttonEast+leftShoulder": 1}

# The kick comes first: a blow would mend much of what an earlier one has left.
ANSWERS = {"rightTrigger+buttonEast": "Kick", "buttonEast": "^(?!Movement)", "buttonNorth": "Roll",
           "leftShoulder": "Block"}


class Sparring(RandomPlayer):
    def __init__(self, way, *others):
        self._way = way
        super().__init__(*others)

    def _deck(self):
        return [self._bout]

    def _dress(self):
        pass

    def _start(self):
        super()._start()
        self._ask("hero.level 20")
        for tree in TREES:
            self._ask(f"mastery.learn-all {tree}")
        for weapon in WAYS[self._way]:
            self._must(f"hero.equip-plain Item-{weapon}")

    def _bout(self):
        for slot, skill in enumerate(self._dice.sample(SKILLS, 3), 1):
            self._must(f"skill.slot {slot} {skill}")
        self._ask("kill-enemies 60")
        self._ask(f"warp {PLACE}")
        for pool in ("health", "stamina", "mana"):
            self._ask(f"hero.{pool} 999")
        for _ in range(self._dice.randrange(1, 4)):
            place = f"{self._dice.uniform(1.5, 6):.1f} bearing={self._dice.randrange(360)}"
            self._ask(f"spawn {self._enemies.draw()} {place}")
        for _ in range(self._dice.randrange(10, 40)):
            self._press()
        self._ask("release")
        self._ask("kill-enemies 60")

    def _check_what_is_left(self, worn, holds):
        super()._check_what_is_left(worn, holds)
        self._ask(f"warp {PLACE}")
        for button, answer in ANSWERS.items():
            self._ask("wait 2")
            self._ask("stick 0 1")
            self._ask("wait 0.3")
            self._ask(f"hold {button}")
            self._ask("wait 0.1")
            state = self._must("hero.animation")
            self._ask("release")
            if not re.search(answer, state):
                raise Failure(f"{button} does nothing: he plays {state}")
        if self._way in HURTING:
            self._prove_a_skill()

    def _prove_a_skill(self):
        """Whatever he does just before and after, a foe before him feels what he has paid for."""
        self._ask("kill-enemies 60")
        self._ask(f"skill.slot 1 {self._dice.choice(HURTING[self._way].split())}")
        self._ask(f"warp {PLACE}")
        self._ask(f"face {AHEAD}")
        self._ask("wait 3")
        for pool in ("stamina", "mana"):
            self._ask(f"hero.{pool} 999")
        self._must("spawn Enemy-SatyrBrute 2 turn=180 name=Foe stay")
        self._must("enemy.hold Foe stand")
        for _ in range(self._dice.randrange(3)):
            self._ask(f"hold {self._dice.choice(['buttonEast', 'leftShoulder'])} 0.07")
            self._ask(f"wait {self._dice.uniform(0, 1.2):.2f}")
        mana, health = (first_number(self._must(pool)) for pool in ("hero.mana", "enemy.health Foe"))
        self._ask("hold rightTrigger+buttonNorth 0.07")
        self._ask(f"wait {self._dice.uniform(0, 0.5):.2f}")
        self._ask("hold leftShoulder 0.1")
        self._ask("wait 3")
        if first_number(self._must("hero.mana")) < mana and first_number(self._must("enemy.health Foe")) == health:
            raise Failure("a skill was paid, and nothing came of it")
        self._ask("kill-enemies 60")

    def _press(self):
        """Most presses are short, and most follow one another soon."""
        if self._dice.random() < 0.3:
            x, y = self._dice.choice([(0, 0), (1, 0), (-1, 0), (0, 1), (0, -1), (0.7, 0.7)])
            self._ask(f"stick {x} {y} 0.03")
            self._ask(f"stick {x} {y}")
        button, = self._dice.choices(list(BUTTONS), list(BUTTONS.values()))
        self._ask(f"hold {button} {self._dice.choice([0.05, 0.07, 0.1, 0.3, 0.9])}")
        self._ask(f"wait {self._dice.choice([0, 0.05, 0.1, 0.2, 0.3, 0.5, 0.8])}")
