/*
 * Checks what the compositor draws by reading colours back from its canvas, and what work it saves
 * by recording draws, source requests and program links. Projects come from `film`, and the
 * provider `drawn` paints each solid clip from the colours in its name, so the clip list doubles
 * as the test picture. `coloursOf` renders a project with a compositor of its own and returns the
 * sampled points as text. Tests about what is kept from one frame to the next make one compositor
 * and render on it in a fixed order.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { createEffect, effectById } from "../../model/catalogs/effects.ts";
import { type ClipKind, type KivoClip, newClip } from "../../model/records/clip.ts";
import { createGrade } from "../../model/records/grade.ts";
import { createKey } from "../../model/records/look.ts";
import { createProject, type KivoProject } from "../../model/records/project.ts";
import { createTransform } from "../../model/records/transform.ts";
import type { ContentProvider, FrameSource } from "../pictures.ts";
import { Compositor, type FrameRenderOptions } from "./compositor.ts";

const size = { width: 64, height: 32 };

/** A film of solid clips whose names are their colours, one track each from the top */
function film(...clips: Partial<KivoClip>[]): KivoProject {
  const project = createProject("Test", size.width, size.height, 30);
  // Clips go to the video tracks in turn. A fourth one would land on the first track again and
  // cover the same 100 frames as the first clip, so three are the most that make sense.
  const tracks = project.tracks.filter((track) => track.kind === "video");
  return {
    ...project,
    clips: clips.map((clip, i) => newClip(clip.kind ?? "solid", tracks[i % 3].id, 0, 100, clip)),
  };
}

const drawn: ContentProvider<KivoClip> = {
  frame: () => null,
  lut: () => null,
  raster: (clip): FrameSource => {
    const canvas = new OffscreenCanvas(size.width, size.height);
    const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
    // Without a slash the default gives both halves one colour: "red" fills the frame, while
    // "white/black" puts an edge at x = 32.
    const [left, right = left] = clip.name.split("/");
    context.fillStyle = left;
    context.fillRect(0, 0, size.width / 2, size.height);
    context.fillStyle = right;
    context.fillRect(size.width / 2, 0, size.width / 2, size.height);
    // The pixels depend on nothing but the name, so it can serve as their version.
    return { image: canvas, w: size.width, h: size.height, version: clip.name };
  },
};

/** Colours of the frame at fractions from the top left, as "r g b" in bytes */
function coloursOf(
  project: KivoProject,
  frame: number,
  points: [number, number][],
  options: Partial<FrameRenderOptions> = {},
): string[] {
  // The starting size doesn't matter: showing a picture resizes the canvas to it, here 64 by 32.
  const compositor = new Compositor(new OffscreenCanvas(1, 1));
  onTestFinished(() => compositor.dispose());
  // `sample` forgets the last look, so each point draws the frame anew. It averages 3 by 3 pixels,
  // so a point beside an edge gives a mixture.
  return points.map(([x, y]) =>
    compositor
      .sample(x, y, project, frame, drawn, { scale: 1, ...options })
      .map((value) => Math.round(value * 255))
      .join(" "),
  );
}

const middle: [number, number] = [0.5, 0.5];
const leftAndRight: [number, number][] = [
  [0.25, 0.5],
  [0.75, 0.5],
];
const turned = (change: Partial<KivoClip["transform"]>) => ({ ...createTransform(), ...change });

test("clips lie over each other by track, place, opacity and blend mode", () => {
  // Offsets are in project pixels: x = 32 moves red by half the width and uncovers lime on the
  // left. The crop counts after the mirroring: red/blue turns to blue/red, then cropL 0.5 removes
  // the blue. Half-transparent white gives 128 because the empty frame is black.
  const cases: [string, Partial<KivoClip>[], string[]][] = [
    ["the first track is on top", [{ name: "red" }, { name: "lime" }], ["255 0 0", "255 0 0"]],
    [
      "half to the right",
      [{ name: "red", transform: turned({ x: 32 }) }, { name: "lime" }],
      ["0 255 0", "255 0 0"],
    ],
    ["mirrored", [{ name: "red/blue", transform: turned({ flipH: true }) }], ["0 0 255", "255 0 0"]],
    [
      "cropped as it is seen",
      [{ name: "red/blue", transform: turned({ flipH: true, cropL: 0.5 }) }],
      ["0 0 0", "255 0 0"],
    ],
    [
      "half see-through",
      [{ name: "white", transform: turned({ opacity: 0.5 }) }],
      ["128 128 128", "128 128 128"],
    ],
    ["see-through colours", [{ name: "#ffffff80" }, { name: "red" }], ["255 128 128", "255 128 128"]],
    [
      "multiplied",
      [{ name: "#808080", blend: "multiply" }, { name: "white/red" }],
      ["128 128 128", "128 0 0"],
    ],
    [
      "difference",
      [{ name: "white", blend: "difference" }, { name: "red/lime" }],
      ["0 255 255", "255 0 255"],
    ],
    ["disabled", [{ name: "red", enabled: false }, { name: "lime" }], ["0 255 0", "0 255 0"]],
  ];
  for (const [name, clips, expected] of cases)
    expect(coloursOf(film(...clips), 0, leftAndRight), name).toEqual(expected);
});

test("a dissolve mixes both clips, and so it does for adjustment clips", () => {
  // Only its tracks and settings are used below; the clip list is replaced each time.
  const project = film({ name: "white/black" });
  const [above, below] = project.tracks;
  const cut = (kind: ClipKind, track: string, from: Partial<KivoClip>, to: Partial<KivoClip>) => [
    newClip(kind, track, 0, 50, from),
    newClip(kind, track, 50, 50, { ...to, transIn: { type: "cross", length: 10 } }),
  ];
  // A transition of 10 frames lies evenly around the cut at 50, from 45 to 55. Frame 50 is
  // halfway; at 54 the progress is 0.9, which leaves 0.1 × 255 ≈ 26 of red and 230 of blue.
  const at = (film: KivoProject, point = middle) =>
    [44, 45, 50, 54, 55].map((frame) => coloursOf(film, frame, [point])[0]);

  const dissolve = { ...project, clips: cut("solid", above.id, { name: "red" }, { name: "blue" }) };
  expect(at(dissolve)).toEqual(["255 0 0", "255 0 0", "128 0 128", "26 0 230", "0 0 255"]);

  // Both blur so far that the edge below them is grey all the time.
  const blur = { ...createEffect(effectById("blur")!), params: { radius: 40 } };
  const clips = cut("adjustment", above.id, { effects: [blur] }, { effects: [blur] });
  const blurred = {
    ...project,
    clips: [...clips, newClip("solid", below.id, 0, 100, { name: "white/black" })],
  };
  // The point lies on the white side, near the edge. Each side of the dissolve starts from its own
  // copy of the picture below, so mixing two equal blurs must not change the grey; a value other
  // than white shows that the blur took effect.
  const greys = at(blurred, [0.4, 0.5]);
  expect(new Set(greys).size, String(greys)).toBe(1);
  expect(greys[0]).not.toBe("255 255 255");
});

test("blurred edges keep their colour", () => {
  const blur = createEffect(effectById("blur")!);
  const project = film(
    { name: "white/transparent", effects: [{ ...blur, params: { radius: 12 } }] },
    { name: "white" },
  );
  // The points straddle the edge at 0.5. If the blur mixed in the colour of fully transparent
  // pixels, a dark seam would show against the white below.
  const across = [0.3, 0.4, 0.5, 0.6, 0.7].map((x): [number, number] => [x, 0.5]);
  expect(new Set(coloursOf(project, 0, across))).toEqual(new Set(["255 255 255"]));
});

test("a frame that looks like the last one isn't drawn again", () => {
  const moving = {
    keys: {
      x: [
        { f: 2, v: 0, ease: "linear" as const },
        { f: 4, v: 20, ease: "linear" as const },
      ],
    },
  };
  // Red hides lime completely, yet its movement still causes a draw: the plans are compared, not
  // the pixels.
  const project = film({ name: "red" }, { name: "lime", ...moving });
  const compositor = new Compositor(new OffscreenCanvas(1, 1));
  onTestFinished(() => compositor.dispose());
  // Calls `render` directly, since `sample` would force a draw. Before frame 2 and after frame 4
  // the position is held at 0 and 20, so only frames 3 and 4 differ from their predecessors.
  const changes = [0, 1, 2, 3, 4, 5].map((frame) => compositor.render(project, frame, drawn, { scale: 1 }));
  expect(changes).toEqual([true, false, false, true, true, false]);
});

test("scopes get a small copy of the newest frame, and a comparison has its white line", async () => {
  const compositor = new Compositor(new OffscreenCanvas(1, 1));
  onTestFinished(() => compositor.dispose());
  const seen: string[] = [];
  const scopes = (pixels: Uint8Array, width: number, height: number) => {
    seen.push(`${width} ${height} ${pixels.slice(0, 3).join(" ")}`);
  };
  for (const name of ["red", "lime", "blue"])
    compositor.render(film({ name }), 0, drawn, { scale: 1, scopes });
  // The copies arrive after `render` has returned, hence the polling. Lime is passed over because
  // blue follows before it is delivered. The copy is 320 wide whatever the frame's size, and keeps
  // its 2:1 shape.
  await expect.poll(() => seen).toEqual(["320 160 255 0 0", "320 160 0 0 255"]);

  const compared = coloursOf(film({ name: "red" }), 0, [[0.25, 0.5], middle, [0.75, 0.5]], { compare: 0.5 });
  // Without a grade both sides are the same red. In the middle, white amounts to two of the three
  // sampled columns: 2 × 255 / 3 = 170.
  expect(compared).toEqual(["255 0 0", "255 170 170", "255 0 0"]);
});

test('"Posterize time" holds the picture of a film while its clip moves on', () => {
  const stutter = { ...createEffect(effectById("stutter")!), params: { fps: 10 } };
  const project = film({ kind: "video", media: "m", effects: [stutter] });
  const media = { id: "m", path: "/film.mp4", name: "film", kind: "video", size: 1, modified: 1 } as const;
  const withFilm = {
    ...project,
    media: [{ ...media, duration: 10, width: 64, height: 32, fps: 30, hasAudio: false }],
  };
  const asked: number[] = [];
  const sources: ContentProvider = {
    ...drawn,
    frame: (_clip, _media, seconds) => {
      // Turns seconds back into film frames; rounding removes floating-point remainders.
      asked.push(Math.round(seconds * 30));
      return null;
    },
  };
  const compositor = new Compositor(new OffscreenCanvas(1, 1));
  onTestFinished(() => compositor.dispose());
  for (let frame = 0; frame < 7; frame++) compositor.render(withFilm, frame, sources, { scale: 1 });
  // At 10 pictures a second in a project of 30, each is held for 3 frames. There is an entry for
  // each render, even where the picture asked for stays the same.
  expect(asked).toEqual([0, 0, 0, 3, 3, 3, 6]);
});

test("the looks of a film are made ready before they are seen", () => {
  const looks: Partial<KivoClip>[] = [
    { effects: ["glow", "grain", "shadow"].map((id) => createEffect(effectById(id)!)) },
    {
      grade: {
        ...createGrade(),
        nodes: createGrade().nodes.map((node) => ({ ...node, hue: 40, sharpen: 1 })),
      },
    },
    { key: createKey(), transIn: { type: "burn", length: 10 } },
  ];
  const project = film({ name: "red" });
  const [track] = project.tracks;
  const clips = looks.map((look, i) =>
    newClip("solid", track.id, 100 + i * 50, 50, { name: "lime", ...look }),
  );
  const withLooks = { ...project, clips: [...project.clips, ...clips] };
  const compositor = new Compositor(new OffscreenCanvas(1, 1));
  onTestFinished(() => compositor.dispose());
  const links = vi.spyOn(compositor.context.gl, "linkProgram");
  // Uses the plain layer program first. While that one isn't ready, `warmUp` returns true without
  // taking a clip, which would spoil the count of steps.
  compositor.render(withLooks, 0, drawn, { scale: 1 });
  let steps = 0;
  // Each call prepares one clip with programs not yet seen, and the plain red clip adds none.
  while (compositor.warmUp(withLooks, drawn)) steps += 1;
  expect(steps).toBe(looks.length);
  // Forgets the links made so far, so that only those during the following renders count.
  links.mockClear();
  // Frames 110, 160 and 230 show one look each; 200 is the middle of the burn between the second
  // and the third.
  for (const frame of [110, 160, 200, 230]) compositor.render(withLooks, frame, drawn, { scale: 1 });
  expect(links).not.toHaveBeenCalled();
});
