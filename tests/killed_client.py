#!/usr/bin/env python3
"""killed_client.py PLAY SERVERS BUNDLE: kills the client several times while a new player follows the guide. Each new
start must continue with what the device and the servers have stored, and the guide must lead on."""
import pathlib
import subprocess
import sys
import tempfile
import time

play, servers, bundle = sys.argv[1:]
enter = "until member btn_enter; tap btn_enter; "
lives = (
    enter + "hurry; guided until view CreateActor",
    enter + "hurry; guided until view CreateActor; tap girlbtn; until idle; tap createbtn; tap leftNode; guided until view Prize",
    enter + 'guided until text "his cat"',
)

with tempfile.TemporaryDirectory() as folder:
    device = pathlib.Path(folder)
    settings, dying = device / "servers.json", device / "dying.png"
    world = subprocess.Popen([servers, bundle, settings], stdin=subprocess.PIPE, stdout=subprocess.PIPE, text=True)
    print("stranger", file=world.stdin, flush=True)  # the server then treats the account as new
    assert [world.stdout.readline() for _ in range(2)] == ["ready\n", "ok\n"]
    for steps in lives:
        dying.unlink(missing_ok=True)
        client = subprocess.Popen([play, "--offscreen", "--data", device / "data", "--settings", settings, "--shots",
                                   device, "--do", steps + "; shot dying.png; wait 1000000"])
        while client.poll() is None and not dying.exists():
            time.sleep(0.05)
        if client.poll() is not None:
            sys.exit(f"It doesn't get through: {steps}")
        client.kill()
        client.wait()
    world.stdin.close()
