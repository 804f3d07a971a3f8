"""What the generator hands to the packer: tables as protobuf text, lists of pictures, scene files."""
import json
import pathlib

CARDS = "publish/Card/"
SKILL_ICONS = "publish/Equip/SkillIcon/"
ITEM_ICONS = "publish/Equip/GoodsIcon/"
EQUIP_ICONS = "publish/Equip/EquipIcon/"
GIFT_ICONS = "publish/Equip/GiftIcon/"
TITLE_ICONS = "publish/Equip/TitleIcon/"
COMMON = "publish/Common/UI/"

files = {}  # name below the target folder -> text
pictures = {}  # folder or sheet -> name -> how it looks


def text_format(value):
    if isinstance(value, dict):
        fields = []
        for name, field in value.items():
            for one in field if isinstance(field, (list, tuple)) else [field]:
                if one is not None:
                    fields.append(
                        f"{name} {text_format(one)}" if isinstance(one, dict) else f"{name}: {text_format(one)}")
        return "{ " + " ".join(fields) + " }"
    if isinstance(value, bool):
        return str(value).lower()
    if isinstance(value, str):
        return json.dumps(value, ensure_ascii=False)
    return str(value)


def table(name, message, **lists):
    """One table. Each keyword is a list of its root message, with a dict for each record."""
    schema = message.split(".")[0].removesuffix("_zqcard")
    lines = [f"# proto-file: Model/{schema}.proto", f"# proto-message: {message}", "version: 1"]
    for field, records in lists.items():
        lines += [f"{field} {text_format(record)}" for record in records]
    files[f"tables/{name}.textproto"] = "\n".join(lines) + "\n"


def picture(folder, name, size, look):
    """Asks for a picture, or for a frame when the folder is a sheet. Gives back its name, as tables write it."""
    pictures.setdefault(folder, {})[name] = f"{size} {look}"
    return name


def scene(name, root, **more):
    files[name] = json.dumps({"root": root, **more}, indent=1) + "\n"


def node(name, x, y, **more):
    return {"class": "Node", "name": name, "position": [x, y], **more}


def layer(width, height, *children, **more):
    return {"class": "Layer", "contentSize": [width, height], "children": list(children), **more}


def frame(folder, name):
    """A picture as scene files name it."""
    return folder.removeprefix("publish/") + ("" if folder.endswith("/") else "#") + name + ".png"


def sprite(folder, shown, x=0, y=0, **more):
    return {"class": "Sprite", "position": [x, y], "displayFrame": frame(folder, shown), **more}


def write(folder):
    """Writes what differs from the last time, so that the packer redoes no more than that."""
    folder = pathlib.Path(folder)
    rows = []
    for place, looks in pictures.items():
        rows += [f"[{place}]"] + [f"{name}.png {look}" for name, look in looks.items()]
    files["pictures/gamedata.txt"] = "\n".join(rows) + "\n"
    for old in [path for path in folder.rglob("*") if path.is_file()]:
        if str(old.relative_to(folder)) not in files:
            old.unlink()
    for name, text in files.items():
        path = folder / name
        path.parent.mkdir(parents=True, exist_ok=True)
        if not path.exists() or path.read_text(encoding="utf-8") != text:
            path.write_text(text, encoding="utf-8")
