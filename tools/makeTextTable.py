#!/usr/bin/env python3
"""Turns data/texts.tsv into `enum class Text` and the constant table behind src/Foundation/texts/textTable.h.

usage: makeTextTable.py texts.tsv textNames.h textTable.cpp

Each row holds a text's name, its number and its wording in seven languages, with \\n, \\t and \\\\ for a line
break, a tab and a backslash. The number is the one by which translators know an older text: the program does
not use it, and new rows go without. A translation must hold the placeholders of the English text in the same
order: the program fills them with the same values, and any other placeholder would print garbage or end it.
A question is one in every language.

Many files include the header. It lists the names in the order of the alphabet and is written only when they
change, so that another wording or order of the rows compiles nothing but the table.
"""
import pathlib
import re
import sys

LANGUAGES = ["en", "pl", "es", "fr", "de", "it", "ja"]
ROW = re.compile(r"[a-z][A-Za-z0-9]*\t\d*(\t[^\t]*){%d}" % len(LANGUAGES))
PLACEHOLDER = re.compile(r"%[-+#0]*\d*(?:\.\d+)?(?:hh|h|ll|l|z)?[diouxXeEfgGcs]|\{\w+\}")
ESCAPES = {r"\n": "\n", r"\t": "\t", "\\\\": "\\"}
NO_TEXT = {"none": [""] * len(LANGUAGES)}


def readTexts(path):
    """Returns {name: [wordings]} in the order of the enum, or ends the build with every fault of the file."""
    texts, faults = {}, []
    lines = pathlib.Path(path).read_text(encoding="utf-8").splitlines()
    if lines[0].split("\t") != ["name", "number", *LANGUAGES]:
        sys.exit(f"{path}:1: error: the columns must be name, number and {' '.join(LANGUAGES)}")
    for place, line in enumerate(lines[1:], 2):
        if not ROW.fullmatch(line):
            faults.append(f"{path}:{place}: error: a row is a name, a number or none, and {len(LANGUAGES)} texts")
            continue
        name, _, *columns = line.split("\t")
        if name in texts or name in NO_TEXT:
            faults.append(f"{path}:{place}: error: the name {name} is taken")
        english = PLACEHOLDER.findall(columns[0])
        for language, text in zip(LANGUAGES, columns):
            if text and PLACEHOLDER.findall(text) != english:
                faults.append(f"{path}:{place}: error: {name} in '{language}' has other placeholders "
                              f"than the English one ({' '.join(english) or 'none'})")
            if text and name.startswith("ask") and "?" in columns[0] and not re.search("[?？]", text):
                faults.append(f"{path}:{place}: error: {name} in '{language}' asks nothing")
        texts[name] = [re.sub(r"\\[nt\\]", lambda m: ESCAPES[m[0]], text) for text in columns]
    if faults:
        sys.exit("\n".join(faults))
    return NO_TEXT | dict(sorted(texts.items()))


def header(texts):
    return ('#pragma once\n\n#include "Foundation/texts/localizedTexts.h"\n\nenum class Text : int {\n'
            + "".join(f"    {name},\n" for name in texts) + "};\n")


def literal(text):
    escaped = text.replace("\\", "\\\\").replace('"', '\\"').replace("\n", "\\n").replace("\t", "\\t")
    return f'"{escaped}\\0"'


def table(texts):
    pool, rows, end = {}, [], 0
    for wordings in texts.values():
        for text in wordings:
            if text not in pool:
                pool[text] = end
                end += len(text.encode("utf-8")) + 1
        rows.append("    " + ", ".join(str(pool[text]) for text in wordings) + ",\n")
    return ('#include "Foundation/texts/textTable.h"\n\nconst std::uint32_t textOffsets[] = {\n' + "".join(rows)
            + "};\n\nconst char textPool[] =\n    " + "\n    ".join(map(literal, pool)) + ";\n")


def main(source, headerPath, tablePath):
    texts = readTexts(source)
    names = pathlib.Path(headerPath)
    names.parent.mkdir(parents=True, exist_ok=True)
    if not names.exists() or names.read_text() != header(texts):
        names.write_text(header(texts))
    pathlib.Path(tablePath).write_text(table(texts), encoding="utf-8")


if __name__ == "__main__":
    main(*sys.argv[1:])
