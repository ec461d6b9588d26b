#!/usr/bin/env python3
"""Fails when a source file includes something from a floor above its own.

The floors, from the ground up, are the folders of FLOORS; a file may include its own floor and
those below. src/Simulator is a program beside the house: it stands on everything but the windows.
Rooms (the folders inside a floor) must not include each other in a circle.
GTK itself is known only to the places of GTK_USERS; all other windows go through wxWidgets or those.
"""
import pathlib
import re
import sys

FLOORS = ["Foundation", "Application", "Project", "Core", "UI"]
ALLOWED = {floor: FLOORS[: level + 1] for level, floor in enumerate(FLOORS)}
ALLOWED["Simulator"] = ["Foundation", "Application", "Project", "Core", "Simulator"]
INCLUDE = re.compile(r'^\s*#\s*include\s*"([^"]+)"')
GTK_INCLUDE = re.compile(r'^\s*#\s*include\s*<((?:gtk|gdk|glib|gio|pango|X11)[^>]*)>')
GTK_USERS = ("UI/framework/", "UI/childWindows/", "UI/properties/", "UI/main.cpp")


def includes(root, pattern=INCLUDE):
    """Yields (file, line number, line, included path) for every include of that pattern below root."""
    for path in sorted(root.rglob("*")):
        if path.suffix not in (".h", ".cpp"):
            continue
        for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
            match = pattern.match(line)
            if match:
                yield path, number, line.strip(), match.group(1)


def findCircle(edges):
    """Returns one circle of rooms as a list, or None."""
    done, trail = set(), []

    def visit(room):
        if room in trail:
            return trail[trail.index(room):] + [room]
        if room in done:
            return None
        trail.append(room)
        for other in sorted(edges.get(room, ())):
            circle = visit(other)
            if circle:
                return circle
        trail.pop()
        done.add(room)
        return None

    for room in sorted(edges):
        circle = visit(room)
        if circle:
            return circle
    return None


def main():
    root = pathlib.Path(__file__).resolve().parent.parent / "src"
    faults, rooms = [], {}
    for path, number, line, target in includes(root):
        place = path.relative_to(root)
        floor, targetFloor = place.parts[0], target.split("/")[0]
        if targetFloor not in ALLOWED.get(floor, []):
            faults.append(f"src/{place}:{number}: {line}  ({floor} must not use {targetFloor})")
            continue
        room, targetRoom = "/".join(place.parts[:2]), "/".join(target.split("/")[:2])
        if targetFloor == floor and len(place.parts) > 2 and target.count("/") > 1 and room != targetRoom:
            rooms.setdefault(room, {})[targetRoom] = f"src/{place}:{number}"
    for path, number, line, _ in includes(root, GTK_INCLUDE):
        place = path.relative_to(root).as_posix()
        if not place.startswith(GTK_USERS):
            faults.append(f"src/{place}:{number}: {line}  (GTK is for {', '.join(GTK_USERS)})")
    circle = findCircle(rooms)
    if circle:
        faults.append("rooms include each other in a circle:")
        faults += [f"  {rooms[a][b]}: {a} uses {b}" for a, b in zip(circle, circle[1:])]
    print("\n".join(faults) if faults else "includes: every file stands on its own floor or those below")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main())
