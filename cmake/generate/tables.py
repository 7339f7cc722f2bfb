#!/usr/bin/env python3
"""Derives from assets/ the tables that follow a curve (*.gen.json). The build runs it; see docs/assets.md."""

import argparse
import json
import math
import re
import sys
from collections import Counter
from collections.abc import Iterable
from pathlib import Path

RECIPE_SUFFIX = ".gen.json"
SHARED_NAMES = "lists/gear.json"  # names that every recipe knows

FUNCTIONS = {function.__name__: function for function in (
    abs, float, int, len, list, max, min, range, round, str, sum, math.ceil, math.floor, math.log, math.sqrt)}
FUNCTIONS["clamp"] = lambda value, lowest, highest: max(lowest, min(highest, value))
FUNCTIONS["lerp"] = lambda start, end, share: start + (end - start) * share
FUNCTIONS["snap"] = lambda value, step: round(round(value / step) * step, 9)


class AssetError(Exception):
    pass


def read_json(path):
    def keep_texts(match):
        return match[0] if match[0].startswith('"') else "\n" * match[0].count("\n")

    def without_doubles(members):
        for name, count in Counter(name for name, _ in members).items():
            if count > 1:
                raise ValueError(f'"{name}" is given twice')
        return dict(members)

    try:
        text = re.sub(r'"(?:[^"\\]|\\.)*"|//[^\n]*|/\*.*?\*/', keep_texts, path.read_text("utf-8"), flags=re.DOTALL)
        return json.loads(text, object_pairs_hook=without_doubles)
    except (ValueError, RecursionError) as error:
        raise AssetError(f"{path}: {error}") from None


def expect(value, kind, what, where):
    if not isinstance(value, kind):
        raise AssetError(f"{where}: expected {what}, found {value!r}")
    return value


def write_if_changed(path, text):
    if not path.exists() or path.read_text("utf-8") != text:
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text, "utf-8")


def evaluate(formula, names, where):
    try:
        value = eval(formula, {"__builtins__": {}, **FUNCTIONS, **names})
    except Exception as error:
        raise AssetError(f'{where}: "={formula}": {error}') from None
    return round(value, 9) if isinstance(value, float) else value


def bind(node, names, where):
    """The names in force inside an object: those around it, and its "$let"."""
    names = dict(names)
    for name, value in expect(node.get("$let", {}), dict, "an object", f"{where}.$let").items():
        names[name] = expand(value, names, f"{where}.$let.{name}")
    return names


def repeat(loops, names, where):
    """The names in force for each row of a "$for". Its last variable changes fastest."""
    if not loops:
        yield names
        return
    (name, values), *inner = loops
    if isinstance(values, str) and not values.startswith("="):
        first, dots, last = values.partition("..")
        if not dots:
            raise AssetError(f'{where}.$for.{name}: expected a list, a formula or "first..last"')
        values = f"=range({first}, ({last}) + 1)"
    here = f"{where}.$for.{name}"
    for value in expect(expand(values, names, here), Iterable, "a list", here):
        yield from repeat(inner, {**names, name: value}, where)


def rows(item, names, where):
    if not isinstance(item, dict) or "$for" not in item:
        yield expand(item, names, where)
        return
    row = {name: value for name, value in item.items() if name not in ("$for", "$let", "$if")}
    loops = expect(item["$for"], dict, "an object", f"{where}.$for")
    for row_names in repeat(list(loops.items()), names, where):
        row_names = bind(item, row_names, where)
        if expand(item.get("$if", True), row_names, f"{where}.$if"):
            yield expand(row.get("$row", row), row_names, where)


def expand(node, names, where):
    if isinstance(node, str) and node.startswith("="):
        return evaluate(node[1:], names, where)
    if isinstance(node, list):
        return [row for index, item in enumerate(node) for row in rows(item, names, f"{where}[{index}]")]
    if isinstance(node, dict):
        names = bind(node, names, where)
        return {name: expand(value, names, f"{where}.{name}") for name, value in node.items() if name != "$let"}
    return node


def derive_tables(assets, output, recipes):
    """Also removes the tables whose recipes are gone, and nothing that other scripts have written."""
    tables = []
    shared = assets / SHARED_NAMES
    names = bind({"$let": read_json(shared)}, {}, SHARED_NAMES) if shared.exists() else {}
    for recipe in recipes:
        table = output / "assets" / recipe.relative_to(assets).with_name(recipe.name.replace(RECIPE_SUFFIX, ".json"))
        content = read_json(recipe)
        try:
            write_if_changed(table, json.dumps(expand(content, names, ""), indent=1, allow_nan=False) + "\n")
        except (AssetError, TypeError, ValueError) as error:  # The last two: a formula's value is no JSON.
            raise AssetError(f"{recipe}: {str(error).removeprefix('.')}") from None
        tables.append(str(table.relative_to(output)))
    manifest = output / "tables.txt"
    for stale in set(manifest.read_text().splitlines() if manifest.exists() else []) - set(tables):
        (output / stale).unlink(missing_ok=True)
    manifest.write_text("\n".join(tables))


def write_stamp(output, inputs):
    def escaped(path):
        return re.sub(r"([ #])", r"\\\1", str(path)).replace("$", "$$")

    stamp = output / "assets.stamp"
    (output / "assets.d").write_text(f"{escaped(stamp)}: " + " \\\n".join(map(escaped, inputs)) + "\n")
    stamp.touch()


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("assets", type=Path)
    parser.add_argument("output", type=Path)
    options = parser.parse_args()

    recipes = sorted(options.assets.rglob("*" + RECIPE_SUFFIX))
    derive_tables(options.assets, options.output, recipes)
    # A folder's time changes when a file is added to it or removed.
    write_stamp(options.output, [*options.assets.glob("**/"), *options.assets.glob(SHARED_NAMES), *recipes])


if __name__ == "__main__":
    try:
        main()
    except AssetError as failure:
        sys.exit(f"error: {failure}")
