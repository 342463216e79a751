/*
 * Draws what each edit does to a small film, the film before it on the left and after it on the
 * right, for comparing by eye. Each edit is a function from project to project and runs on a film
 * built afresh for every drawing, once at 30 frames a second and once reversed at 29.97. Colours
 * follow the moment of the media, so a clip that is cut or moved but still shows the same frames
 * keeps its colours.
 */
import type { Sample } from "../../../../tests/sheet/sample.ts";
import { sourceTimeAt } from "../evaluation/clip-values.ts";
import { clipEnd, type KivoClip } from "../records/clip.ts";
import type { KivoProject } from "../records/project.ts";
import { firstFrame, sampleFilm, sampleMedia, voice } from "../sample-film.ts";
import { setTransition, updateTrack } from "./changes.ts";
import { closeGap, deleteClips, freezeFrame, splitClips } from "./cutting.ts";
import { moveClips, pasteClips, placeMedia } from "./placing.ts";
import { setClipSpeed, slipClip } from "./timing.ts";
import { rollEdit, trimClip, trimToPlayhead } from "./trimming.ts";

type Edit = (film: KivoProject) => KivoProject;

const ids = (...names: string[]) => new Set(names);
const trackOf = (film: KivoProject, name: string) => film.tracks.find((track) => track.name === name)!.id;

/** Two pairs with a still between them and music below; the second voice begins before its picture. */
const filmOf = (fps: number, reverse: boolean): KivoProject => {
  // Either `false`, which spreads to nothing, or the field itself, so forward clips carry no
  // `reverse` at all.
  const turned = reverse && { reverse };
  // At 30 frames a second the still lies at 90 to 150. The second voice starts at 130, 20 frames
  // before its picture, so its `in` is 5 − 20/30 and both play the same moment at 150. Reversed
  // clips need no such shift: there `in` belongs to the end, and both end at 240.
  return sampleFilm(
    [
      ["talk", "V1", 0, 90, { in: 1, link: "pair", ...turned }],
      voice(0, 90, { in: 1, ...turned }),
      ["cover", "V1", 90, 90 + 2 * fps],
      ["talk", "V1", 90 + 2 * fps, 240, { id: "second", in: 5, link: "two", ...turned }],
      [
        "talk",
        "A1",
        130,
        240,
        { id: "second voice", in: reverse ? 5 : 5 - (90 + 2 * fps - 130) / fps, link: "two", ...turned },
      ],
      ["title", "V2", 40, 110],
      ["music", "A2", 0, 260],
    ].map((clip) => clip as Parameters<typeof sampleFilm>[0][number]),
    fps,
  );
};

/**
 * The keys become the names of the drawings. Edits that answer with more than a project are
 * reduced to `project` here.
 */
const edits: { readonly [name: string]: Edit } = {
  "Place over, at 60": (film) =>
    placeMedia(film, sampleMedia.talk, undefined, 60, { inSec: 8, outSec: 9 }).project,
  "Insert a still, at 60": (film) =>
    placeMedia(film, sampleMedia.cover, undefined, 60, { insert: true }).project,
  "Move the pair by 60 and a track": (film) => moveClips(film, ids("talk", "voice"), 60, -1),
  "Move the title in, at 90": (film) => moveClips(film, ids("title"), 50, 1, true),
  "Split the pair at 30": (film) => splitClips(film, ids("talk", "voice"), 30),
  "Delete the still": (film) => deleteClips(film, ids("cover")),
  "Delete the pair with ripple": (film) => deleteClips(film, ids("talk", "voice"), true),
  "Close the gap on A1": (film) => closeGap(film, trackOf(film, "A1"), 100),
  "Paste the pair at 110": (film) => pasteClips(film, ids("talk", "voice"), 110).project,
  "Freeze at 45": (film) => freezeFrame(film, "talk", 45),
  "Trim the start by 30": (film) => trimClip(film, "talk", "start", 30, false),
  "Trim the end by −30, alone": (film) => trimClip(film, "talk", "end", -30, false, true),
  "Ripple trim the start by 30": (film) => trimClip(film, "talk", "start", 30, true),
  "Ripple trim the still by −30": (film) => trimClip(film, "cover", "end", -30, true),
  "Trim the tail away at 40": (film) => trimToPlayhead(film, trackOf(film, "V1"), 40, "tail"),
  "Roll the cut by −20": (film) => rollEdit(film, "talk", "cover", -20),
  "Slip the pair by 25": (film) => slipClip(film, "talk", 25),
  "Dissolve into the still": (film) => setTransition(film, "cover", { type: "cross", length: 30 }),
  "Speed 200%": (film) => setClipSpeed(film, ids("talk", "second"), 2),
  "Speed 50%": (film) => setClipSpeed(film, ids("talk"), 0.5),
  "With A1 locked, insert a still": (film) =>
    placeMedia(updateTrack(film, trackOf(film, "A1"), { locked: true }), sampleMedia.cover, undefined, 60, {
      insert: true,
    }).project,
};

const rows = ["V2", "V1", "A1", "A2"];
/**
 * Pixels, but for `perFrame`, which is pixels for one frame. A half has 484 of them between its
 * margins, enough for about 372 frames; the film before an edit takes 260.
 */
const [rowHeight, perFrame, half, margin] = [24, 1.3, 500, 8];

/** The colour of a moment of the media, so that the eye sees where a clip goes on */
const momentColour = (frame: number) => `hsl(${(frame * 1.1) % 360} 55% 72%)`;

function drawClip(context: CanvasRenderingContext2D, clip: KivoClip, film: KivoProject, top: number): void {
  const [left, width] = [clip.start * perFrame, clip.length * perFrame];
  const moves = clip.media && clip.kind !== "image";
  // A reversed clip counts down: 90 frames from 120 on end at 30. A frozen one ends on the frame
  // it began with.
  const last = clip.freeze
    ? firstFrame(clip, film.fps)
    : firstFrame(clip, film.fps) + clip.length * clip.speed * (clip.reverse ? -1 : 1);
  const fill = context.createLinearGradient(left, 0, left + width, 0);
  // The gradient is sampled at nine places through `sourceTimeAt`, so it shows the media time that
  // the model answers with, not one worked out here.
  for (let stop = 0; stop <= 8; stop++) {
    const moment = sourceTimeAt(clip, clip.start + (clip.length * stop) / 8, film.fps) * film.fps;
    fill.addColorStop(stop / 8, moves ? momentColour(moment) : "#d8d2e0");
  }
  context.fillStyle = fill;
  context.fillRect(left, top, width, rowHeight - 3);
  context.strokeStyle = "#3a2f4a";
  // The half pixel puts a line one pixel wide onto whole pixels; without it the line would blur
  // over two.
  context.strokeRect(left + 0.5, top + 0.5, width - 1, rowHeight - 4);
  // The bar is centred on the cut: a transition of 30 frames reaches 15 to either side.
  if (clip.transIn) {
    context.fillStyle = "#3a2f4a88";
    context.fillRect(left - (clip.transIn.length / 2) * perFrame, top, clip.transIn.length * perFrame, 6);
  }
  // Text may be wider than a short clip. A clipping region can only grow again by `restore`, so
  // without the pair the next clips would be cut off as well.
  context.save();
  context.beginPath();
  context.rect(left, top, width, rowHeight);
  context.clip();
  context.fillStyle = "#1b1424";
  const range = moves ? `${Math.round(firstFrame(clip, film.fps))}–${Math.round(last)}` : clip.name;
  context.fillText(`${range}${clip.link ? ` ·${clip.link.slice(0, 3)}` : ""}`, left + 3, top + 14);
  context.restore();
}

function drawFilm(context: CanvasRenderingContext2D, film: KivoProject, left: number, top: number): void {
  context.save();
  context.translate(left, top);
  rows.forEach((name, index) => {
    // `trackOf` takes for granted that the track exists, so an edit shown here must leave these
    // four rows in place.
    const track = trackOf(film, name);
    context.fillStyle = "#f1edf5";
    context.fillRect(0, index * rowHeight, half - 2 * margin, rowHeight - 3);
    const clips = film.clips.filter((clip) => clip.track === track && clipEnd(clip) > 0);
    for (const clip of clips) drawClip(context, clip, film, index * rowHeight);
  });
  context.restore();
}

/**
 * At the broken rate the still ends at 149.94, so edges that fall between whole frames are drawn,
 * too.
 */
const cases = [
  { name: "", fps: 30, reverse: false },
  { name: " · reversed, 29.97", fps: 29.97, reverse: true },
];

export default Object.entries(edits).flatMap(([name, edit]) =>
  cases.map(
    (each): Sample => ({
      name: name + each.name,
      width: 2 * half,
      height: rows.length * rowHeight + 2 * margin,
      // The film is drawn before `edit` gets it, so the left half shows the state before in any
      // case.
      draw(canvas) {
        const context = canvas.getContext("2d")!;
        context.font = "10px sans-serif";
        const film = filmOf(each.fps, each.reverse);
        drawFilm(context, film, margin, margin);
        drawFilm(context, edit(film), half + margin, margin);
      },
    }),
  ),
);
