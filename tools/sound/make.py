#!/usr/bin/python3
"""Makes every sound anew, measures what came out and writes index.json.

  make.py            everything (about a minute)
  make.py WORD ...   only addresses that contain one of the words
"""
import json
import multiprocessing
import pathlib
import shutil
import subprocess
import sys
import tempfile
import wave
import zlib

import numpy as np

import ambience
import effects
import music
from kit import SR, db, loudest, loudness, peak, swell, tame

HERE = pathlib.Path(__file__).resolve().parents[2] / "content"
INDEX = pathlib.Path(__file__).resolve().parent / "index.json"
KEYS = "F4 F#4 G4 G#4 A4 A#4 B4 C5 C#5 D5 D#5 E5".split()

# Loudness of each family, in LUFS: the loudest 400 ms of a short sound, the whole of a loop.
FAMILIES = {"hover": -39, "emote": -27, "light": -33, "button": -31, "heavy": -29, "window": -30, "notice": -23, "money": -23, "reward": -20,
            "step": -36, "thing": -25, "camera": -17, "game": -28, "piano": -23, "ambience": -31, "music": -23}

SHORT = [      # address, maker, family, what it is for
    ("i/audio/buttons/standard.mp3", "click", "button", "every button"),
    ("i/audio/buttons/light.mp3", "click_light", "light", "tabs, list rows, check boxes, typing helpers"),
    ("i/audio/buttons/heavy.mp3", "click_heavy", "heavy", "the one coral button: buy, go, send"),
    ("i/audio/buttons/hover.mp3", "hover", "hover", "pointer comes over a button (desktop)"),
    ("i/audio/ui/window_open.mp3", "window_open", "window", "a window or menu opens"),
    ("i/audio/ui/window_close.mp3", "window_close", "window", "a window or menu closes"),
    ("i/audio/ui/toast.mp3", "toast", "notice", "a toast comes up"),
    ("i/audio/ui/friend_online.mp3", "friend", "notice", "a friend came online"),
    ("i/audio/ui/error.mp3", "error", "notice", "that did not work"),
    ("i/audio/whisper_chat.mp3", "whisper", "notice", "a whisper arrived"),
    ("i/audio/newmail.mp3", "mail", "notice", "new mail"),
    ("i/audio/help_request.mp3", "call", "notice", "somebody asks a helper for help"),
    ("i/audio/camera.mp3", "shutter", "camera", "the camera; made loud because it is played at volume 0.15"),
    ("i/audio/vesknotification_new.mp3", "token", "reward", "the meter is full: a prize token"),
    ("i/audio/jackpot_fanfare2.mp3", "fanfare", "reward", "somebody won a jackpot"),
    ("i/audio/rewards/level_up.mp3", "level_up", "reward", "level up"),
    ("i/audio/rewards/quest_step.mp3", "quest_step", "notice", "a step of a quest is done: the tune stays open"),
    ("i/audio/rewards/quest_done.mp3", "quest_done", "reward", "a quest is done: the same tune comes home"),
    ("i/audio/money/coin_up.mp3", "coin_up", "money", "coins gained"),
    ("i/audio/money/coin_down.mp3", "coin_down", "money", "coins spent"),
    ("i/audio/money/coins.mp3", "coins", "money", "many coins"),
    ("i/audio/money/gem_up.mp3", "gem_up", "money", "gems gained"),
    ("i/audio/money/gem_down.mp3", "gem_down", "money", "gems spent"),
    *((f"i/audio/emotes/{name}.mp3", f"emote {name}", "emote", f"the emote \"{name}\"") for name in effects.EMOTES),
    *((f"i/audio/world/step_{ground}{k}.mp3", f"step_{ground}", "step", f"footstep on {ground}, {k} of 4") for ground in ("stone", "wood") for k in range(1, 5)),
    ("i/audio/world/door.mp3", "door", "thing", "a door: leaving for another room"),
    ("i/audio/world/throw.mp3", "throw", "thing", "something flies"),
    ("i/audio/world/splat.mp3", "splat", "thing", "tomato, paint, pie: it hit"),
    ("i/audio/world/splash.mp3", "splash", "thing", "water balloon, fountain, a dive"),
    ("i/audio/world/applause.mp3", "applause", "thing", "applause"),
    ("i/audio/world/reveal.mp3", "reveal", "notice", "outfit booth: the curtain opens (room sound \"reveal\")"),
    ("i/audio/world/shuffle.mp3", "shuffle", "game", "outfit booth: clothes being changed (room sound \"randomizer\")"),
    ("i/audio/world/coffee_machine.mp3", "coffee", "thing", "coffee machine (a café room's audio/coffee_maker.mp3)"),
    *((f"i/world/districts/electric_avenue/exterior/audio/key{k + 1}.mp3", f"piano {note}", "piano", f"street piano, room sound \"key{k + 1}\": {note}")
      for k, note in enumerate(KEYS)),
    ("i/audio/games/reels.mp3", "reels", "game", "reels or a wheel turning; can be repeated"),
    ("i/audio/games/stop.mp3", "knock_in", "game", "a reel stops, a piece drops into place"),
    ("i/audio/games/card.mp3", "card", "game", "a card is dealt or turned"),
    ("i/audio/games/chips.mp3", "chips", "game", "chips on the table"),
    ("i/audio/games/pop.mp3", "pop", "game", "a bubble bursts"),
    ("i/audio/games/scratch.mp3", "scrape", "game", "the silver of a scratch card comes off"),
    ("i/audio/games/lose.mp3", "lose", "notice", "no luck this time"),
    ("i/audio/games/oven.mp3", "oven", "game", "an oven at work; can be repeated"),
    ("i/audio/games/cream.mp3", "cream", "game", "icing from the bag"),
]
LOOPS = [
    ("i/audio/ambience/plaza.ogg", ambience.plaza, "ambience", "the square in the evening: fountain, sea, people, two crickets"),
    ("i/audio/ambience/cafe.ogg", ambience.cafe, "ambience", "the café: people, cups, the fire"),
    ("i/audio/music/front.ogg", "front", "music", "front page: Lamps along the Quay"),
    ("i/audio/music/plaza.ogg", "plaza", "music", "the square: The Tide Has Time"),
    ("i/audio/music/cafe.ogg", "cafe", "music", "the café: Second Cup"),
    ("i/audio/music/dance.ogg", "dance", "music", "dancing and games: Round the Fountain"),
    ("i/audio/music/comet.ogg", "comet", "music", "the sister world's street: Comet at Two"),
    ("i/audio/music/cafe.mp3", "cafe", "music", "the same for places that ask for MP3"),
    ("i/audio/music/dance.mp3", "dance", "music", "the same for places that ask for MP3"),
]

SAME = {      # general sound: addresses of games, machines and jobs that it serves too
    "i/audio/buttons/light.mp3": "i/qv/world/shared/sounds/betamount i/qv/world/slotmachine/ziziruraz/sounds/selectsushi "
                                 "i/world/slotmachine/vodedudo/sounds/jj_safe_click",
    "i/audio/buttons/heavy.mp3": "i/world/slotmachine/ziziruraz/sounds/button_press i/world/slotmachine/vodedudo/sounds/spin_button",
    "i/audio/ui/window_open.mp3": "i/qv/world/slotmachine/vodedudo/sounds/vodedudoopen",
    "i/audio/ui/toast.mp3": "i/qv/world/slotmachine/vodedudo/sounds/vodedudoding",
    "i/audio/ui/error.mp3": "i/world/slotmachine/vodedudo/sounds/gameshow_buzzer_04",
    "i/audio/vesknotification_new.mp3": "i/audio/prize i/world/slotmachine/ziziruraz/sounds/rice_bomb i/world/slotmachine/vodedudo/sounds/jj_rb_earned "
                                        "i/qv/world/slotmachine/vodedudo/sounds/vodedudo500kopen",
    "i/audio/jackpot_fanfare2.mp3": "i/world/slotmachine/sounds/jackpot i/qv/world/slotmachine/ziziruraz/sounds/jackpot "
                                    "i/world/slotmachine/ziziruraz/sounds/wasabee",
    "i/audio/rewards/level_up.mp3": "i/qv/world/level-up/level_up_award",
    "i/audio/rewards/quest_step.mp3": "i/qv/world/level-up/level_up_cue i/world/slotmachine/vodedudo/sounds/jj_correct",
    "i/audio/rewards/quest_done.mp3": "i/qv/world/slotmachine/ziziruraz/sounds/max4 i/world/slotmachine/vodedudo/sounds/win_large",
    "i/audio/money/coin_up.mp3": "i/qv/world/slotmachine/ziziruraz/sounds/max2 i/world/slotmachine/vodedudo/sounds/win_small "
                                 "i/qv/world/slotmachine/vodedudo/sounds/vodedudomatch i/qv/world/slotmachine/vodedudo/sounds/vodedudo125kopen",
    "i/audio/money/coins.mp3": "i/world/slotmachine/sounds/payout i/qv/world/slotmachine/ziziruraz/sounds/max3 i/world/slotmachine/vodedudo/sounds/win_medium "
                               "i/world/slotmachine/vodedudo/sounds/jj_earn_money i/qv/world/slotmachine/vodedudo/sounds/vodedudo250kopen",
    "i/audio/money/gem_up.mp3": "i/world/slotmachine/vodedudo/sounds/jj_rb_meter",
    "i/audio/world/reveal.mp3": "i/audio/bubble_clothes",
    "i/audio/games/reels.mp3": "i/audio/jackpot_machine_sound i/world/slotmachine/ziziruraz/sounds/spinning i/world/slotmachine/vodedudo/sounds/jj_spin "
                               "i/qv/world/slotmachine/vodedudo/sounds/vodedudospin i/world/slotmachine/vodedudo/sounds/combination_lock_random_movement_05",
    "i/audio/games/stop.mp3": "i/world/slotmachine/ziziruraz/sounds/reel_lock_in i/world/slotmachine/vodedudo/sounds/jj_no_match",
    "i/audio/games/pop.mp3": "i/audio/bubble",
    "i/audio/games/lose.mp3": "i/audio/jackpot_lose i/world/slotmachine/vodedudo/sounds/game_show_lose_10",
    "i/audio/games/oven.mp3": "i/world/districts/wonderland/vira_varur_int/animation/ovenrunning",
    "i/audio/games/cream.mp3": "i/world/districts/wonderland/vira_varur_int/animation/froster",
    "i/audio/music/cafe.mp3": "i/world/slotmachine/vodedudo/sounds/jj_safecracker_music i/world/videopoker/sounds/puppy_bonus_game",
    "i/audio/music/dance.mp3": "i/world/slotmachine/vodedudo/sounds/music i/qv/world/slotmachine/ziziruraz/sounds/music "
                               "i/qv/world/slotmachine/ziziruraz/sounds/sushibonusgameloop",
    **{f"i/world/districts/electric_avenue/exterior/audio/key{key}.mp3": f"i/world/slotmachine/vodedudo/sounds/jj_bonus_{k}"
       for k, key in ((1, 3), (2, 7), (3, 10))},
}


def write_wave(path, signal, rate=SR):
    signal = np.atleast_2d(signal)
    with wave.open(str(path), "wb") as out:
        out.setparams((signal.shape[0], 2, rate, 0, "NONE", ""))
        noise = np.random.default_rng(1).uniform(-.5, .5, (2,) + signal.T.shape).sum(0)
        out.writeframes(np.clip(np.round(signal.T * 32767 + noise), -32768, 32767).astype("<i2").tobytes())


def read(path, rate=("-r", str(SR))):
    """A finished file as the player hears it, on both ears."""
    raw = subprocess.run(["sox", "-V1", path, "-t", "f32", *rate, "-c", "2", "-"], check=True, capture_output=True).stdout
    return np.frombuffer(raw, "<f4").astype(float).reshape(-1, 2).T


def trimmed(signal):
    """Without the end that nobody hears."""
    level = np.abs(signal)
    last = np.flatnonzero(level > level.max() * db(-52))[-1]
    end = min(len(signal), last + int(.03 * SR))
    return signal[:end] * swell(end, 0, min(.25, .3 * end / SR))


def encode_short(signal, path, options=("-V", "4", "--lowpass", "12")):
    with tempfile.NamedTemporaryFile(suffix=".wav") as plain:
        write_wave(plain.name, signal)
        subprocess.run(["lame", "--quiet", "-m", "m", "-q", "0", *options, plain.name, path], check=True)


def seam(signal):
    """How far a loop bends where its last sample meets its first, against its sharper bends elsewhere (1: as far)."""
    bend = np.abs(np.diff(np.concatenate([signal, signal[:, :2]], axis=1), 2))
    return float(np.max(bend[:, -2:]) / np.percentile(bend, 99))


def encode_loop(signal, path, limit, top):
    """The best quality below limit, in kB a minute; nothing above top kHz. Half the rate exactly, so that the ends still
    meet and players that resample piece by piece lose nothing. The encoder's own noise does not close the ring: of
    sixteen starts within 30 ms the one whose ends meet best is kept."""
    n = signal.shape[-1]
    spectrum = np.fft.rfft(signal)[..., :n // 4 + 1]
    spectrum[..., -1] = 0
    small = np.fft.irfft(spectrum, n // 2) / 2

    def fits(shift, quality, top):
        with tempfile.NamedTemporaryFile(suffix=".wav") as plain:
            write_wave(plain.name, np.roll(small, shift, axis=-1), SR // 2)
            subprocess.run(["oggenc", "-Q", "-s", "7", "-q", str(quality), "--advanced-encode-option", f"lowpass_frequency={top}",
                            plain.name, "-o", path], check=True, capture_output=True)
        return path.stat().st_size / 1000 <= limit * n / SR / 60

    steps = [(q / 10, top) for q in range(20, -11, -1)] + [(-1, t) for t in range(top - 1, 3, -1)]
    best = next(step for step in steps if fits(0, *step))
    seams = {shift: seam(read(path, ())) for shift in range(0, 656, 41) if fits(shift, *best)}
    fits(min(seams, key=seams.get), *best)


def make(row):
    address, maker, family, use = row
    target = FAMILIES[family]
    path = HERE / address
    loop = row in LOOPS
    if loop:
        signal = music.loop(maker) if family == "music" else maker()
        signal *= db(target - loudness(signal))
    else:
        name, *values = maker.split()
        signal = trimmed(getattr(effects, name)(np.random.default_rng(zlib.crc32(address.encode())), *values))
        signal = tame(signal * db(target - loudest(signal)), -2)
    path.parent.mkdir(parents=True, exist_ok=True)
    if not loop:
        encode_short(signal, path)
    elif path.suffix == ".mp3":
        encode_short(signal, path, ("--abr", "19", "--resample", "16"))
    elif family == "music":
        encode_loop(signal, path, 149, 7)
    else:
        encode_loop(signal, path, 300, 9)
    heard = read(path)
    entry = {"address": address, "use": use, "family": family, "seconds": round(signal.shape[-1] / SR, 2), "loop": loop,
             "lufs": round(loudness(heard) if loop else loudest(heard), 1), "peak": round(peak(heard), 1), "bytes": path.stat().st_size}
    print(*(str(entry[k]).rjust(7) for k in ("seconds", "lufs", "peak", "bytes")), address, flush=True)
    return entry


def main(words):
    rows = [row for row in LOOPS + SHORT if not words or any(word in row[0] for word in words)]
    with multiprocessing.Pool() as pool:
        made = {entry["address"]: entry for entry in pool.imap_unordered(make, rows)}
    index = INDEX
    if words and index.exists():
        made = {entry["address"]: entry for entry in json.loads(index.read_text()) if "same" not in entry} | made
    order = [row[0] for row in SHORT + LOOPS]
    lines = [json.dumps(made[address], ensure_ascii=False) for address in order if address in made]
    for source, copies in SAME.items():
        for copy in copies.split():
            (HERE / f"{copy}.mp3").parent.mkdir(parents=True, exist_ok=True)
            shutil.copyfile(HERE / source, HERE / f"{copy}.mp3")
            lines.append(json.dumps({"address": f"{copy}.mp3", "same": source}))
    index.write_text("[\n " + ",\n ".join(lines) + "\n]\n")


if __name__ == "__main__":
    main(sys.argv[1:])
