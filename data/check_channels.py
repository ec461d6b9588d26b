#!/usr/bin/env python3
"""Checks the live-channel definitions. Usage: check_channels.py <data folder>

Prints one line for everything that falls short and ends with 1, or prints nothing and ends with 0.
XML/log/NOTES.md in the data folder tells why the rules are as they are.
"""
import glob
import os
import sys
import xml.etree.ElementTree as ET

LIVE, REFERENCE, REQUIRED = "XML/log/version3_*.xml", "XML/log/version2_156.xml", "required-channels.txt"
LASTING = ("guid", "storage", "type", "unit", "divider", "logFreqMult", "channel")

RAW_RANGE = {"ubyte": (0, 255), "sbyte": (-128, 127), "word": (0, 65535), "sword": (-32768, 32767)}
SIZE = {"ubyte": 1, "sbyte": 1, "word": 2, "sword": 2}
FRAME_LIMIT = 452            # what the older edition's link carries 25 times a second; 483 would fit the frame
ARRAY_GROUPS = range(4096, 4105)
RESERVED_NUMBERS = {99, 100, 250, 251}
DISPLAY_ONLY = {"processSwitchesDummy", "roundtrip", "rssi", "KLVversion"}
RECEIVABLE = ("gpsSpeed", "wheelSpeed", "canSwitch", "CANain", "RPM2nd", "drivenSpeed", "undrivenSpeed", "vssSpeed",
              "canBusRevLimiterTarget", "rotarySwitchCAN", "wboLambda", "lateralG", "CLT", "IAT")
WINDOW_TITLES = ("Custom ", "Graph log", "Scope", "Dyno", "Autotune", "Tune Display", "Scatter", "Project comparator")
MAX_GROUP_ROWS = 32
DEFAULTS = {"userName": "", "unit": "", "divider": "1", "logFreqMult": "1", "gaugeMin": "0", "gaugeMax": "1", "tick": "100",
            "channel": "0", "gauge": "0"}

faults = []


def fault(where, text):
    faults.append(f"{where}: {text}")


class Channel:
    def __init__(self, element):
        self.attributes = {**DEFAULTS, **element.attrib}
        self.name = self["name"]
        self.storage, _, width = self["storage"].partition(":")
        self.width = int(width or 0)
        self.list = None
        if self["type"].startswith("paramList"):
            self.list = self["type"][10:] or self.name

    def __getitem__(self, attribute):
        return self.attributes.get(attribute, "")

    def number(self, attribute):
        return float(self[attribute])

    def scale(self):
        """What one raw step is worth; a negative divider multiplies."""
        divider = self.number("divider")
        return -divider if divider < 0 else 1 / divider


def read_channels(root, file):
    """The channels, and the value lists that stand behind the channels which use them."""
    channels, lists = [], {}
    for element in root.find("frameData/variables"):
        if element.tag == "symbol":
            channel = Channel(element)
            if channel.storage not in SIZE or channel["type"].split(":")[0] not in ("value", "bool", "paramList"):
                fault(file, f"{channel.name}: unknown storage or type")
                continue
            if channel.list in lists:
                fault(file, f"{channel.name}: stands behind its value list, which then stays empty")
            channels.append(channel)
        elif element.tag == "paramlist":
            items = [(int(i.get("value")), i.get("name")) for i in element]
            lists[element.get("name")] = (element.get("bitfield") == "1", items)
    return channels, lists


def lay_out_frame(channels):
    """Gives every channel its byte offset and returns the frame size in bytes."""
    offset = container = used = 0                       # the open bit-field container, in bits
    for c in channels:
        size = SIZE[c.storage] * int(c["logFreqMult"])
        if c.width:
            if container != size * 8 or c.width > container - used:
                offset += container // 8
                container, used = size * 8, 0
            c.offset = offset
            used += c.width
        else:
            offset += container // 8
            container = used = 0
            c.offset = offset
            offset += size
    return offset + container // 8


def check_identity(file, channels):
    for what, keys in (("name", [c.name.lower() for c in channels]),
                       ("display name", [c["userName"] for c in channels]),
                       ("guid", [c["guid"] for c in channels]),
                       ("channel number", [c["channel"] for c in channels if c["channel"] != "0"])):
        for key in sorted({k for k in keys if keys.count(k) > 1}):
            fault(file, f"{what} {key!r} is used more than once")
    guids = {int(c["guid"]) for c in channels if c["guid"].isdecimal()}
    for gap in sorted(set(range(len(channels))) - guids):
        fault(file, f"no channel has guid {gap}")
    if len(channels) > 1000:
        fault(file, "guids end at 999")
    first = channels[0]
    if (first["guid"], first["userName"]) != ("0", "None"):
        fault(file, "the first channel must have guid 0 and the display name None")
    if not any(c["guid"] == "144" and c.name.startswith(RECEIVABLE) for c in channels):
        fault(file, "guid 144 must be a channel that can be received over CAN")


def check_channel(file, c, lists):
    def bad(text):
        fault(file, f"{c.name}: {text}")

    if not c.name.isidentifier() or c.name in DISPLAY_ONLY:
        bad("this name cannot be used")
    if not c["userName"] or any(sign in c["userName"] for sign in "[];,&\t"):
        bad("display name missing, or with a sign that formulas, menus or CSV files use")
    if "C" in c["unit"] and c["unit"] != "C":
        bad("the letter C in a unit turns into °C")
    if "offset" in c.attributes:
        bad("the ECU knows no offset when it compares or sends the channel")
    if c.offset > 511 or c.width > 15:
        bad("the ECU's own channel table cannot describe this place or width")
    divider = c.number("divider")
    if divider != int(divider) or divider < 1 and divider != -2:
        bad("divider must be a whole number from 1, or -2")
    if c["channel"] != "0" and (c.width or int(c["channel"]) > 255 or int(c["channel"]) in RESERVED_NUMBERS):
        bad("numbered channels are no bit fields; numbers go to 255 without " + str(sorted(RESERVED_NUMBERS)))

    low, high = RAW_RANGE[c.storage]
    if c.width:
        low, high = 0, (1 << c.width) - 1
    if c.list:
        is_bits, items = lists.get(c.list, (False, []))
        values = [value for value, _ in items]
        names = [name for _, name in items]
        top = (1 << len(values) - 1) - 1 if is_bits else len(values) - 1
        if len(values) < 2 or values != list(range(len(values))) or len(set(names)) < len(names) or top > high:
            bad(f"value list {c.list}: at least two different names for the values from 0 on, none left out")
        if c.number("gaugeMax") != top:
            bad(f"gaugeMax must be {top}, the highest value of its list")

    minimum, maximum = c.number("gaugeMin"), c.number("gaugeMax")
    limits = [float(c["minLimit"] or minimum), float(c["maxLimit"] or maximum)]
    if not minimum < maximum or limits[0] > minimum or limits[1] < maximum:
        bad("gaugeMin must lie below gaugeMax, both within minLimit and maxLimit")
    if limits[0] < low * c.scale() - 1e-6 or limits[1] > high * c.scale() + 1e-6:
        bad(f"range {limits} does not fit the storage")
    marks = [float(c[a]) for a in ("redStart", "alarm") if c[a]]
    if (len(marks) == 2) != (c["alarmCond"] in ("gt", "lt")) or any(not minimum <= m <= maximum for m in marks):
        bad("redStart, alarm and alarmCond (gt or lt) belong together, within the gauge range")
    if c["gauge"] == "1":
        steps = (maximum - minimum) / c.number("tick")
        if abs(steps - round(steps)) > 1e-6 or not 1 <= round(steps) <= 8:
            bad("tick must divide the gauge range into 1 to 8 equal parts")


def check_required(file, path, by_name):
    with open(path, encoding="utf-8") as lines:
        for line in lines:
            name, *wanted = line.split("#")[0].split() or [None]
            if name and name not in by_name:
                fault(file, f"{name} is missing")
                continue
            for item in wanted:
                attribute, _, value = item.partition("=")
                found = by_name[name][attribute].split(":")[0]
                if found != value if value else found in ("", "0"):
                    fault(file, f"{name}: {attribute} must be {value or 'given'}, not {found or 'missing'}")


def check_presets(file, root, by_name):
    for preset in root.iterfind("presets/preset"):
        names = [s.get("name") for s in preset]
        families = {f"virtualLog:{i}" for i in ARRAY_GROUPS}
        for name in names:
            if name and name not in by_name and name not in families:
                fault(file, f"preset {preset.get('name')}: no channel {name}")
        if len(names) > 16 or len(names) % 2:
            fault(file, f"preset {preset.get('name')}: at most 16 names, left and right for each strip")


def check_groups(file, root, by_name):
    listed = set()
    titles = [g.get("name") for g in root.iterfind("logGroups/group")]
    for group in root.iterfind("logGroups/group"):
        title, names = group.get("name"), [i.get("name") for i in group]
        if titles.count(title) > 1 or title in by_name or title.startswith(WINDOW_TITLES):
            fault(file, f"log group {title}: another window can have this title")
        if len(names) > MAX_GROUP_ROWS or len(set(names)) < len(names):
            fault(file, f"log group {title}: at most {MAX_GROUP_ROWS} rows, each channel once")
        for name in names:
            if name not in by_name or by_name[name]["group"] == "Debug":
                fault(file, f"log group {title}: no channel {name} to show")
        listed.update(names)
    for c in by_name.values():
        if c.name not in listed and c["group"] != "Debug" and c["userName"] != "None":
            fault(file, f"{c.name}: in no log group")


def check_older(file, by_name, newest):
    """An older version may lack the newest channels; all others mean the same in both."""
    for name, c in by_name.items():
        changed = [a for a in LASTING if name in newest and c[a] != newest[name][a]]
        if name not in newest or changed:
            fault(file, f"{name}: {', '.join(changed) or 'missing'} in the newest version")


def check_live(folder, file):
    """Checks one version and returns its channels."""
    root = ET.parse(os.path.join(folder, file)).getroot()
    channels, lists = read_channels(root, file)
    by_name = {c.name: c for c in channels}
    size = lay_out_frame(channels)
    if size > FRAME_LIMIT:
        fault(file, f"the frame has {size} bytes, {FRAME_LIMIT} are allowed")
    check_identity(file, channels)
    for c in channels:
        check_channel(file, c, lists)
    for name in sorted(set(lists) - {c.list for c in channels}):
        fault(file, f"value list {name} is used by no channel")
    check_presets(file, root, by_name)
    check_groups(file, root, by_name)
    return by_name


def main(folder):
    *older, newest = sorted(glob.glob(LIVE, root_dir=folder))
    channels = check_live(folder, newest)
    check_required(newest, os.path.join(folder, REQUIRED), channels)
    for file in older:
        check_older(file, check_live(folder, file), channels)

    root = ET.parse(os.path.join(folder, REFERENCE)).getroot()
    names = [c.name for c in read_channels(root, REFERENCE)[0]]
    if len(set(names)) < len(names) or names[0] != next(iter(channels)) or len(root) != 1:
        fault(REFERENCE, "each name once, the empty channel first, nothing but frameData")

    print(*faults, sep="\n", end="\n" if faults else "")
    return bool(faults)


if __name__ == "__main__":
    if len(sys.argv) != 2:
        sys.exit(__doc__)
    sys.exit(main(sys.argv[1]))
