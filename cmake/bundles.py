#!/usr/bin/env python3
"""Says which sources the compiler reads as one, since most of a file's time goes into what its neighbours need, too.
   bundles.py FOLDER SOURCE...       paths from here on; writes the bundles into FOLDER and names all that is to be compiled

Sources that know of events or panels are read by up to three, together with others that know of the same ones: so a new event
or panel concerns few of them. Those with the words of the tutorial, which grow often, are read alone, all others by eight.
Bundles stay as they are for as long as FOLDER does: whatever comes later is compiled by itself. Two sources that give different
things the same name never come together."""
import functools, glob, os, re, sys

BEGIN = r"^(?:template <.*> )?"
TYPE = re.compile(BEGIN + r"(?:struct|class|enum class|enum|union) (\w+)(?![\w:<]|[^{]*;)")
MACRO = re.compile(r"^#define (\w+)(?=\(| )")
OWN = [TYPE, MACRO, re.compile(r"^using (\w+)(?= =)"),
       re.compile(BEGIN + r"(?:static|constexpr|const|inline) [^=;({]*?(?<![\w:])(\w+)(?=[\[({=;]| =)")]
IN_NAMELESS = re.compile(BEGIN + r"[\w:].*?[ &*](\w+)(?=[\[({=;,]| =)|^\} (\w+)(?=;| =)")
INCLUDE = re.compile(r'^#include "([^"]+)"', re.M)
NEWS = ("game/ids/EventID.h", "game/ids/UIID.h", "game/ids/events/", "game/ids/panels/")
WORDS = "game/tutorial/GuideWords.h"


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
def shown_names(header):
    return {found[1] for line in text_of(header).splitlines() if (found := TYPE.match(line) or MACRO.match(line))}


@functools.cache
def seen_names(source):
    return set().union(*map(shown_names, seen_headers(source)))


@functools.cache
def news_of(source):
    return {header for header in seen_headers(source) if header.startswith(NEWS) and not header.endswith("/Declare.h")}


def fits(source, bundle):
    return not any(own_names(source) & (own_names(other) | seen_names(other)) or own_names(other) & seen_names(source)
                   for other in bundle)


def make_bundles(sources):
    """Begins with those that know most, and takes to each whoever knows of nearly the same."""
    left, bundles = sorted(sources, key=lambda source: (-len(news_of(source)), source)), []
    while left:
        bundle = [left.pop(0)]
        news = set(news_of(bundle[0]))
        while len(bundle) < (3 if news else 8) and WORDS not in seen_headers(bundle[0]):
            others = [source for source in left if bool(news_of(source)) == bool(news) and
                      len(news_of(source) ^ news) <= len(news) and WORDS not in seen_headers(source) and fits(source, bundle)]
            if not others:
                break
            next_one = min(others, key=lambda source: (len(news_of(source) ^ news), source))
            news |= news_of(next_one)
            left.remove(next_one)
            bundle.append(next_one)
        bundles.append(bundle)
    for header in sorted(set().union(*map(news_of, sources))):
        part_strangers(bundles, header)
    return bundles


def part_strangers(bundles, header):
    """Until a new event or panel there compiles at most twice as many sources as know of its area."""
    concerned = [bundle for bundle in bundles if any(header in news_of(source) for source in bundle)]
    strangers = [[source for source in bundle if header not in news_of(source)] for bundle in concerned]
    while 2 * sum(map(len, strangers)) > sum(map(len, concerned)):
        most = max(strangers, key=len)
        bundle = concerned.pop(strangers.index(most))
        strangers.remove(most)
        bundle[:] = [source for source in bundle if source not in most]
        bundles.append(most)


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
        bundle[:] = [source for source in bundle if source in sources]
        write(file, bundle)
    alone = set(sources).difference(*bundles.values())
    print(*(file for file, bundle in bundles.items() if bundle), *sorted(alone), sep=";", end="")


main(sys.argv[1], sys.argv[2:])
