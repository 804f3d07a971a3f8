"""The numbers of features, guides, adventures and events, by the names that the client's lists give them:
kWardsFeature."""
import pathlib
import re

for _header in (pathlib.Path(__file__).parents[2] / "Classes/ModelManager").glob("*Ids.h"):
    globals().update({name: int(id) for name, id in re.findall(r"^    (k\w+) = (\d+),", _header.read_text(), re.M)})
