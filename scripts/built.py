"""Builds what the scripts beside it play, so that they judge the code and the tables as they are."""
import os
import subprocess
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent


def built(*programs):
    """Gives the paths of these programs, in the build that PRESET names, once they are up to date."""
    if subprocess.run([ROOT / "scripts" / "build", *programs], stdout=sys.stderr).returncode:
        sys.exit("The build failed.")
    return [ROOT / "build" / os.environ.get("PRESET", "release") / program for program in programs]
