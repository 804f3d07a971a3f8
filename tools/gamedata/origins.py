"""Lets error messages name the line of a mistake. For this, the numbers and texts in the lists and dicts of these
modules store the line in which they are written."""
import ast
import importlib.machinery
import pathlib
import sys
import traceback
import warnings

HERE = pathlib.Path(__file__).resolve().parent


class Number(int):
    """An int that can have attributes."""


class Text(str):
    """A str that can have attributes."""


def mark(value, origin):
    marked = (Text if isinstance(value, str) else Number)(value)
    marked.origin = origin
    return marked


def line_of(path, number):
    return f"tools/gamedata/{pathlib.Path(path).name}:{number}"


class Marks(ast.NodeTransformer):
    """Replaces each number and text in the lists and dicts of a module by `mark(value, origin)`, except in
    functions."""
    def __init__(self, path):
        self.path = path
        self.in_list = False

    def visit_FunctionDef(self, node):
        return node

    visit_JoinedStr = visit_FunctionDef

    def visit_List(self, node):
        outside, self.in_list = self.in_list, True
        self.generic_visit(node)
        self.in_list = outside
        return node

    visit_Dict = visit_List

    def visit_Constant(self, node):
        if not self.in_list or type(node.value) not in (int, str):
            return node
        origin = ast.Constant(line_of(self.path, node.lineno))
        return ast.copy_location(ast.Call(ast.Name("__mark__", ast.Load()), [node, origin], []), node)


class Frames(ast.NodeTransformer):
    """Replaces list comprehensions by generators. These have a stack frame with the current row, which list
    comprehensions lack from Python 3.12 on."""
    def visit_ListComp(self, node):
        self.generic_visit(node)
        made = ast.copy_location(ast.GeneratorExp(node.elt, node.generators), node)
        return ast.copy_location(ast.Call(ast.Name("list", ast.Load()), [made], []), node)


class Loader(importlib.machinery.SourceFileLoader):
    def source_to_code(self, data, path, **_):
        tree = Frames().visit(Marks(path).visit(ast.parse(data, path)))
        return compile(ast.fix_missing_locations(tree), path, "exec")

    def exec_module(self, module):
        module.__mark__ = mark
        super().exec_module(module)


def finder(path):
    if pathlib.Path(path).resolve() != HERE:
        raise ImportError  # makes Python use its usual importer
    return importlib.machinery.FileFinder(path, (Loader, [".py"]))


def in_here(frames):
    return [(frame, line_of(frame.f_code.co_filename, line)) for frame, line in frames
            if pathlib.Path(frame.f_code.co_filename).parent == HERE]


def at_work(frames=None):
    """Returns the line of the row that is being processed, or else of the code. `frames` are pairs of frame and line,
    innermost first."""
    frames = in_here(frames or traceback.walk_stack(sys._getframe(2)))
    for frame, line in frames:
        if frame.f_globals["__name__"] == "__main__":
            break
        if frame.f_code.co_name == "<module>":
            return line
        known = [one.origin for value in frame.f_locals.values()
                 for one in (value if isinstance(value, (tuple, list)) else [value]) if hasattr(one, "origin")]
        if known:
            # The variables of earlier loops still exist, and hold values from other lines. The line that most values
            # come from is probably the right one.
            return max(known, key=known.count)
    return frames[0][1]


def tell(kind, error, trace):
    if issubclass(kind, SyntaxError):
        sys.exit(f"{line_of(error.filename, error.lineno)}: {error.msg}")
    frames = [*traceback.walk_tb(trace)][::-1]
    words = f"there's no {error}" if kind is KeyError else error
    hint = "" if kind is AssertionError else f" ({in_here(frames)[0][1]})"
    if kind in (TypeError, ValueError):
        hint += "; is there a comma behind each value?"
    sys.exit(f"{at_work(frames)}: {words}{hint}")


warnings.simplefilter("error", SyntaxWarning)  # most forgotten commas cause such a warning
sys.path_hooks.insert(0, finder)
sys.path_importer_cache.clear()
sys.excepthook = tell
