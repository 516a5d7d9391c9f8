#!/usr/bin/env python3
"""Finds names that mean several things in one folder, whose sources the compiler reads as one.
   names.py SOURCE..."""
import collections, glob, os, re, sys

BEGIN = r"^(?:template <.*> )?"
TYPE = re.compile(BEGIN + r"(?:struct|class|enum class|enum|union) (\w+)(?![\w:<]|[^{]*;)")
OWN = [TYPE, re.compile(r"^(?:using|#define) (\w+)(?= =|\(| )"),
       re.compile(BEGIN + r"(?:static|constexpr|const|inline) [^=;({]*?(?<![\w:])(\w+)(?=[\[({=;]| =)")]
IN_NAMELESS = re.compile(BEGIN + r"[\w:].*?[ &*](\w+)(?=[\[({=;,]| =)|^\} (\w+)(?=;| =)")


def own_names(source):
    """What a source defines for itself, each with its line. Whatever clang-format leaves at a line's begin counts."""
    names, is_nameless = {}, False
    with open(source, encoding="utf-8") as lines:
        for number, line in enumerate(lines, 1):
            if line.startswith(("namespace {", "} // namespace")):
                is_nameless = line[0] == "n"
            elif line.startswith("#undef "):
                names.pop(line.split()[1], None)
            elif found := next(filter(None, (one.match(line) for one in OWN + [IN_NAMELESS] * is_nameless)), None):
                names.setdefault(found[found.lastindex], number)
    return names


def shown_types(header):
    with open(header, encoding="utf-8") as lines:
        return {found[1]: number for number, line in enumerate(lines, 1) if (found := TYPE.match(line))}


places = collections.defaultdict(list)
for folder in sorted({os.path.dirname(source) for source in sys.argv[1:]}):
    for file in glob.glob(f"{folder}/*.h") + [source for source in sys.argv[1:] if os.path.dirname(source) == folder]:
        for name, number in (shown_types if file.endswith(".h") else own_names)(file).items():
            places[folder, name].append(f"{file}:{number}")
doubles = {name: where for (_, name), where in places.items() if len(where) > 1}
for name, where in doubles.items():
    for place in where:
        print(f"{place}: error: {name} is also something else in this folder", file=sys.stderr)
if doubles:
    sys.exit("The compiler reads a folder's sources as one. Give these names that say more, or put what they share in one place.")
