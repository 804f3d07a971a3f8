"""Writes what the packer reads: tables as text-format protobuf, lists of pictures, and scene files."""
import itertools
import json
import operator
import pathlib
import sys

import origins

CARDS = "publish/Card/"
SKILL_ICONS = "publish/Equip/SkillIcon/"
ITEM_ICONS = "publish/Equip/GoodsIcon/"
EQUIP_ICONS = "publish/Equip/EquipIcon/"
GIFT_ICONS = "publish/Equip/GiftIcon/"
TITLE_ICONS = "publish/Equip/TitleIcon/"
COMMON = "publish/Common/UI/"

files = {}  # path below the target folder -> text
pictures = {}  # folder or sheet -> name -> how the picture looks


def text_format(value):
    if isinstance(value, bool):
        return str(value).lower()
    return json.dumps(value, ensure_ascii=False) if isinstance(value, str) else str(value)


def pieces(record, origin):
    """Yields the parts of a record's text, each with the line of the script in which its value is written. Computed
    values get the line of their row."""
    origin = next((value.origin for value in record.values() if hasattr(value, "origin")), origin)
    yield "{", origin
    for name, value in record.items():
        for one in value if isinstance(value, (list, tuple)) else [value]:
            if isinstance(one, dict):
                yield name, origin
                yield from pieces(one, origin)
            elif one is not None:
                yield f"{name}: {text_format(one)}", getattr(one, "origin", origin)
    yield "}", origin


def table(name, message, **lists):
    """Writes one table. Each keyword names a list of the table's root message, with a dict for each record. When the
    packer finds a mistake, it reports the line of the script that follows "# by"."""
    schema = message.split(".")[0].removesuffix("_zqcard")
    lines = [f"# proto-file: Model/{schema}.proto", f"# proto-message: {message}", "version: 1"]
    maker = origins.line_of(sys._getframe(1).f_code.co_filename, sys._getframe(1).f_lineno)
    for field, records in lists.items():
        for record in records:
            lines.append(field)
            for origin, said in itertools.groupby(pieces(record, maker), operator.itemgetter(1)):
                lines.append(" ".join(piece for piece, _ in said) + f" # by {origin}")
    files[f"tables/{name}.textproto"] = "\n".join(lines) + "\n"


def picture(folder, name, size, look):
    """Orders a picture from the packer, or a frame if the folder is a sheet. Returns the name that tables use for
    it."""
    pictures.setdefault(folder, {})[name] = origins.mark(f"{size} {look}", origins.at_work())
    return name


def scene(name, root, **more):
    files[name] = json.dumps({"root": root, **more}, indent=1) + "\n"


def node(name, x, y, **more):
    return {"class": "Node", "name": name, "position": [x, y], **more}


def layer(width, height, *children, **more):
    return {"class": "Layer", "contentSize": [width, height], "children": list(children), **more}


def frame(folder, name):
    """Returns the name that scene files use for a picture."""
    return folder.removeprefix("publish/") + ("" if folder.endswith("/") else "#") + name + ".png"


def sprite(folder, shown, x=0, y=0, **more):
    return {"class": "Sprite", "position": [x, y], "displayFrame": frame(folder, shown), **more}


def write(folder):
    """Writes the collected files. Unchanged ones aren't touched, so that the packer doesn't process them again."""
    folder = pathlib.Path(folder)
    rows = []
    for place, looks in pictures.items():
        rows += [f"[{place}]"] + [f"{name}.png {look} # by {look.origin}" for name, look in looks.items()]
    files["pictures/gamedata.txt"] = "\n".join(rows) + "\n"
    for old in [path for path in folder.rglob("*") if path.is_file()]:
        if str(old.relative_to(folder)) not in files:
            old.unlink()
    for name, text in files.items():
        path = folder / name
        path.parent.mkdir(parents=True, exist_ok=True)
        if not path.exists() or path.read_text(encoding="utf-8") != text:
            path.write_text(text, encoding="utf-8")
