#!/usr/bin/python3
"""Makes the effects out of sines and noise.

    ./effects.py          all of them
    ./effects.py coins    those whose name begins so

Each function below returns one sound; its name is the file's. The tones are those of the music, G A B D E, so that an
effect never rubs against it. How loud a sound is in the end says its place in LOUDNESS, not the numbers within it.
"""

import sys
from pathlib import Path

import numpy as np

from audio import RATE, decibels, loudness, samples, write

FOLDER = Path(__file__).parents[2] / "content/bundles/sound_common"
chance = np.random.default_rng(1)

# What is struck, as (share of the pitch, strength, seconds until it has faded).
WOOD = [(1, 1, 0.22), (3.9, 0.2, 0.08), (9.2, 0.05, 0.03)]
BELL = [(1, 1, 0.7), (2, 0.25, 0.5), (2.76, 0.12, 0.25), (5.4, 0.04, 0.1)]
GLASS = [(1, 1, 0.5), (2.32, 0.2, 0.3), (4.25, 0.08, 0.12)]
GONG = [(1, 1, 2.2), (1.48, 0.7, 1.9), (2.13, 0.6, 1.5), (2.71, 0.45, 1.1), (3.4, 0.3, 0.8), (4.6, 0.2, 0.5)]


def clock(seconds):
  return np.arange(samples(seconds)) / RATE


def pitch(name):
  """The frequency of a note such as "d5"."""
  return 440 * 2 ** (("c d ef g a b".index(name[0]) - 9) / 12 + int(name[1]) - 4)


def struck(note, material=WOOD, softness=0.002):
  frequency = pitch(note) if isinstance(note, str) else note
  time = clock(max(seconds for _, _, seconds in material))
  edges = np.minimum(1, time / softness) * (1 - time / time[-1])
  sound = sum(strength * np.sin(2 * np.pi * frequency * share * time) * np.exp(-5 * time / seconds)
              for share, strength, seconds in material)
  return sound * edges


def swing(frequencies):
  """A sine whose frequency changes from moment to moment."""
  return np.sin(2 * np.pi * np.cumsum(frequencies) / RATE)


def along(seconds, *values):
  """From value to value at equal distances."""
  return np.interp(clock(seconds) / seconds, np.linspace(0, 1, len(values)), values)


def noise(seconds, low, high):
  """A hiss between two frequencies."""
  spectrum = np.fft.rfft(chance.normal(size=samples(seconds)))
  frequencies = np.fft.rfftfreq(samples(seconds), 1 / RATE) + 1
  spectrum /= np.sqrt(1 + (low / frequencies) ** 6) * np.sqrt(1 + (frequencies / high) ** 6)
  sound = np.fft.irfft(spectrum, samples(seconds))
  return sound / sound.std() / 3


def air(centers, width=0.5):
  """Noise that passes by: a hiss around a frequency that changes from moment to moment."""
  low = band = 0.0
  sound = np.empty(len(centers))
  steps = 2 * np.sin(np.pi * np.minimum(centers, 7000) / RATE)
  for i, (step, hiss) in enumerate(zip(steps, noise(len(centers) / RATE, 100, 2000))):
    low += step * band
    band += step * (hiss - low - width * band)
    sound[i] = band
  return sound / sound.std() / 3


def hump(seconds, top=0.4):
  """Swells until `top` of the time and fades."""
  share = clock(seconds) / seconds
  return np.sin(np.pi * share ** (np.log(0.5) / np.log(top))) ** 2


def fading(seconds):
  time = clock(seconds)
  return np.exp(-5 * time / seconds) * np.minimum(1, time / 0.002) * (1 - time / seconds)


def together(*parts):
  """Sounds, each with the second at which it begins and its strength."""
  whole = np.zeros(max(samples(at) + len(sound) for at, _, sound in parts))
  for at, strength, sound in parts:
    whole[samples(at):samples(at) + len(sound)] += strength * sound
  return whole


def row(notes, distance, material=WOOD, softness=0.002):
  return together(*((i * distance, 1, struck(note, material, softness)) for i, note in enumerate(notes.split())))


# Hands and windows


def click():
  return together((0, 1, struck("d5")), (0, 0.15, noise(0.02, 1500, 5000) * fading(0.02)))


def refused():
  """Two dull knocks: not now."""
  return row("c4 b3", 0.09, softness=0.006)


def select():
  return row("b4 e5", 0.05)


def place_changed():
  return struck("g4")


def window_open():
  return together((0, 0.5, air(along(0.25, 500, 1800)) * hump(0.25)), (0.05, 0.8, row("g4 d5", 0.07)))


def window_close():
  return together((0, 0.5, air(along(0.2, 1500, 500)) * hump(0.2, 0.3)), (0.02, 0.8, row("d5 g4", 0.06)))


# Money and gifts


def coin(high, low):
  return together((0, 0.6, struck(low, GLASS)), (0.06, 1, struck(high, GLASS)))


def coins_1():
  return coin("e6", "b5")


def coins_2():
  return coin("d6", "a5")


def coins_3():
  return coin("g6", "d6")


def cash():
  return together((0, 1, coin("e6", "b5")), (0.09, 0.7, coin("g6", "d6")), (0.17, 0.5, coin("d6", "a5")))


def crystals():
  return row("b5 e6 g6 b6", 0.055, GLASS, 0.004)


def buy_item():
  return together((0, 1, struck("g4")), (0, 0.2, noise(0.06, 300, 1500) * fading(0.06)), (0.09, 0.6, coin("g6", "d6")))


def get_award():
  return together((0, 1, row("g4 b4 d5 g5", 0.09)), (0.27, 0.7, row("g5 b5 d6", 0.03, BELL, 0.004)))


# The farm


def harvest():
  leaves = [(at, strength, noise(0.05, 1200, 4500) * hump(0.05, 0.2))
            for at, strength in ((0, 0.4), (0.05, 0.6), (0.09, 0.4))]
  return together(*leaves, (0.12, 1, swing(along(0.09, 330, 660)) * fading(0.09)))


def better(steps, bells):
  return together((0, 0.8, row(steps, 0.08)), (0.16, 0.8, row(bells, 0.03, BELL)))


def upgrade():
  return better("d5 g5", "b5 d6")


def upgrade_2():
  return better("e5 g5", "b5 e6")


def upgrade_3():
  return better("d5 a5", "d6 g6")


def new_opened_field():
  return together((0, 0.4, air(along(0.6, 400, 2500)) * hump(0.6, 0.6)), (0.1, 0.8, row("d4 g4 b4 d5 g5", 0.08)),
                  (0.5, 0.6, row("b5 d6", 0.04, BELL, 0.004)))


def level_complete():
  call = [(0.12 * i, 0.6, horn(note, 0.11)) for i, note in enumerate(("g4", "b4", "d5"))]
  chord = [(0.38, 0.6, horn(note, 0.9)) for note in ("d4", "g4", "b4", "g5")]
  return together(*call, *chord, (0.4, 0.8, row("g5 b5 d6 g6", 0.08, BELL, 0.004)))


def boost_activate():
  rise = swing(along(0.35, 196, 294, 587)) + 0.3 * swing(along(0.35, 392, 588, 1174))
  return together((0, 0.6, rise * hump(0.35, 0.7)), (0.27, 0.8, row("d5 a5 d6", 0.04, BELL)))


def truck_horn():
  time = clock(0.13)
  reed = sum(np.sin(2 * np.pi * pitch(note) * time * over) / over**2 for note in ("g4", "b4") for over in (1, 2, 3, 4))
  toot = reed * np.minimum(1, time / 0.015) * np.minimum(1, (0.13 - time) / 0.04)
  return together((0, 1, toot), (0.18, 1, toot))


def truck_engine():
  beats = np.cumsum([0, 0.1, 0.09, 0.08, 0.07, 0.065, 0.06, 0.06, 0.06, 0.06, 0.06, 0.06])
  putt = swing(along(0.07, 420, 220)) * fading(0.07) + 0.8 * noise(0.07, 500, 1500) * fading(0.07)
  return together(*((at, strength, putt) for at, strength in zip(beats, np.linspace(1, 0.2, len(beats)))))


def robot_placed():
  servo = swing(along(0.16, 300, 520, 480)) + 0.3 * swing(along(0.16, 600, 1040, 960))
  tin = [(1, 1, 0.16), (2.7, 0.4, 0.1), (5.1, 0.15, 0.05)]
  return together((0, 0.3, servo * hump(0.16)), (0.14, 0.8, struck(245, tin)), (0.24, 0.5, row("d5 a5", 0.07)))


def drone():
  time = clock(1.2)
  speed = along(1.2, 196, 225, 220, 196) * (1 + 0.01 * np.sin(2 * np.pi * 7 * time))
  blades = sum(swing(speed * over * detuned) / over**0.7 for over in (1, 2, 3, 4) for detuned in (1, 1.013))
  return (blades + 0.4 * noise(1.2, 400, 1500) * (1 + swing(speed)) / 2) * hump(1.2)


def chirps(*calls):
  """Each call begins at a second and slides through frequencies."""
  return together(*((at, 1, swing(along(0.07, *slide)) * hump(0.07)) for at, *slide in calls))


def sparrow_1():
  return chirps((0, 2900, 3700, 3000), (0.12, 3100, 3900, 2900))


def sparrow_2():
  return chirps((0, 3600, 2900), (0.1, 3000, 3500, 3300), (0.2, 3600, 2800))


def sparrow_3():
  return chirps((0, 2700, 3400, 3200))


# The map


def place_building():
  return together((0, 1, swing(along(0.16, 330, 130)) * fading(0.16)), (0, 0.3, noise(0.1, 200, 1200) * fading(0.1)),
                  (0.07, 0.5, row("g4 d5", 0.07)))


def merge():
  meeting = swing(along(0.25, 294, 392)) + swing(along(0.25, 587, 392))
  return together((0, 0.4, meeting * hump(0.25, 0.7)), (0.22, 0.9, row("g5 b5 d6", 0.025, BELL)))


def zone_unlock():
  return together((0, 0.9, swing(along(0.3, 160, 70)) * fading(0.3)),
                  (0.02, 0.4, air(along(0.7, 500, 3000)) * hump(0.7)),
                  (0.15, 0.7, row("d4 a4 d5 e5 a5", 0.09, BELL)))


# The robots' fair


def fair_lights():
  """Eleven lamps go on within four and a half seconds, slower and slower, as they do on the panel."""
  times = [0, *(7 * (1 - (1 - (lamp - 0.5) / 10) ** (1 / 3)) for lamp in range(1, 11))]
  notes = "g4 a4 b4 d5 e5 g5 a5 b5 d6 e6 g6".split()
  switch = noise(0.015, 1500, 5000) * fading(0.015)
  return together(*((at, 0.3, switch) for at in times),
                  *((at + 0.01, 0.7, struck(note, GLASS)) for at, note in zip(times, notes)))


def fair_power_machine():
  """Both sliders run up and down, each way half a second, three times."""
  up = along(0.5, 0, 0.12, 0.5, 0.88, 1)
  height = np.concatenate([up, 1 - up] * 3)
  hum = 140 * 2 ** (1.5 * height)
  whirr = swing(hum) + 0.5 * swing(hum * 2.01) + 0.2 * swing(hum * 3)
  ends = np.minimum(1, np.minimum(clock(3), 3 - clock(3)) / 0.08)
  pings = [(at, 0.35, struck("d6", GLASS)) for at in (0.5, 1.5, 2.5)]
  return together((0, 0.5, whirr * (0.5 + 0.5 * height) * ends), *pings)


def fair_gongs():
  return together((0, 1, struck("d4", GONG, 0.006)), (0, 0.2, noise(0.05, 200, 1500) * fading(0.05)))


def fair_win():
  call = [(0.14 * i, 1, horn(note, 0.12)) for i, note in enumerate(("d4", "g4", "b4"))]
  chord = [(0.42, 1, horn(note, 0.7)) for note in ("g4", "b4", "d5")]
  claps = [(at, chance.uniform(0.5, 1.5), noise(0.03, 700, 2500) * fading(0.03))
           for at in 0.45 + 1.2 * chance.beta(1.2, 2, 60)]
  return together(*call, *chord, *claps)


def horn(note, seconds):
  """Overtones come with the breath and go before it does."""
  time, breath = clock(seconds), np.minimum(1, np.minimum(clock(seconds) / 0.03, (seconds - clock(seconds)) / 0.08))
  return sum(np.sin(2 * np.pi * pitch(note) * over * time) * breath ** over / over**1.3 for over in range(1, 7))


def fair_crowd_boo():
  """Two dozen voices, each sinking a little in its own time."""

  def voice():
    seconds, height = chance.uniform(0.9, 1.3), chance.uniform(110, 230)
    trembling = 1 + 0.008 * np.sin(2 * np.pi * chance.uniform(4, 6) * clock(seconds))
    tone = height * along(seconds, 0.94, 1, 0.97, 0.8) * trembling
    overtones = np.arange(1, 9)
    mouth = np.exp(-((height * overtones - 320) / 160) ** 2) + 0.7 * np.exp(-((height * overtones - 800) / 200) ** 2)
    return sum(strength * swing(tone * over) for over, strength in zip(overtones, mouth)) * hump(seconds, 0.3)

  voices = [(chance.uniform(0, 0.25), 1, voice()) for _ in range(24)]
  return together(*voices, (0, 1.5, noise(1.4, 400, 1100) * hump(1.4)))


def whoosh():
  return air(along(0.32, 500, 1700, 700)) * hump(0.32)


def whoosh_2():
  return air(along(0.26, 700, 2200, 900)) * hump(0.26, 0.5)


def whoosh_3():
  return air(along(0.38, 400, 1300, 500)) * hump(0.38, 0.55)


def splat(height, drops):
  """A soft blow, the wet skin and a few drops."""
  falling = [(0.05 + 0.05 * i, 0.35, swing(along(0.04, drop, drop * 1.7)) * fading(0.04))
             for i, drop in enumerate(drops)]
  return together((0, 0.8, swing(along(0.12, height, height / 2)) * fading(0.12)),
                  (0, 1, air(along(0.14, 1800, 500)) * fading(0.14)), *falling)


def tomatoe_hit():
  return splat(330, (500, 700))


def tomatoe_2_hit():
  return splat(290, (620, 450, 560))


def tomatoe_3_hit():
  return splat(380, (800,))


# How loud they are heard, in decibels: what happens all the time is soft.
LOUDNESS = {
  -22: [sparrow_1, sparrow_2, sparrow_3, drone, truck_engine, place_changed],
  -20: [click, refused, select, window_open, window_close, coins_1, coins_2, coins_3, harvest, truck_horn, fair_power_machine,
        tomatoe_hit, tomatoe_2_hit, tomatoe_3_hit],
  -19: [upgrade, upgrade_2, upgrade_3],
  -17: [cash, crystals, buy_item, robot_placed, place_building, boost_activate, fair_lights, whoosh, whoosh_2,
        whoosh_3],
  -15: [get_award, new_opened_field, level_complete, merge, zone_unlock, fair_gongs, fair_win, fair_crowd_boo],
}


def main():
  FOLDER.mkdir(exist_ok=True)
  for level, effects in LOUDNESS.items():
    for effect in effects:
      if not effect.__name__.startswith(tuple(sys.argv[1:]) or ""):
        continue
      global chance
      chance = np.random.default_rng(1)  # so that one sound stays as it is when another one changes
      sound = effect()
      fade = samples(0.01)
      sound[-fade:] *= np.linspace(1, 0, fade)
      sound *= decibels(level - loudness(sound))
      write(FOLDER / f"{effect.__name__}.ogg", sound, quality=3)
      print(f"{effect.__name__}: {len(sound) / RATE:.2f} s, highest {20 * np.log10(np.abs(sound).max()):.1f} dB")


if __name__ == "__main__":
  main()
