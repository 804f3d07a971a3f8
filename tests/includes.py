#!/usr/bin/env python3
"""Checks every #include against the map in README.md: a folder may include only those above it, and a .cpp also the
exceptions that the map lists."""
import pathlib
import re
import sys

root = pathlib.Path(__file__).resolve().parent.parent
readme = (root / "README.md").read_text()


def names(table):
    """Returns the names in backticks in the first column of the README's table with this heading."""
    rows = readme.split(f"| {table} |", 1)[1].split("\n\n", 1)[0].splitlines()[2:]
    return [name for row in rows for name in re.findall("`([^`]+)`", row.split("|")[1])]


folders = []
for folder in names("folder"):
    folders += ["Classes/" + name for name in names("folder of `Classes/`")] if folder == "Classes/" else [folder]
exceptions = {"Classes/" + name for name in names("header")}


def folder_of(path):
    return max((folder for folder in folders if path.startswith(folder)), key=len, default=None)


faults = [f"{folder.relative_to(root)}/ isn't on the map of README.md"
          for folder in (root / "Classes").iterdir() if folder.is_dir() and not folder_of(f"Classes/{folder.name}/")]
needed = set()
for file in sorted(path for folder in folders for path in (root / folder).rglob("*.*") if path.suffix in (".h", ".cpp")):
    path = file.relative_to(root).as_posix()
    for number, line in enumerate(file.read_text().splitlines(), 1):
        name = re.sub('^#include "(.*)"$|.*', r"\1", line)
        used = next((path for path in ("Classes/" + name, name) if name and (root / path).exists()), "")
        if not folder_of(used) or folders.index(folder_of(used)) <= folders.index(folder_of(path)):
            continue
        if used in exceptions and file.suffix == ".cpp":
            needed.add(used)
            continue
        rule = "only a .cpp may include it" if used in exceptions else f"{folder_of(path)} may include only the folders above it"
        faults.append(f"{path}:{number} includes {used} of {folder_of(used)}: {rule} (README.md, The map)")
faults += [f"README.md lists {name} as an exception, but nothing needs it" for name in sorted(exceptions - needed)]
print("\n".join(sorted(set(faults))) or "Every include agrees with the map")
sys.exit(bool(faults))
