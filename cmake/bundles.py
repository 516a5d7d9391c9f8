#!/usr/bin/env python3
"""Says which sources the compiler reads as one, since most of a file's time goes into what its neighbours need, too.
   bundles.py FOLDER SOURCE...       paths from here on; writes the bundles into FOLDER and names all that is to be compiled

Up to eight that include much of the same come together, as long as a new event, a new panel or a new word of the tutorial compiles at
most twice as many as know of its area. Two that give different things the same name never do. Bundles stay as they are for as long
as FOLDER does: whatever comes later, or fits no more, is compiled by itself."""
import collections, functools, glob, heapq, itertools, os, re, sys

BEGIN = r"^(?:template <.*> )?"
TYPE = re.compile(BEGIN + r"(?:struct|class|enum class|enum|union) (\w+)(?![\w:<]|[^{]*;)")
MACRO = re.compile(r"^#define (\w+)(?=\(| )")
OWN = [TYPE, MACRO, re.compile(r"^using (\w+)(?= =)"),
       re.compile(BEGIN + r"(?:static|constexpr|const|inline) [^=;({]*?(?<![\w:])(\w+)(?=[\[({=;]| =)")]
IN_NAMELESS = re.compile(BEGIN + r"[\w:].*?[ &*](\w+)(?=[\[({=;,]| =)|^\} (\w+)(?=;| =)")
FUNCTION = re.compile(BEGIN + r"[\w:].*?[ &*](\w+)\(")
INCLUDE = re.compile(r'^#include "([^"]+)"', re.M)
NEWS = ("game/ids/EventID.h", "game/ids/UIID.h", "game/ids/events/", "game/ids/panels/", "game/tutorial/GuideWords.h")


@functools.cache
def text_of(file):
    with open(file, encoding="utf-8") as opened:
        return opened.read()


@functools.cache
def own_names(source):
    """What a source defines for itself. Whatever clang-format leaves at a line's begin counts."""
    names, is_nameless = set(), False
    for line in text_of(source).splitlines():
        if line.startswith(("namespace {", "} // namespace")):
            is_nameless = line[0] == "n"
        elif line.startswith("#undef "):
            names.discard(line.split()[1])
        elif found := next(filter(None, (one.match(line) for one in OWN + [IN_NAMELESS] * is_nameless)), None):
            names.add(found[found.lastindex])
    return names


@functools.cache
def seen_headers(source):
    seen, left = set(), [source]
    while left:
        new = {header for header in INCLUDE.findall(text_of(left.pop())) if os.path.exists(header)} - seen
        seen |= new
        left += new
    return seen


@functools.cache
def shown_names(header, kinds):
    return {found[1] for line in text_of(header).splitlines() for kind in kinds if (found := kind.match(line))}


@functools.cache
def seen_names(source):
    kinds = [TYPE, MACRO]
    if source.startswith("tests/"):  # outside of all namespaces, where a function of its own would hide or double the game's
        kinds.append(FUNCTION)
    return set().union(*(shown_names(header, tuple(kinds)) for header in seen_headers(source)))


@functools.cache
def news_of(source):
    return {header for header in seen_headers(source) if header.startswith(NEWS) and not header.endswith("/Declare.h")}


@functools.cache
def lines_of(file):
    return text_of(file).count("\n")


@functools.cache
def can_be_one(source, other):
    return not (own_names(source) & (own_names(other) | seen_names(other)) or own_names(other) & seen_names(source))


class Bundle:
    def __init__(self, sources):
        self.sources = sources
        self.news = set().union(*map(news_of, sources))
        self.headers = set().union(*map(seen_headers, sources))


def strangers(one, other):
    """How many more sources each header's news compile when both bundles are one."""
    return collections.Counter(dict.fromkeys(other.news - one.news, len(one.sources)) |
                               dict.fromkeys(one.news - other.news, len(other.sources)))


def make_bundles(sources):
    """Joins the two that share most lines and bring fewest strangers together, again and again."""
    keys = itertools.count()
    bundles = {next(keys): Bundle([source]) for source in sources}
    knowing = collections.Counter(header for source in sources for header in news_of(source))
    compiled, offers = knowing.copy(), []

    def offer(key, other_key):
        one, other = bundles[key], bundles[other_key]
        if len(one.sources) + len(other.sources) <= 8:
            shared = sum(map(lines_of, one.headers & other.headers))
            heapq.heappush(offers, (-shared / (10 + strangers(one, other).total()), key, other_key))

    for pair in itertools.combinations(bundles, 2):
        offer(*pair)
    while offers:
        _, *pair = heapq.heappop(offers)
        if not all(key in bundles for key in pair):
            continue
        one, other = (bundles[key] for key in pair)
        more = strangers(one, other)
        if (any(compiled[header] + more[header] > 2 * knowing[header] for header in more) or
                not all(itertools.starmap(can_be_one, itertools.product(one.sources, other.sources)))):
            continue
        compiled += more
        for key in pair:
            del bundles[key]
        joined, rest = next(keys), list(bundles)
        bundles[joined] = Bundle(one.sources + other.sources)
        for key in rest:
            offer(joined, key)
    return [bundle.sources for bundle in bundles.values()]


def write(file, bundle):
    text = "".join(f'#include "{source}"\n' for source in bundle)
    if not os.path.exists(file) or text_of(file) != text:
        with open(file, "w", encoding="utf-8") as opened:
            opened.write(text)


def main(folder, sources):
    bundles = {file: INCLUDE.findall(text_of(file)) for file in sorted(glob.glob(f"{folder}/*.cpp"))}
    if not bundles:
        os.makedirs(folder, exist_ok=True)
        bundles = {f"{folder}/{number:02}.cpp": bundle for number, bundle in enumerate(make_bundles(sources))}
    for file, bundle in bundles.items():
        fitting = []  # until a change gives two of them the same name
        for source in bundle:
            if source in sources and all(can_be_one(source, other) for other in fitting):
                fitting.append(source)
        bundle[:] = fitting
        write(file, bundle)
    alone = set(sources).difference(*bundles.values())
    print(*(file for file, bundle in bundles.items() if bundle), *sorted(alone), sep=";", end="")


main(sys.argv[1], sys.argv[2:])
