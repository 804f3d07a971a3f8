#!/usr/bin/env python3
"""Generates the names that code, steps and orders use instead of ids: names.py SOURCES GENERATED

Texts have their names in bundle/texts.txt, which become constants in GENERATED/Base/TextIds.h: kTextCancel. All other
ids already have a header: Classes/Framework/ViewIds.h has kPetsView. GENERATED/names/ lists the short names that steps
and orders use: "Cancel" and "Pets". Unchanged files aren't written, so that a changed wording compiles nothing."""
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


texts = {}  # the packer reports duplicate names
listed = (sources / "bundle/texts.txt").read_text("utf-8", "replace")  # it also reports other encodings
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
