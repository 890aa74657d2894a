#!/usr/bin/env python3
"""Writes the campaign's level file: make.py FILE

After a change raise `level_file_tag` in settings.conf, or players keep the levels that they have; and let
`prove_levels` play the levels that have changed.

Places are (x, z) from the middle of the board: x from -32 (left) to 32, z from -22 (near) to 32. They snap to
the grid of slots, 2 apart; two pieces need 4 between them. The pockets are 1 far right, 2 far left, 3 near left
and 4 near right. Pieces are W, B and Q; where the order counts, the white ones come first as they are listed.
"""
import math
import sys
import xml.etree.ElementTree as xml

STARS = " The clock only decides your stars."  # where the end of the time loses nothing
MODES = [
    ("Beat the Clock", "Pot every piece before the time runs out. If the striker falls in, the shot is undone."),
    ("Counted Shots", "Pot every piece before you run out of shots or of time."),
    ("In Order", "Always pot the marked piece next, and clear the board in time. "
                 "Potting another one too early undoes the shot."),
    ("Point Hunt", "Reach the points before the time runs out. White scores 20, black 10 and the queen 50."),
    ("Open Pockets", "Pot every piece in a marked pocket, or it comes back. "
                     "The marks move on after each good pot." + STARS),
    ("Moving Pockets", "Pot every piece before you run out of shots. The marks move on with time: a piece "
                       "comes back unless its pocket is marked when the shot ends." + STARS),
    ("Piece and Pocket", "Pot the marked piece in a marked pocket; otherwise it comes back. "
                         "The marks move on after each good pot." + STARS),
    ("Moving Target", "Pot the marked piece next. The marks on the pockets move on with time: "
                      "it comes back unless its pocket is marked when the shot ends." + STARS),
    ("Order and Count", "Always pot the marked piece next, before you run out of shots or of time. "
                        "A piece that falls too early comes back."),
    ("Sharpshooter", "Pot every piece in a marked pocket before you run out of shots or of time. "
                     "The marks move on after each good pot."),
    ("Sort the Colours", "Pot every piece. A pocket takes only so many white (CW) and black (CB) ones, "
                         "and sends the others back. The queen counts as black." + STARS),
    ("White Needs Cover", "Pot every piece. The white one stays down only if another falls before it, "
                          "or with the same shot." + STARS),
]
CLOCK, SHOTS, ORDER, POINTS, POCKETS, MOVING, PAIRED, TARGET, ORDER_SHOTS, SHARP, SORT, COVER = range(12)


# --- Figures: lists of (colour, x, z)

def at(colours, *places):
    return [(colour, x, z) for colour, (x, z) in zip(colours, places, strict=True)]


def line(colours, start, end):
    steps = len(colours) - 1
    return at(colours, *[[a + (b - a) * i / steps for a, b in zip(start, end)] for i in range(steps + 1)])


def arc(colours, middle, radius, first, last):
    """The angles are degrees, clockwise from straight ahead."""
    angles = [math.radians(first + (last - first) * i / (len(colours) - 1)) for i in range(len(colours))]
    return at(colours, *[(middle[0] + radius * math.sin(a), middle[1] + radius * math.cos(a)) for a in angles])


def ring(colours, middle, radius, first=0):
    return arc(colours, middle, radius, first, first + 360 - 360 / len(colours))


def mirrored(figure, swap=False):
    other = {"W": "B", "B": "W"} if swap else {}
    return figure + [(other.get(colour, colour), -x, z) for colour, x, z in figure]


# --- The levels. `pockets` has the open ones of each step, `timers` the seconds of four steps in turn, and
# `quotas` the white and the black pieces that each pocket takes.

LEVELS = []


def level(number, mode, pieces, time, shots=0, points=0, pockets="", timers=(), quotas=""):
    assert number == len(LEVELS) + 1
    LEVELS.append((number, mode, pieces, time, shots, points, pockets.split(), timers, quotas.split()))


# Each mode once, with few pieces before the far pockets.
level(1, CLOCK, at("W", (30, 30)), time=60)
level(2, SHOTS, mirrored(at("W", (30, 28))), time=100, shots=7)
level(3, POINTS, at("WBQ", (-30, 30), (32, 30), (22, 22)), time=120, points=60)
level(4, ORDER, at("WWB", (-32, 30), (30, 32), (-22, 22)), time=120)
level(5, POCKETS, at("WBW", (30, 30), (-32, 32), (20, 20)), time=140, pockets="1 2")
level(6, COVER, at("WBQ", (32, 32), (-30, 32), (-18, 18)), time=150)
level(7, SORT, mirrored(line("WW", (32, 32), (22, 22)), swap=True), time=270, quotas="20 02 00 00")
level(8, SHARP, at("BWB", (-30, 30), (22, 22), (-20, 18)), time=200, shots=15, pockets="2 1")
level(9, ORDER_SHOTS, line("WWB", (30, 30), (14, 14)), time=150, shots=11)
level(10, PAIRED, at("WBQ", (30, 30), (-22, 22), (18, 16)), time=320, pockets="14 23")
level(11, MOVING, mirrored(at("WB", (30, 30), (16, 16))),
      time=200, shots=15, pockets="12 14 12 23", timers=(30, 30, 30, 30))
level(12, TARGET, at("WWB", (22, 22), (-30, 30), (-18, 14)),
      time=160, pockets="14 12 23 12", timers=(30, 20, 30, 20))

# Lines and arcs.
level(13, CLOCK, line("WBWBW", (-24, 20), (24, 20)), time=190)
level(14, POINTS, arc("BWQWB", (0, 0), 22, -60, 60), time=180, points=90)
level(15, SHOTS, mirrored(line("WB", (24, 24), (14, 14))) + at("Q", (0, 4)), time=190, shots=14)
level(16, POCKETS, mirrored(line("WB", (24, 22), (24, 10))) + at("W", (0, 16)), time=170, pockets="23 14")
level(17, ORDER, line("WWBB", (-22, 22), (20, 4)), time=170)
level(18, SORT, mirrored(at("WB", (22, 22), (12, 12))) + at("Q", (0, 18)), time=220, quotas="12 11 01 10")
level(19, COVER, at("W", (0, 12)) + ring("BBBB", (0, 12), 12, 45), time=220)
level(20, MOVING, arc("WBWBW", (0, 34), 24, 115, 245),
      time=210, shots=16, pockets="23 12 14 12", timers=(40, 25, 40, 25))
level(21, PAIRED, at("WWBB", (-22, 20), (22, 16), (-16, 8), (14, 4)), time=290, pockets="23 14")
level(22, SHARP, line("WBW", (26, 24), (10, 8)) + line("BW", (-24, 24), (-16, 14)),
      time=220, shots=16, pockets="14 23")
level(23, TARGET, line("WWBQ", (24, 18), (-24, 18)), time=230, pockets="14 12 23 12", timers=(40, 25, 40, 25))
level(24, ORDER_SHOTS, line("WWW", (-22, 22), (-10, -2)) + line("BB", (10, 18), (22, 6)), time=230, shots=17)

# Rings, and pieces behind guards.
level(25, POINTS, at("Q", (0, 10)) + ring("WBWBWB", (0, 10), 12), time=200, points=110)
level(26, CLOCK, mirrored(at("WBW", (28, 28), (20, 16), (8, 8))), time=240)
level(27, SORT, line("WWW", (-20, 22), (-20, 2)) + line("BBB", (20, 22), (20, 2)), time=230, quotas="12 21 10 01")
level(28, SHOTS, ring("WBWBWB", (0, 6), 16, 30), time=180, shots=13)
level(29, ORDER, at("WWWBB", (26, 26), (-20, 20), (14, 14), (-8, 8), (2, 2)), time=190)
level(30, COVER, at("WQ", (28, 28), (-28, 28)) + mirrored(at("BB", (24, 18), (16, 22))), time=220)
level(31, SHARP, mirrored(line("WBW", (8, 20), (24, 4)), swap=True), time=230, shots=17, pockets="14 14 23 23")
level(32, TARGET, ring("WWWBB", (0, 10), 14), time=240, pockets="12 14 12 23", timers=(30, 40, 30, 40))
level(33, POCKETS, line("WBWB", (-18, 22), (18, 22)) + line("BWB", (-12, 8), (12, 8)),
      time=300, pockets="14 23 23 14")
level(34, ORDER_SHOTS, mirrored(line("WB", (10, 0), (22, 18))) + at("WQ", (0, -8), (0, 16)), time=240, shots=18)
level(35, MOVING, mirrored(arc("WBW", (36, 36), 22, 200, 250)),
      time=220, shots=17, pockets="14 12 23 12", timers=(45, 20, 45, 20))
level(36, PAIRED, at("WWBBQ", (18, 20), (-18, 12), (12, 4), (-10, -2), (0, 14)), time=230, pockets="14 23")

# Larger figures.
level(37, SHOTS, mirrored(line("WBW", (8, 0), (24, 24))) + at("BQ", (0, -8), (0, 12)), time=240, shots=18)
level(38, SORT, ring("WBWBWBWB", (0, 8), 18), time=270, quotas="22 22 00 00")
level(39, POINTS, line("BBBBB", (-16, -2), (16, -2)) + line("WWWW", (-18, 12), (18, 12)) + at("Q", (0, 22)),
      time=240, points=150)
level(40, ORDER, arc("WWW", (0, 0), 24, -45, 45) + arc("BBB", (0, 0), 12, 60, -60), time=220)
level(41, CLOCK, line("WBQBW", (-20, 8), (20, 8)) + at("WBBW", (0, 24), (0, 16), (0, 0), (0, -8)), time=270)
level(42, PAIRED, line("WWW", (22, 22), (22, -2)) + line("BBB", (-22, 22), (-22, -2)),
      time=200, pockets="14 14 14 23 23 23")
level(43, COVER, at("W", (0, 8)) + ring("BBBBBB", (0, 8), 8) + at("BQ", (-24, 22), (24, 22)), time=290)
level(44, MOVING, mirrored(at("WBW", (12, 22), (22, 12), (12, 0))) + at("QB", (0, 14), (0, -10)),
      time=280, shots=21, pockets="23 12 14 12", timers=(40, 20, 40, 20))
level(45, ORDER_SHOTS, at("WWWWBBB", (-24, 22), (-16, 6), (-8, 20), (0, 4), (8, 20), (16, 6), (24, 22)),
      time=260, shots=19)
level(46, POCKETS, mirrored(line("WBWB", (26, 26), (8, -4)), swap=True) + at("Q", (0, 10)),
      time=350, pockets="14 23")
level(47, TARGET, arc("WWWBBB", (0, 26), 22, 110, 250), time=280, pockets="14 12 23 12", timers=(45, 15, 45, 15))
level(48, SHARP, mirrored(at("WBWB", (18, 20), (6, 20), (18, 4), (6, 4))), time=300, shots=22, pockets="23 14")

# Full boards.
level(49, POINTS, at("Q", (0, 6)) + ring("BBBB", (0, 6), 6, 45) + ring("WBWBWBWB", (0, 6), 18), time=290, points=180)
level(50, ORDER, at("WWWWBBBQ", (22, 22), (-20, 22), (-20, -2), (16, -4), (14, 14), (-10, 14), (-10, 4), (2, 6)),
      time=320)
level(51, SORT, line("WBWBW", (-24, 18), (24, 18)) + line("BWBWB", (-20, 2), (20, 2)),
      time=320, quotas="32 23 01 10")
level(52, SHOTS, line("WBWB", (-12, 18), (12, 18)) + line("BQW", (-8, 10), (8, 10)) + at("WBW", (-4, 2), (4, 2), (0, -6)),
      time=310, shots=23)
level(53, TARGET, mirrored(line("WWB", (24, 20), (8, -4))) + at("Q", (0, 12)),
      time=260, pockets="14 12 23 12", timers=(40, 15, 40, 15))
level(54, COVER, at("W", (0, 22)) + arc("BBBBB", (0, 22), 12, 100, 260) + arc("BBQBB", (0, 22), 26, 120, 240),
      time=300)
level(55, MOVING, mirrored(ring("WBWBW", (16, 10), 8), swap=True),
      time=330, shots=26, pockets="14 12 23 12", timers=(45, 15, 45, 15))
level(56, PAIRED, ring("WWWWBBB", (0, 6), 18) + at("Q", (0, 6)), time=360, pockets="14 14 14 23 23 23 23 14")
level(57, POCKETS, mirrored(at("WBWBW", (20, 24), (20, 14), (20, 4), (10, 14), (10, -6))) + at("Q", (0, 4)),
      time=360, pockets="23 14 14 23")
level(58, ORDER_SHOTS, line("WWW", (-16, 20), (16, 20)) + line("WQB", (16, 6), (-16, 6)) + line("BBB", (-16, -8), (16, -8)),
      time=320, shots=24)
level(59, SHARP, mirrored(line("WBW", (24, 22), (8, 10))) + mirrored(line("BW", (8, -2), (20, -8))) + at("Q", (0, 4)),
      time=350, shots=26, pockets="14 23")
level(60, CLOCK, at("Q", (0, 4)) + ring("WBWBWB", (0, 4), 8) + ring("BWBWBWBWBWBW", (0, 4), 18), time=510)


# --- The file

def aim_line(number):
    """Long at first; from the middle of the campaign on it is shorter than in a match. It follows the number of
    levels, so a further one changes it a little in some others."""
    return 40 if number <= 3 else round(32 - 24 * (number / len(LEVELS)) ** 0.7)


def slot(x, z):
    """Region and slot, as RegionData counts them."""
    column, row = 16 + round(x / 2), 16 - round(z / 2)
    assert 0 <= column < 33 and 0 <= row < 28
    return row // 14 * 3 + column // 11 + 1, row % 14 * 11 + column % 11 + 1


def add(parent, name, **fields):
    element = xml.SubElement(parent, name)
    for field, values in fields.items():
        for value in values if isinstance(values, (list, tuple)) else [values]:
            xml.SubElement(element, field).text = str(value)
    return element


def add_level(world, number, mode, pieces, time, shots, points, pockets, timers, quotas):
    element = add(world, "level", levelnumber=number, mode_id=mode, gamemodename=MODES[mode][0], starrating=0,
                  raylength=aim_line(number), totaltimeallocated=time, numberofcarromenstowin=len(pieces),
                  numberofshots=shots, scorerestrictor=points)
    steps = add(element, "listofpotsactive")
    for index, step in enumerate(pockets):
        add(steps, "pots", index=index, potnumber=list(step))
    add(element, "listoftimersforpockets", timerforpot=timers)
    takes = add(element, "listofpotsassociatedwithcarromens")
    for pocket, (white, black) in enumerate(quotas, 1):
        add(takes, "pot", potnumber=pocket, wccount=white, bccount=black)
    regions = add(element, "regionlist")
    for colour, x, z in pieces:  # an entry each, so that their order stays
        region, place = slot(x, z)
        add(add(regions, "region", number=region), "carromen",
            typeofcarromen={"W": "white", "B": "black", "Q": "queen"}[colour], positionofcarromeninregion=place)


def main(path):
    root = xml.Element("campaign")
    descriptions = add(root, "modedescription")
    for mode, (_, description) in enumerate(MODES):
        add(descriptions, "mode", mode_id=mode, mode_description=description)
    world = add(add(root, "worlds"), "world")
    for one in LEVELS:
        add_level(world, *one)
    xml.ElementTree(root).write(path, encoding="utf-8", xml_declaration=True)


if __name__ == "__main__":
    main(sys.argv[1])
