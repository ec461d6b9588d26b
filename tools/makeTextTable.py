#!/usr/bin/env python3
"""Turns data/texts.tsv into the constant table behind src/Foundation/texts/textTable.h.

usage: makeTextTable.py texts.tsv textTable.cpp

Each row holds a text's number and its wording in seven languages, with \\n, \\t and \\\\ for a line break, a tab
and a backslash. A translation must hold the placeholders of the English text in the same order: the program
fills them with the same values, and any other placeholder would print garbage or end the program.
"""
import re
import sys

LANGUAGES = ["en", "pl", "es", "fr", "de", "it", "ja"]
PLACEHOLDER = re.compile(r"%[-+#0]*\d*(?:\.\d+)?(?:hh|h|ll|l|z)?[diouxXeEfgGcs]|\{\w+\}")
ESCAPES = {r"\n": "\n", r"\t": "\t", "\\\\": "\\"}


def readTexts(path):
    """Returns {number: [texts]}, or ends the build with every fault that the file has."""
    texts, faults = {}, []
    with open(path, encoding="utf-8") as file:
        lines = file.read().splitlines()
    if lines[0].split("\t") != ["id", *LANGUAGES]:
        sys.exit(f"{path}:1: error: the columns must be id and {' '.join(LANGUAGES)}")
    for number, line in enumerate(lines[1:], 2):
        textId, *columns = line.split("\t")
        if not textId.isdecimal() or len(columns) != len(LANGUAGES) or int(textId) in texts:
            faults.append(f"{path}:{number}: error: a row is a new number and {len(LANGUAGES)} texts")
            continue
        english = PLACEHOLDER.findall(columns[0])
        for language, text in zip(LANGUAGES, columns):
            if text and PLACEHOLDER.findall(text) != english:
                faults.append(f"{path}:{number}: error: text {textId} in '{language}' has other placeholders "
                              f"than the English one ({' '.join(english) or 'none'})")
        texts[int(textId)] = [re.sub(r"\\[nt\\]", lambda m: ESCAPES[m[0]], text) for text in columns]
    if faults:
        sys.exit("\n".join(faults))
    return texts


def literal(text):
    escaped = text.replace("\\", "\\\\").replace('"', '\\"').replace("\n", "\\n").replace("\t", "\\t")
    return f'"{escaped}\\0"'


def main(source, target):
    texts = readTexts(source)
    pool, offsets, end = {"": 0}, [], 1
    for textId in range(max(texts) + 1):
        for text in texts.get(textId, [""] * len(LANGUAGES)):
            if text not in pool:
                pool[text] = end
                end += len(text.encode("utf-8")) + 1
            offsets.append(pool[text])
    with open(target, "w", encoding="utf-8") as out:
        out.write('#include "Foundation/texts/textTable.h"\n\n')
        out.write(f"const int textCount = {len(offsets) // len(LANGUAGES)};\n\n")
        out.write("const std::uint32_t textOffsets[] = {\n")
        for start in range(0, len(offsets), len(LANGUAGES)):
            out.write("    " + ", ".join(map(str, offsets[start:start + len(LANGUAGES)])) + ",\n")
        out.write("};\n\nconst char textPool[] =\n    " + "\n    ".join(map(literal, pool)) + ";\n")


if __name__ == "__main__":
    main(*sys.argv[1:])
