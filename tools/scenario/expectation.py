"""What may stand after "=>", and whether a result is as it says."""
import math
import operator
import re

from .script import Failure

NUMBER = r"-?\d+(?:\.\d+)?(?:[eE][-+]?\d+)?"
COMPARISONS = {">=": operator.ge, "<=": operator.le, ">": operator.gt, "<": operator.lt,
               "=": lambda a, b: math.isclose(a, b, rel_tol=1e-6, abs_tol=1e-9)}


def numbers(text):
    return [float(number) for number in re.findall(rf"(?<![\w.]){NUMBER}", text)]


def first_number(result):
    if not numbers(result):
        raise Failure(f"there is no number in '{result}'")
    return numbers(result)[0]


def value(sum_):
    if not re.fullmatch(r"[-+*/(). \deE]+", sum_):
        raise Failure(f"'{sum_}' is no number and no sum of numbers")
    return eval(sum_, {"__builtins__": {}})


def point(text):
    found = re.search(r"\(([^()]*)\)", text)
    if not found or len(numbers(found[1])) not in (2, 3):
        raise Failure(f"there is no point in '{text}'")
    return numbers(found[1])


def distance(a, b):
    """On the ground, if one of the two has no height."""
    return math.dist(a, b) if len(a) == len(b) else math.dist((a[0], a[-1]), (b[0], b[-1]))


def contains(words, result):
    """As whole words, so that "0" is not found in "10" or in "0.5"."""
    pattern = ".*".join(map(re.escape, words.split("*")))
    before = r"(?<![^\W_])(?<!\d\.)" if words[0].isalnum() else ""
    sign = r"(?<!(?<!\w)-)" if words[0].isdigit() else ""
    after = r"(?![^\W_]|(?<=\d)\.\d)" if words[-1].isalnum() else ""
    return bool(re.search(before + sign + pattern + after, result, re.DOTALL))


def holds(expectation, result):
    if not expectation:
        raise Failure('nothing stands after "=>"; an empty result is ""')
    if expectation.startswith("not "):
        return not holds(expectation[4:].strip(), result)
    if found := re.fullmatch(r'"(.*)"', expectation, re.DOTALL):
        return result == found[1]
    if found := re.fullmatch(r"/(.*)/", expectation):
        return bool(re.search(found[1], result))
    if found := re.fullmatch(r"(>=|<=|>|<|=)\s+(.+)", expectation):
        return COMPARISONS[found[1]](first_number(result), value(found[2]))
    if found := re.fullmatch(r"([-+*/(). \d]+?)\s*\.\.\s*([-+*/(). \d]+)", expectation):
        return value(found[1]) <= first_number(result) <= value(found[2])
    if found := re.fullmatch(rf"within ({NUMBER}) of (.+)", expectation):
        if "," in found[2]:
            return distance(point(result), point(found[2])) <= float(found[1])
        return abs(first_number(result) - value(found[2])) <= float(found[1])
    return contains(expectation, result)
