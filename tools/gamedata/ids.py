"""The numbers of features, guides, adventures and events, by the names that the client's lists give them:
kWardsFeature. So are those of what earns a title or counts for a daily mission, which only the stand-in knows."""
import pathlib
import re

_root = pathlib.Path(__file__).parents[2]
for _header in [*_root.glob("Classes/ModelManager/*Ids.h"), _root / "standin/titles.h", _root / "standin/missions.h"]:
    globals().update({name: int(id) for name, id in re.findall(r"^    (k\w+) = (\d+),", _header.read_text(), re.M)})
