#!/usr/bin/env python3
"""Checks every #include against the map in README.md: a folder may include only those above it, and a .cpp also the
exceptions ("doors") that the map lists."""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parent.parent
readme = (root / "README.md").read_text()


def names(table):
    """Returns the names in backticks in the first column of the README's table with this heading."""
    rows = readme.split(f"| {table} |", 1)[1].split("\n\n", 1)[0].splitlines()[2:]
    return [name for row in rows for name in re.findall("`([^`]+)`", row.split("|")[1])]


rooms = []
for folder in names("folder"):
    rooms += ["Classes/" + room for room in names("room of `Classes/`")] if folder == "Classes/" else [folder]
doors = {"Classes/" + door for door in names("door")}


def room_of(path):
    return max((room for room in rooms if path.startswith(room)), key=len, default=None)


faults = [f"{folder.relative_to(root)}/ isn't on the map of README.md"
          for folder in (root / "Classes").iterdir() if folder.is_dir() and not room_of(f"Classes/{folder.name}/")]
opened = set()
for file in sorted(path for room in rooms for path in (root / room).rglob("*.*") if path.suffix in (".h", ".cpp")):
    path = file.relative_to(root).as_posix()
    for number, line in enumerate(file.read_text().splitlines(), 1):
        name = re.sub('^#include "(.*)"$|.*', r"\1", line)
        used = next((path for path in ("Classes/" + name, name) if name and (root / path).exists()), "")
        if not room_of(used) or rooms.index(room_of(used)) <= rooms.index(room_of(path)):
            continue
        if used in doors and file.suffix == ".cpp":
            opened.add(used)
            continue
        rule = "only a .cpp may open that door" if used in doors else f"{room_of(path)} may use the rooms above it only"
        faults.append(f"{path}:{number} includes {used} of {room_of(used)}: {rule} (README.md, The map)")
faults += [f"README.md names the door {door}, which nobody opens" for door in sorted(doors - opened)]
print("\n".join(sorted(set(faults))) or "Every include agrees with the map")
sys.exit(bool(faults))
