#!/usr/bin/env python3
"""Generates the names that the code and the steps of walks use instead of ids: names.py SOURCES GENERATED

The names of texts are in bundle/texts.txt. They become constants such as kTextCancel in GENERATED/Base/TextIds.h. All
other ids already have a header with constants, such as kPetsView in Classes/Framework/ViewIds.h. For the steps,
GENERATED/names/ lists short names of all of them, such as "Cancel" and "Pets". Files are only written if they change,
so that a text's new wording doesn't recompile anything."""
import pathlib
import re
import sys

sources, generated = map(pathlib.Path, sys.argv[1:])


def write(path, *lines):
    path = generated / path
    path.parent.mkdir(parents=True, exist_ok=True)
    content = "\n".join(lines) + "\n"
    if not path.exists() or path.read_text() != content:
        path.write_text(content)


def write_list(title, names):
    write(f"names/{title}.inc", *(f'{{ "{name}", {id} }},' for name, id in names.items()))


texts = {}  # name -> id; the packer reports if two texts have the same name
listed = (sources / "bundle/texts.txt").read_text("utf-8", "replace")  # the packer reports invalid UTF-8
for id, name in re.findall(r"^(\d+):([A-Z][A-Za-z0-9]*)\b", listed, re.M):
    texts.setdefault(name, id)
write("Base/TextIds.h", "// Made from bundle/texts.txt.", "#pragma once", "", '#include "Base/StringManager.h"', "",
      "enum STR_CONST : int {", *(f"    kText{name} = {id}," for name, id in texts.items()), "};")
write_list("TextIds", texts)

for header in (sources / "Classes").rglob("*Ids.h"):
    kind = header.stem.removesuffix("Ids")
    names = dict(re.findall(rf"^    k(\w+){kind} = (\d+),", header.read_text(), re.M))
    called = {id: name for name, id in names.items()}
    for name, id in names.items():
        if called[id] != name:
            sys.exit(f"{header}: {name} and {called[id]} have the same number, {id}")
    write_list(header.stem, names)
