"""Gives the other scripts the ids of features, guides, adventures and events under the names that they have in the
client's headers, such as kWardsFeature. The ids of what earns a title or counts for a daily mission come from the
stand-in server's headers."""
import pathlib
import re

_root = pathlib.Path(__file__).parents[2]
for _header in [*_root.glob("Classes/ModelManager/*Ids.h"), _root / "standin/titles.h", _root / "standin/missions.h"]:
    globals().update({name: int(id) for name, id in re.findall(r"^    (k\w+) = (\d+),", _header.read_text(), re.M)})
