"""Computes where the members of bundle/'s scene files are on the screen, for the guide that points at them.

The client places one scene file within another, such as a row in a list, or a page or a button in its holder.
`Box.around` and `Box.under` do the same."""
import functools
import json
import pathlib
import re
import sys
from typing import NamedTuple

BUNDLE = pathlib.Path(__file__).resolve().parents[2] / "bundle"
SIZES = "preferedSize", "contentSize", "dimensions", "viewSize"
# Nodes of these classes are positioned by their lower left corner, and all others by their middle.
FROM_CORNER = "Node", "Layer", "ColorLayer", "ScrollView", "ZQTableView", "ZQPageView"


class Box(NamedTuple):
    """A rectangle: its lower left corner and its size, in the coordinates of the parent. Also stores its scene file."""
    x: float
    y: float
    width: float = 0
    height: float = 0
    file: str = ""

    def middle(self):
        return round(self.x + self.width / 2), round(self.y + self.height / 2)

    def grown(self, by):
        return self._replace(x=self.x - by, y=self.y - by, width=self.width + 2 * by, height=self.height + 2 * by)

    def moved(self, x, y):
        return self._replace(x=self.x + x, y=self.y + y)

    def under(self, holder):
        """Returns the box after its file's lower left corner was placed on the holder's."""
        return self.moved(holder.x, holder.y)._replace(file=holder.file or self.file)

    def around(self, holder):
        """Returns the box after its file's middle was placed on the holder's origin."""
        return self.moved(-self.width / 2, -self.height / 2).under(holder)

    def top_row(self, height):
        """Returns the box of a list's top row."""
        return self._replace(y=self.y + self.height - height, height=height)


def read(path):
    try:
        text = path.read_text(encoding="utf-8-sig")
    except UnicodeDecodeError as mistake:
        line = 1 + mistake.object.count(b"\n", 0, mistake.start)
        sys.exit(f"{path.relative_to(BUNDLE.parent)}:{line}: this isn't saved as UTF-8")
    try:
        return json.loads(re.sub(r'("(?:\\.|[^"\\])*")|//[^\n]*', r"\1", text))
    except json.JSONDecodeError as mistake:
        sys.exit(f"{path.relative_to(BUNDLE.parent)}:{mistake.lineno}: {mistake.msg}")


def style_files():
    return [BUNDLE / "styles.json", *(BUNDLE / "styles").glob("*.json")]


@functools.cache
def styles():
    return {name: style for path in style_files() for name, style in read(path).items()}


def styled(node):
    """Applies the styles of a node as the packer does: first the styles from left to right, then the node's own
    properties."""
    whole = {}
    for more in [styled(styles()[name]) for name in node.get("like", "").split()] + [node]:
        whole |= more | {"children": whole.get("children", []) + more.get("children", [])}
    return whole


def filled(value, blanks):
    if isinstance(value, dict):
        return {name: filled(item, blanks) for name, item in value.items()}
    if isinstance(value, list):
        return [filled(item, blanks) for item in value]
    return blanks.get(value, value) if isinstance(value, str) else value


def resolved(pair, whole):
    """Resolves a position or size whose values are numbers, or relative to the parent such as "50%" and "100%-40"."""
    if len(pair) != 2:
        raise ValueError(f"{json.dumps(pair)} should be a pair of numbers")
    numbers = []
    for value, all_of_it in zip(pair, whole):
        if isinstance(value, str):
            share, more = value.split("%")
            value = all_of_it * float(share) / 100 + float(more or 0)
        numbers.append(value)
    return numbers


def members(node, holder):
    """Yields the names and boxes of a node and all nodes below it. Nodes without names are left out."""
    node = styled(node)
    blanks = {name: value for name, value in node.items() if name.startswith("$")}
    node = filled({name: value for name, value in node.items() if name not in blanks}, blanks)
    x, y = resolved(node.get("position", (0, 0)), holder[2:4])
    width, height = resolved(next((node[name] for name in SIZES if name in node), (0, 0)), holder[2:4])
    across, up = (0, 0) if node.get("class") in FROM_CORNER else node.get("anchorPoint", (0.5, 0.5))
    box = Box(x - across * width, y - up * height, width, height).under(holder)
    if "name" in node:
        yield node["name"], box
    for child in node["children"]:
        yield from members(child, box)


@functools.cache
def scene(file):
    path = BUNDLE / f"publish/{file}.ccbi"
    try:
        return dict(members(read(path)["root"], Box(0, 0, file=file)))
    except KeyError as style:
        sys.exit(f"{line_that_says(style.args[0], path)}: no style is named '{style.args[0]}'")
    except ValueError as mistake:
        sys.exit(f"{path.relative_to(BUNDLE.parent)}: {mistake}")


def line_that_says(style, scene_file):
    for path in [scene_file, *style_files()]:
        for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
            if re.search(rf'"like": "([^"]* )?{re.escape(style)}[ "]', line):
                return f"{path.relative_to(BUNDLE.parent)}:{number}"


def place(file, member):
    if member not in scene(file):
        raise LookupError(f"bundle/publish/{file}.ccbi has no '{member}'")
    return scene(file)[member]
