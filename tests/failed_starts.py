#!/usr/bin/env python3
"""failed_starts.py PLAY: tests that the game recovers from a downloaded file that makes every start fail. After three
failed starts the fourth one deletes the downloads, and reaches the home screen. Closing the game early doesn't count as
a failed start."""
import os
import pathlib
import subprocess
import sys
import tempfile

with tempfile.TemporaryDirectory() as folder:
    start = [sys.argv[1], "--offscreen", "--data", folder]
    login = [*start, "--do", "login"]
    subprocess.run(login, check=True)
    workspace = pathlib.Path(folder) / "zqcard_oz"
    assert (workspace / "contents.txt").exists()
    kept = workspace / "kept"
    kept.touch()
    for _ in range(4):
        subprocess.run(start, check=True)  # starts and quits after one frame
    assert kept.exists()

    # A named pipe in place of a music file. The game would read from it forever. The limit for file sizes doesn't help,
    # because a pipe has no size.
    music = workspace / "sound/music_android/dlbeijing.ogg"
    music.parent.mkdir(parents=True, exist_ok=True)
    os.mkfifo(music)
    for _ in range(3):
        client = subprocess.Popen(login)
        with music.open("wb"):  # waits until the game opens the file
            client.kill()
            client.wait()
    subprocess.run(login, check=True, timeout=100)
    assert not kept.exists() and (workspace / "contents.txt").exists()
