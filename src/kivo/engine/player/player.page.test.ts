/*
 * Checks in a real page which picture the player shows after seeks, through a dissolve, at the
 * film's ends and after a lost graphics card. Most tests put a player into the page, move its
 * playhead and read colours back through `sample`. Pictures come some time after a seek, so
 * colours are polled, while playhead positions set by a call are compared at once.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { filmRecord } from "../../../../tests/media/page.ts";
import { newClip } from "../../model/records/clip.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { probeMediaFile } from "../media/probe-media-file.ts";
import { Player } from "./player.ts";

/** Two clips of a film whose frames spell their numbers in twelve stripes, with a dissolve of ten frames at 40 */
async function filmOfTwo(): Promise<KivoProject> {
  const media = (await probeMediaFile(await filmRecord("plain.mp4")))!;
  const project = createProject("Two clips", media.width, media.height, 30);
  const track = project.tracks[0].id;
  // The second clip starts one second, 30 frames, into the file, so project frame 40 shows file
  // frame 30: from there on the file runs 10 behind the project.
  return {
    ...project,
    media: [media],
    clips: [
      newClip("video", track, 0, 40, { media: media.id }),
      newClip("video", track, 40, 30, { media: media.id, in: 1, transIn: { type: "cross", length: 10 } }),
    ],
  };
}

function show(project: KivoProject): Player {
  const player = new Player(() => project);
  document.body.append(player.screen);
  onTestFinished(() => player.dispose());
  return player;
}

/** How light each stripe is, 0..1, the lowest bit first */
const stripes = (player: Player): number[] =>
  Array.from({ length: 12 }, (_, bit) => player.sample((bit + 0.5) / 12, 0.5)[1]);

/**
 * Lowest bit first, to match the stripes: 35 gives 1, 1, 0, 0, 0, 1 and then zeros.
 */
const bits = (frame: number): number[] =>
  Array.from({ length: 12 }, (_, bit) => Math.floor(frame / 2 ** bit) % 2);

/**
 * Compares the stripes with a blend of two frame numbers. With 39, 29 and a share of 0.4, a bit
 * set only in 39 should be 0.6 light and one set only in 29 0.4. The worst stripe decides, so a
 * single wrong bit fails.
 */
const showsNumber = async (player: Player, first: number, second = first, share = 0) => {
  const wanted = bits(first).map((bit, i) => bit * (1 - share) + bits(second)[i] * share);
  await expect
    .poll(() => Math.max(...stripes(player).map((light, i) => Math.abs(light - wanted[i]))), {
      message: `${first} and ${second} by ${share}`,
    })
    .toBeLessThan(0.1);
};

test("steps and jumps show the right frames, and both clips run through a dissolve", async () => {
  const player = show(await filmOfTwo());
  for (const frame of [0, 1, 2, 34, 20, 19]) {
    player.seek(frame);
    await showsNumber(player, frame);
  }
  // The dissolve lies around the cut, from 35 up to 45. At 44 the first clip still gives file
  // frame 44, past its own end at 40, and the second gives 34 with a share of 0.9.
  for (const frame of [35, 39, 40, 44]) {
    player.seek(frame);
    await showsNumber(player, frame, frame - 10, (frame - 35) / 10);
  }
  player.seek(45);
  await showsNumber(player, 35);
  // Two pixels for each of the twelve stripes; the check below reads the second one of each pair.
  const small = new OffscreenCanvas(24, 10).getContext("2d") as unknown as CanvasRenderingContext2D;
  player.copyPicture(small);
  expect(bits(35).map((_, i) => Math.round(small.getImageData(i * 2 + 1, 5, 1, 1).data[1] / 255))).toEqual(
    bits(35),
  );
});

test("a film plays to its end, and back to its start", async () => {
  const film = await filmOfTwo();
  // Sums of stills at 29.97 end a trace behind a whole frame.
  const player = show({
    ...film,
    clips: film.clips.map((clip) => ({ ...clip, length: clip.length + 1e-10 })),
  });
  player.seek(55);
  player.play();
  await expect.poll(() => player.playing).toBe(false);
  // The film lasts 70 frames and a trace. That trace must not count as a frame of its own, so the
  // playhead rests on 69, which is file frame 59.
  expect(player.playhead.frame).toBe(69);
  await showsNumber(player, 59);
  // Another press begins again.
  player.play();
  expect(player.playhead.frame).toBe(0);
  player.seek(10);
  // Backwards the sound is not the clock: the playhead moves by the time between ticks, here 120
  // frames a second, and pauses on reaching 0.
  player.shuttle(-4);
  await expect.poll(() => player.playing).toBe(false);
  expect(player.playhead.frame).toBe(0);
});

test("a loop whose in point lies behind the film's end begins at its start", async () => {
  const player = show({ ...(await filmOfTwo()), inPoint: 500 });
  player.loop = true;
  // Only from the last frame on does `play` look for a new start; from an earlier one the in point
  // would not matter.
  player.seek(69);
  player.play();
  expect(player.playhead.frame).toBe(0);
});

test("the picture comes back when the graphics card was taken away", async () => {
  // Has to be in place before `show`, because the player asks for its context while it is
  // constructed.
  const asked = vi.spyOn(HTMLCanvasElement.prototype, "getContext");
  onTestFinished(() => asked.mockRestore());
  const cards = () =>
    asked.mock.results.map(({ value }) => value).filter((value) => value instanceof WebGL2RenderingContext);
  const player = show(await filmOfTwo());
  player.seek(12);
  await showsNumber(player, 12);
  const [card] = cards();
  card!.getExtension("WEBGL_lose_context")!.loseContext();
  // Waits for a second context, which the player makes on a new canvas a moment after the loss. No
  // seek follows: the playhead outlives the compositor and still says 12.
  await expect.poll(() => cards().some((other) => other !== card)).toBe(true);
  await showsNumber(player, 12);
});

test("without a graphics card, too, the picture stands upright in the page", async () => {
  const project = createProject("Half", 100, 50, 30);
  const { solid, transform, ...solidClip } = newClip("solid", project.tracks[0].id, 0, 30);
  // White above, nothing below: an overturned picture would swap the two values read at the end.
  const half = {
    ...solidClip,
    solid: { ...solid!, color: "#ffffff" },
    transform: { ...transform, cropB: 0.5 },
  };
  const player = show({ ...project, clips: [half] });
  // A canvas that already has a context of another kind answers null here, which ends the test
  // early.
  const context = player.screen.querySelector("canvas")!.getContext("2d");
  // With a card it is the card's own canvas, which can't be read like this.
  if (!context) return;
  const light = (share: number) =>
    context.getImageData(5, Math.floor(context.canvas.height * share), 1, 1).data[0];
  await expect.poll(() => [light(0.2), light(0.8)]).toEqual([255, 0]);
});
