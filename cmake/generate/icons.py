#!/usr/bin/env python3
"""Writes an SVG file for each icon that is named as "icon:NAME" in the given folders.

Usage: icons.py OUTPUT_FOLDER FOLDER...
       icons.py --search WORD...     lists the icons whose names contain one of the words
"""

import base64
import difflib
import hashlib
import json
import os
import re
import subprocess
import sys
import tarfile
import tempfile
from pathlib import Path

PACKAGE = "@iconify-json/game-icons"
VERSION = "1.2.4"
INTEGRITY = "sha512-/HDDZxowXgDJcOEwPspUCq5RuDdl25OyZKdtxqqiPJQNTrWIym7r4StLzIVs77DyNzOWWhH5wDqwYR3WHeDfkg=="
CACHE = Path(os.environ.get("XDG_CACHE_HOME") or Path.home() / ".cache") / "gloamblade" / f"game-icons-{VERSION}.json"


INK = "#0d0b1a"
OUTLINE = 18  # of the icon's 512 units


def fetch():
    CACHE.parent.mkdir(parents=True, exist_ok=True)
    with tempfile.TemporaryDirectory(dir=CACHE.parent) as folder:
        subprocess.run(["npm", "pack", "--loglevel=error", "--ignore-scripts", f"{PACKAGE}@{VERSION}"],
                       cwd=folder, check=True, stdout=subprocess.DEVNULL)
        archive = next(Path(folder).glob("*.tgz"))
        if "sha512-" + base64.b64encode(hashlib.sha512(archive.read_bytes()).digest()).decode() != INTEGRITY:
            sys.exit(f"{PACKAGE}@{VERSION} does not have the expected checksum")
        icons = Path(folder) / "icons.json"
        with tarfile.open(archive) as tar:
            icons.write_bytes(tar.extractfile("package/icons.json").read())
        icons.replace(CACHE)  # in one step: another checkout may be building too


def load_icons():
    if not CACHE.exists():
        fetch()
    return json.loads(CACHE.read_text())["icons"]


def names_in(folders):
    names = set()
    for folder in folders:
        for parent, _, files in os.walk(folder):
            for file in files:
                if file.endswith((".json", ".cpp", ".h", ".py")):
                    names.update(re.findall(rb"icon:([a-z0-9-]+)", Path(parent, file).read_bytes()))
    return {name.decode() for name in names}


def outlined(body):
    """The icon over its own shape in ink, which is a little wider all round."""
    shape = re.sub(r' fill="(?!none)[^"]*"', "", body)
    size = 512 + 2 * OUTLINE
    return (f'<svg viewBox="{-OUTLINE} {-OUTLINE} {size} {size}" data-units="256">'
            f'<g fill="{INK}" stroke="{INK}" stroke-width="{2 * OUTLINE}" stroke-linejoin="round">{shape}</g>'
            f'{body.replace("currentColor", "url(#paint)")}</svg>\n')


def extract(output, folders):
    def is_current(file):
        return file.exists() and file.stat().st_mtime >= Path(__file__).stat().st_mtime

    output.mkdir(parents=True, exist_ok=True)
    missing = {name for name in names_in(folders) if not is_current(output / f"{name}.svg")}
    icons = load_icons() if missing else {}
    # Whatever loads it reports it too, with the file that holds it.
    for name in sorted(missing - icons.keys()):
        near = ", ".join(difflib.get_close_matches(name, icons, cutoff=0.5)) or "none"
        print(f'There is no icon "{name}". Those with similar names: {near}', file=sys.stderr)
    for name in missing & icons.keys():
        (output / f"{name}.svg").write_text(outlined(icons[name]["body"]))


if __name__ == "__main__":
    if len(sys.argv) < 3:
        sys.exit(__doc__)
    if sys.argv[1] == "--search":
        print(*(name for name in load_icons() if any(word in name for word in sys.argv[2:])))
    else:
        extract(Path(sys.argv[1]), sys.argv[2:])
