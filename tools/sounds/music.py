#!/usr/bin/python3
"""Plays the scores in scores/ with a General MIDI sound font and writes them as endless loops.

    ./music.py                  all of them
    ./music.py farm_main_theme  one
    ./music.py --check          only tell where a melody rubs against its chord

A score is a text; a long piece has several, numbered, which follow each other. First the tempo and the voices:

    beats 4   tempo 88
    voice flute  program 73  level -3  pan 20  lowest d5

`program` is the instrument's number in General MIDI, counted from 0; `drum` one of its drums. `level` says how loud
the voice is heard beside the others, in decibels, `pan` where it stands from -100 (left) to 100. `lowest` is where the
chord's notes begin. `ring 3` lets each note sound for three beats if the chords allow it.

Then the sections, in the order in which they are played. `=A` begins one; `=B A` first copies the voices of an
earlier one. Bars stand between `|`; an empty one repeats the one before. A bar's words share its time equally:

    chords | G        | Em7 C     |
    flute  | b4 - d5 g5 . . | D5 - -  |   a note, in capitals louder; - lasts on; . is silent
    guitar | 1 3 5 3        | *       |   the chord's notes counted from the lowest, * all of them within an octave
    bass   | r - - r        | r r     |   the chord's root or, after a slash, its bass
    shaker | x . X .        |             a drum

`flute+oboe | …` is played by both. What follows // is a remark.
"""

import re
import subprocess
import sys
import tempfile
from pathlib import Path

import numpy as np

from audio import RATE, decibels, loudness, room, write

FOLDER = Path(__file__).parent
FONT = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3"
LOUDNESS, QUALITY = -27, 0.5  # of every piece
TICKS = 480
NAMES = {"c": 0, "d": 2, "e": 4, "f": 5, "g": 7, "a": 9, "b": 11}
CHORDS = {"": (0, 4, 7), "m": (0, 3, 7), "dim": (0, 3, 6), "sus4": (0, 5, 7), "6": (0, 4, 7, 9), "m6": (0, 3, 7, 9),
          "7": (0, 4, 7, 10), "m7": (0, 3, 7, 10), "maj7": (0, 4, 7, 11), "7sus4": (0, 5, 7, 10), "add9": (0, 2, 4, 7)}


def pitch(name):
  letter, sign, octave = re.fullmatch(r"([a-g])([#b]?)(\d?)", name.lower()).groups()
  return NAMES[letter] + {"#": 1, "b": -1, "": 0}[sign] + 12 * (int(octave or -1) + 1)


class Chord:
  def __init__(self, text):
    name, _, bass = text.partition("/")
    root, kind = re.fullmatch(r"([A-G][#b]?)(.*)", name).groups()
    self.text, self.root = text, pitch(bass or root) % 12
    self.notes = {(pitch(root) + step) % 12 for step in CHORDS[kind]} | {self.root}

  def above(self, lowest):
    return [note for note in range(lowest, lowest + 48) if note % 12 in self.notes]


def read(path):
  """The piece's settings, its voices and its bars, each of them a dictionary from a voice's name to its words."""
  settings, voices, sections, section = {}, {}, {}, None
  for line in path.read_text().splitlines():
    words = line.partition("//")[0].split()
    if not words:
      continue
    if words[0] == "voice":
      voices[words[1]] = dict(zip(words[2::2], words[3::2]))
    elif words[0][0] == "=":
      section = sections[words[0][1:]] = dict(sections[words[1]]) if len(words) > 1 else {}
    elif section is None:
      settings |= dict(zip(words[::2], map(float, words[1::2])))
    else:
      names, *rows = [part.split() for part in line.partition("//")[0].split("|")[:-1]]
      for name in names[0].split("+"):
        section[name] = [row or rows[max(i for i in range(n) if rows[i])] for n, row in enumerate(rows)]
  bars = []
  for name, section in sections.items():
    for voice, rows in section.items():
      if len(rows) != len(section["chords"]):
        sys.exit(f"{path.name}, {name}: {voice} has {len(rows)} bars, not {len(section['chords'])}")
      if voice != "chords" and voice not in voices:
        sys.exit(f"{path.name}, {name}: there is no voice {voice}")
    bars += [{voice: rows[n] for voice, rows in section.items()} for n in range(len(section["chords"]))]
  return settings, voices, bars


def chord_at(beat, bars, beats):
  chords = bars[int(beat // beats) % len(bars)]["chords"]
  return Chord(chords[int(beat % beats / beats * len(chords) + 1e-6)])


def notes(name, voice, bars, beats):
  """(beat, length in beats, pitch, force) of all notes of a voice."""
  played, last = [], 0
  for number, bar in enumerate(bars):
    words = bar.get(name, ["."])
    step = beats / len(words)
    for index, word in enumerate(words):
      at = number * beats + index * step
      if word == "-":
        for note in played[len(played) - last:]:
          note[1] += step
        continue
      chord, lowest = chord_at(at, bars, beats), pitch(voice.get("lowest", "c3"))
      accent, word = 0 if word == word.lower() else 14, word.lower()
      if word == ".":
        pitches = []
      elif word == "x":
        pitches = [int(voice["drum"])]
      elif word == "*":
        pitches = [note for note in chord.above(lowest) if note < lowest + 12]
      elif word == "r":
        pitches = [next(note for note in chord.above(lowest) if note % 12 == chord.root)]
      elif word.isdigit():
        pitches = [chord.above(lowest)[int(word) - 1]]
      else:
        pitches = [pitch(word)]
      on_beat = 5 if at % beats == 0 else 0 if at % 1 == 0 else -5
      played += [[at, step, note, 76 + accent + on_beat] for note in pitches]
      last = len(pitches)
  for note in played:
    at, written, tone, _ = note
    note[1] = max(written * 0.95, float(voice.get("ring", 0)))
    while note[1] > written and tone % 12 not in chord_at(at + note[1] - 0.01, bars, beats).notes:
      note[1] -= 0.25  # nothing rings on into a chord that it doesn't belong to
  return played


def midi(played, voice, tempo, end, random):
  """A MIDI file; like a player's hands, it is never quite exact."""
  channel = 9 if "drum" in voice else 0
  events = [(0, bytes([0xC0 | channel, int(voice.get("program", 0))])), (end, bytes([0xB0 | channel, 20, 0]))]
  for at, length, note, force in played:
    again = min((other[0] for other in played if other[2] == note and other[0] > at), default=at + length)
    start = at + 0.02 + random.uniform(0, 0.012)  # the same lateness for all keeps the first note whole
    stop = min(at + length, again - 0.01) + 0.02
    events += [(start, bytes([0x90 | channel, note, int(np.clip(force + random.normal(0, 4), 30, 115))])),
               (stop, bytes([0x80 | channel, note, 0]))]
  track, now = bytearray(b"\0\xFF\x51\3" + round(60e6 / tempo).to_bytes(3, "big")), 0
  for at, message in sorted((round(at * TICKS), message) for at, message in events):
    wait, now = at - now, at
    track += bytes([0x80 | wait >> 14 & 0x7F, 0x80 | wait >> 7 & 0x7F, wait & 0x7F]) + message
  track += b"\0\xFF\x2F\0"
  return (b"MThd" + (6).to_bytes(4, "big") + bytes([0, 0, 0, 1]) + TICKS.to_bytes(2, "big")
          + b"MTrk" + len(track).to_bytes(4, "big") + track)


def play(file):
  with tempfile.TemporaryDirectory() as folder:
    score, sound = Path(folder, "score.mid"), Path(folder, "sound.raw")
    score.write_bytes(file)
    command = ["fluidsynth", "-niq", "-osynth.dynamic-sample-loading=1", "-R0", "-C0", "-g0.5", f"-r{RATE}"]
    subprocess.run([*command, "-Traw", "-Ofloat", f"-F{sound}", FONT, score], check=True, capture_output=True)
    return np.fromfile(sound, "<f4").reshape(-1, 2).mean(axis=1)


def perform(path):
  """How long the piece is, and how it sounds, which lasts longer. Fourier's transform is fast with round numbers."""
  settings, voices, bars = read(path)
  beats, random = settings["beats"], np.random.default_rng(1)
  beat = 100 * round(RATE * 60 / settings["tempo"] / 100)  # in samples
  size, tempo = int(len(bars) * beats) * beat, RATE * 60 / beat
  whole = (size // RATE + 10) * RATE
  mix = np.zeros((whole, 2))
  for name, voice in voices.items():
    sound = play(midi(notes(name, voice, bars, beats), voice, tempo, len(bars) * beats + 8 * tempo / 60, random))
    sound = np.pad(sound[:whole], (0, max(0, whole - len(sound))))
    sound *= decibels(float(voice["level"]) - loudness(sound, 1.5))
    angle = (float(voice.get("pan", 0)) / 100 + 1) * np.pi / 4
    mix += np.outer(sound, [np.cos(angle), np.sin(angle)])
  echo = np.zeros((whole, 2))
  tail = room(1.6, 3500, random)
  echo[:len(tail)] = tail
  mix += decibels(-13) * np.fft.irfft(np.fft.rfft(mix, axis=0) * np.fft.rfft(echo, axis=0), whole, axis=0)
  return size, mix * decibels(LOUDNESS - loudness(mix[:size], None))


def render(piece, movements):
  played = [perform(path) for path in movements]
  loop, start = np.zeros((sum(size for size, _ in played), 2)), 0
  for size, sound in played:  # what still sounds at the end is heard over the next beginning
    np.add.at(loop, np.arange(start, start + len(sound)) % len(loop), sound)
    start += size
  write(FOLDER.parents[1] / "content/bundles/sound_common" / f"{piece}.ogg", loop, QUALITY)
  print(f"{piece}: {len(loop) / RATE:.1f} s, highest {20 * np.log10(np.abs(loop).max()):.1f} dB")


def check(path):
  """Lists the notes on a beat that aren't in the chord, unless they are short and lead to a neighbour."""
  settings, voices, bars = read(path)
  beats = settings["beats"]
  print(path.stem, "|", " | ".join(" ".join(bar["chords"]) for bar in bars))
  for name, voice in voices.items():
    played = [] if "drum" in voice else notes(name, voice | {"ring": 0}, bars, beats)
    for (at, length, note, _), following in zip(played, [*played[1:], None]):
      chord = chord_at(at, bars, beats)
      leads = length <= 1 and following and abs(following[2] - note) in (1, 2)
      if at % 1 == 0 and note % 12 not in chord.notes and not leads:
        print(f"  bar {int(at // beats) + 1}, beat {at % beats + 1:g}: {name} has "
              f"{'C C# D Eb E F F# G Ab A Bb B'.split()[note % 12]} over {chord.text}")


if __name__ == "__main__":
  wanted = [name for name in sys.argv[1:] if name != "--check"]
  pieces = {}
  for score in sorted((FOLDER / "scores").glob("*.txt")):
    pieces.setdefault(re.sub(r"_\d$", "", score.stem), []).append(score)
  for piece, movements in pieces.items():
    if wanted and piece not in wanted:
      continue
    if "--check" in sys.argv:
      for movement in movements:
        check(movement)
    else:
      render(piece, movements)
