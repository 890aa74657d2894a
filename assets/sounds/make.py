"""Makes all sounds of the game out of damped tones and filtered noise: python3 make.py FOLDER [NAME...]"""

import array
import math
import random
import sys

# What rings when something is struck: frequency in Hz, loudness, and seconds until a third of it is left.
STRIKER = [(1980, 1.0, .010), (3170, .75, .008), (4730, .5, .006), (6900, .3, .004), (9400, .12, .002)]
PIECE = [(2740, 1.0, .008), (4210, .7, .006), (6080, .45, .004), (8700, .2, .003)]
BOARD = [(168, .55, .050), (257, .8, .046), (389, .7, .036), (571, .5, .028), (862, .35, .020), (1330, .2, .013)]
FRAME = [(143, .6, .060), (221, 1.0, .055), (348, .8, .042), (530, .55, .030), (790, .35, .020), (1180, .2, .012)]
BLOCK = [(1, 1.0, .035), (2.42, .45, .018), (4.1, .2, .010), (6.3, .1, .005)]  # times the pitch
BAR = [(1, 1.0, .40), (3.93, .28, .10), (9.2, .10, .03)]
CHIP = [(3300, 1.0, .016), (4870, .8, .014), (7150, .5, .010), (9900, .25, .006)]


class Sound:
    def __init__(self, seconds, rate=44100):
        self.rate = rate
        self.samples = [0.0] * int(seconds * rate)

    def add(self, at, samples, gain=1.0):
        first = int(at * self.rate)
        part = self.samples[first:first + len(samples)]
        self.samples[first:first + len(part)] = [a + gain * b for a, b in zip(part, samples)]
        return self

    def tone(self, at, pitch, gain, decay):
        if pitch > self.rate * .45:
            return self
        turn, shrink = 2 * math.pi * pitch / self.rate, math.exp(-1 / (decay * self.rate))
        a, b = 2 * shrink * math.cos(turn), shrink * shrink
        last, now = 0.0, math.sin(turn) * shrink
        samples = []
        for _ in range(int(7 * decay * self.rate)):
            samples.append(last)
            last, now = now, a * now - b * last
        return self.add(at, samples, gain)

    def strike(self, at, material, gain=1.0, pitch=1.0):
        for frequency, loudness, decay in material:
            self.tone(at, frequency * pitch, gain * loudness, decay)
        return self

    def noise(self, at, low, high, gain, decay, attack=.0004):
        """Noise between two frequencies that comes and goes."""
        keep_low, keep_high = (math.exp(-2 * math.pi * f / self.rate) for f in (low, high))
        below = soft = softer = 0.0
        samples = []
        for i in range(int((attack + 7 * decay) * self.rate)):
            value = random.uniform(-1, 1)
            soft += (1 - keep_high) * (value - soft)
            softer += (1 - keep_high) * (soft - softer)
            below += (1 - keep_low) * (softer - below)
            time = i / self.rate
            shape = time / attack if time < attack else math.exp((attack - time) / decay)
            samples.append((softer - below) * shape)
        loudest = max(map(abs, samples))
        return self.add(at, samples, gain / loudest)


def striker_on_piece():
    return (Sound(.25).noise(0, 1500, 9000, .9, .0012).strike(0, STRIKER, .8).strike(.0004, PIECE, .5)
            .strike(0, BOARD, .28, 1.15))


def piece_on_piece(pitch):
    return (Sound(.2).noise(0, 2000, 10000, .6, .0009).strike(0, PIECE, .7, pitch)
            .strike(.0005, PIECE, .5, pitch * 1.06).strike(0, BOARD, .14, 1.3 * pitch))


def frame(pitch, click=.18):
    return (Sound(.35).noise(0, 200, 2200, .7, .004).strike(0, FRAME, .8, pitch).strike(0, BOARD, .3, pitch)
            .strike(0, PIECE, click, .8))


def pocketed(at, sound, pitch=1.0, gain=1.0):
    """The rim, the net that catches, and the piece that comes to hang in it."""
    return (sound.strike(at, BOARD, .45 * gain, 1.5 * pitch).strike(at, PIECE, .10 * gain, .75 * pitch)
            .noise(at + .030, 160, 1100, .8 * gain, .040, .014).tone(at + .033, 118 * pitch, .5 * gain, .045)
            .noise(at + .125, 300, 1600, .16 * gain, .030, .010))


def shot(power):
    """A finger's flick, the striker that leaves, and its way over the wood."""
    return (Sound(.45).noise(0, 700, 5000, .55 + .3 * power, .0022)
            .strike(.0005, STRIKER, .30 + .35 * power, .92).strike(0, BOARD, .22 + .35 * power, 1.05)
            .noise(.004, 500, 2600, .05 + .10 * power, .05 + .05 * power, .02))


def tap(pitch, gain=1.0):
    return Sound(.25).noise(0, 900, 5000, .18 * gain, .0015).strike(0, BLOCK, gain, pitch)


def bars(*notes, seconds=1.6):
    """Wooden bars struck with a soft mallet: (at, pitch, loudness) of each."""
    sound = Sound(seconds)
    for at, pitch, gain in notes:
        sound.strike(at, BAR, gain, pitch).noise(at, 300, 1800, .08 * gain, .004)
    return sound


def set_out():
    """Nineteen pieces come to lie around one another."""
    sound = Sound(1.3)
    for i in range(19):
        at = 1.0 * (i / 19) ** .8 + random.uniform(0, .015)
        sound.strike(at, PIECE, random.uniform(.15, .4), random.uniform(.85, 1.1))
        sound.strike(at, BOARD, random.uniform(.15, .3), random.uniform(1.1, 1.5))
    return sound


def chips(count, seconds):
    sound = Sound(seconds)
    for i in range(count):
        at = (i + random.uniform(0, .7)) * (seconds - .1) / count
        pitch, gain = random.uniform(.8, 1.25), random.uniform(.3, 1)
        sound.strike(at, CHIP, gain, pitch).strike(at + random.uniform(.006, .02), CHIP, .5 * gain, pitch * 1.09)
    return sound


def ticks(count, seconds, pitch):
    sound = Sound(seconds)
    for i in range(count):
        sound.strike(i * seconds / count, BLOCK, 1 if i % 2 == 0 else .6, pitch if i % 2 == 0 else pitch * .84)
    return sound


D, E, FIS, G, A, B, CIS = 293.66, 329.63, 369.99, 392.0, 440.0, 493.88, 554.37


def logo():
    """Six pieces click together, the queen drops between them, and a chord opens."""
    sound = bars((.92, D, .5), (.92, 2 * D, .7), (1.02, 2 * FIS, .6), (1.12, 2 * A, .6), (1.22, 4 * D, .7), seconds=2.1)
    for i in range(6):
        sound.add(.40 + .07 * i, piece_on_piece(.86 + .045 * i).samples, .5)
    sound.add(.92, frame(.9, .5).samples, .55)
    end = int(.6 * sound.rate)
    sound.samples[-end:] = [value * (1 - i / end) for i, value in enumerate(sound.samples[-end:])]
    return sound


EFFECTS = {  # how loud, and how it is made
    "StrikerHittingCarromen": (.62, striker_on_piece),
    "carromStrikerSound": (.62, striker_on_piece),
    "carrommenCollisionSound1": (.42, lambda: piece_on_piece(1)),
    "carrommenCollisionSound2": (.42, lambda: piece_on_piece(1.07)),
    "carrommenCollisionSound3": (.42, lambda: piece_on_piece(.94)),
    "CarromenHittingBorder": (.45, lambda: frame(1.1, .3)),
    "boundaryStrike1": (.5, lambda: frame(1)),
    "boundaryStrike2": (.5, lambda: frame(1.08)),
    "boundaryStrike3": (.5, lambda: frame(.93)),
    "boundaryStrike4": (.5, lambda: frame(1.16)),
    "CarrommenMoveSound": (.15, lambda: Sound(.6).noise(0, 500, 2600, 1, .08, .03)),
    "carrommenSinglePotSound1": (.6, lambda: pocketed(0, Sound(.5))),
    "carrommenSinglePotSound2": (.6, lambda: pocketed(0, Sound(.5), 1.12)),
    "carrommenMultiplePotSound1": (.6, lambda: pocketed(.11, pocketed(0, Sound(.6)), 1.15, .8)),
    "carrommenMuliplePotSound2": (.6, lambda: pocketed(.15, pocketed(0, Sound(.65), 1.1), .95, .8)),
    "StrikerPowerMin": (.35, lambda: shot(0)),
    "StrikerPowerMedium": (.5, lambda: shot(.5)),
    "StrikerPowerMax": (.65, lambda: shot(1)),
    "LogoSound": (.45, logo),
    "startAnimSound": (.4, set_out),
    "ButtonTabNormal": (.32, lambda: tap(1050)),
    "ButtonTabOn": (.32, lambda: tap(1250)),
    "ButtonTabOff": (.32, lambda: tap(830)),
    "playBtnPressedSound": (.35, lambda: tap(790).add(.06, tap(1180).samples[:8000])),
    "DialogOpenSound": (.3, lambda: tap(620).add(.07, tap(930).samples[:8000], .8)),
    "OnWin": (.5, lambda: bars((0, 2 * D, .7), (.13, 2 * FIS, .7), (.26, 2 * A, .8), (.39, 4 * D, 1),
                               (.39, 2 * FIS, .5), (.85, 2 * A, .4), (.98, 4 * D, .9), (.98, 4 * FIS, .5), seconds=2.6)),
    "PlayerFoundSound": (.42, lambda: bars((0, 2 * A, .8), (.12, 4 * D, 1))),
    "PlayerScrollSound": (.2, lambda: ticks(8, 1.2, 1300)),
    "ChipsCollectionSound": (.34, lambda: chips(16, 1.1)),
    "TimerNormal": (.3, lambda: ticks(2, 1.0, 760)),
}


# --- Music: a thumb piano, a wooden bass and a hand drum. Each song goes around without a seam.

class Song:
    def __init__(self, beats, tempo):
        self.rate, self.beat = 22050, 60 / tempo
        self.length = int(beats * self.beat * self.rate)
        self.sides = [[0.0] * self.length, [0.0] * self.length]
        self.notes = {}

    def play(self, beat, name, make, gain, pan=0.0):
        """What would ring on behind the end is heard at the beginning."""
        if name not in self.notes:
            self.notes[name] = make().samples
        samples = self.notes[name]
        first = int((beat * self.beat + random.uniform(0, .008)) * self.rate) % self.length
        gain *= random.uniform(.85, 1)
        for side, share in zip(self.sides, (1 - pan, 1 + pan)):
            for at, part in ((first, samples[:self.length - first]), (0, samples[self.length - first:])):
                side[at:at + len(part)] = [a + gain * share * b for a, b in zip(side[at:at + len(part)], part)]

    def pluck(self, beat, pitch, gain=1.0, pan=0.0):
        tine = [(1, 1.0, .38), (2.0, .12, .22), (5.4, .10, .05), (8.9, .04, .02)]
        self.play(beat, ("pluck", pitch),
                  lambda: Sound(2.2, self.rate).strike(0, tine, 1, pitch).noise(0, 600, 3000, .06, .003), gain, pan)

    def bass(self, beat, pitch, gain=1.0):
        string = [(1, 1.0, .45), (2.01, .5, .28), (3.02, .2, .15), (4.05, .08, .08)]
        self.play(beat, ("bass", pitch), lambda: Sound(2.4, self.rate).strike(0, string, 1, pitch), gain)

    def drum(self, beat, high, gain=1.0):
        skin = [(196, 1, .05), (311, .4, .03), (480, .2, .02)] if high else [(78, 1, .11), (124, .4, .06)]
        self.play(beat, ("drum", high),
                  lambda: Sound(.6, self.rate).strike(0, skin).noise(0, 300, 2500, .15, .006), gain, .15 if high else 0)

    def shaker(self, beat, gain=1.0):
        self.play(beat, "shaker", lambda: Sound(.2, self.rate).noise(0, 4000, 9000, 1, .022, .015), gain, -.3)

    def room(self):
        """Late, ever softer copies, from one side to the other."""
        dry = [side[:] for side in self.sides]
        for number, (delay, gain) in enumerate(
                ((.031, .20), (.047, .17), (.071, .15), (.103, .12), (.149, .10), (.211, .08), (.307, .06), (.433, .04))):
            shift = int(delay * self.rate)
            for side in (0, 1):
                source = dry[(side + number) % 2]
                late = source[-shift:] + source[:-shift]
                self.sides[side] = [a + gain * b for a, b in zip(self.sides[side], late)]
        return self


def lobby_song():
    """Sixteen easy bars under the lamp."""
    song = Song(64, 92)
    chords = [(D / 4, (D, FIS, A, 2 * E)), (B / 4, (D, FIS, B, 2 * D)), (G / 4, (D, G, B, 2 * FIS)), (A / 4, (E, A, CIS, 2 * E))]
    steps = (0, 2, 1, 3, 2, 1, 3, 2), (0, 1, 3, 2, 1, 3, 2, 1)
    melody = {  # beat: pitch, of the second half
        32: 2 * A, 33.5: 2 * FIS, 34: 2 * E, 35: 2 * D, 36: 2 * FIS, 38.5: 2 * E, 39: 2 * D, 40: B, 41.5: 2 * D,
        42: 2 * E, 43: 2 * G, 44: 2 * FIS, 45.5: 2 * E, 46.5: CIS, 48: 2 * A, 49.5: 2 * B, 50: 2 * A, 51: 2 * FIS,
        52: 2 * E, 54.5: 2 * FIS, 55: 2 * D, 56: 2 * G, 57.5: 2 * FIS, 58: 2 * E, 59: 2 * D, 60: 2 * E}
    for bar in range(16):
        low, notes = chords[bar % 4]
        start = 4 * bar
        song.bass(start, low, .50)
        song.bass(start + 2.5, low * (1.5 if bar % 2 else 1), .32)
        for i, step in enumerate(steps[bar // 2 % 2]):
            if bar % 4 == 3 and i == 7:
                continue
            song.pluck(start + i / 2, notes[step], (.34, .20, .26, .20)[i % 4], (-.35, .35)[i % 2])
        if bar >= 4:
            song.drum(start, False, .34)
            song.drum(start + 1.5, True, .13)
            song.drum(start + 2.5, False, .22)
            song.drum(start + 3, True, .17)
            for i in range(8):
                song.shaker(start + i / 2, .030 if i % 2 else .016)
    for beat, pitch in melody.items():
        song.pluck(beat, pitch, .40, .1)
    return song.room()


def level_song():
    """Sparse and calm, with room to think."""
    song = Song(64, 76)
    phrases = ((0, A), (1.5, 2 * D), (2, 2 * E), (5, 2 * D), (6.5, B), (7, A)), \
              ((0, FIS), (1.5, A), (2, B), (4.5, A), (5, FIS), (6, E)), \
              ((0, B), (1, 2 * D), (2.5, 2 * FIS), (4, 2 * E), (5.5, 2 * D), (6, B)), \
              ((0, A), (2, FIS), (3, E), (4, D))
    roots = (D / 4, G / 4, B / 4, A / 4)
    for part in range(8):
        start = 8 * part
        song.bass(start, roots[part % 4], .50)
        song.bass(start + 4, roots[part % 4] * (1.5 if part % 2 else 2), .26)
        for beat, pitch in phrases[(part + part // 4) % 4]:
            song.pluck(start + beat, pitch, .36, .25 * math.sin(beat))
            if part >= 4 and beat % 2 == 0:
                song.pluck(start + beat + .75, pitch / 2, .16, -.3)
        for beat in (0, 3.5, 4):
            song.drum(start + beat, False, .20)
        song.drum(start + 6, True, .09)
    return song.room()


SONGS = {"OutGameMusic": (.30, lobby_song), "InGameMusic": (.24, level_song)}


def save(path, channels, rate, loudness):
    factor = loudness * 32767 / max(max(map(abs, channel)) for channel in channels)
    samples = array.array("h", (round(value * factor) for moment in zip(*channels) for value in moment))
    if sys.byteorder == "big":
        samples.byteswap()
    number = lambda value, size: value.to_bytes(size, "little")
    body = samples.tobytes()
    width = 2 * len(channels)
    with open(path, "wb") as file:
        file.write(b"RIFF" + number(36 + len(body), 4) + b"WAVEfmt " + number(16, 4) + number(1, 2)
                   + number(len(channels), 2) + number(rate, 4) + number(rate * width, 4) + number(width, 2)
                   + number(16, 2) + b"data" + number(len(body), 4) + body)


def main(folder, *names):
    for name in names or [*EFFECTS, *SONGS]:
        random.seed(7)  # what belongs together differs in pitch alone
        path = f"{folder}/{name}.wav"
        if name in SONGS:
            loudness, make = SONGS[name]
            song = make()
            save(path, song.sides, song.rate, loudness)
        else:
            loudness, make = EFFECTS[name]
            sound = make()
            save(path, [sound.samples], sound.rate, loudness)


main(*sys.argv[1:])
