import type { Command } from "../../../commands/command.ts";
import { firstFrameFrom } from "../../model/operations/edges.ts";
import { editPoints } from "../../model/operations/snapping.ts";
import type { KivoEditor } from "../editor/context.ts";
import { whereFilmPlays } from "./on-pages.ts";
import { lastFrameOf, playheadOf } from "./reach.ts";

/** How fast J and L play at most */
const fastest = 8;

/** Doubles the speed that the film has in this direction already. */
export function shuttle({ player }: KivoEditor, way: 1 | -1): void {
  const speed = player.shuttleRate * way;
  player.shuttle(way * (speed <= 0 ? 1 : Math.min(fastest, speed * 2)));
}

export function stepFrames({ player }: KivoEditor, frames: number): void {
  player.pause();
  player.seek(player.playhead.frame + frames);
}

/** To the next start or end of a clip, or to a marker */
function jump(editor: KivoEditor, way: 1 | -1): void {
  const { markers } = editor.history.doc;
  const points = [
    ...editPoints(editor.history.doc).map(firstFrameFrom),
    ...markers.map(({ frame }) => frame),
  ];
  const frame = playheadOf(editor);
  const ahead = points.filter((point) => (point - frame) * way > 0);
  if (ahead.length) editor.player.seek(way > 0 ? Math.min(...ahead) : Math.max(...ahead));
}

const command = (label: string, shortcut: string, run: (editor: KivoEditor) => void): Command<KivoEditor> =>
  whereFilmPlays({ label, shortcut, run });

/** A second at 29.97 pictures is 30 of them. */
const second = ({ history }: KivoEditor): number => Math.round(history.doc.fps);

export const playOrPause = command("Play / pause", "Space", ({ player }) => player.toggle());
export const previousFrame = command("Back one frame", "←", (editor) => stepFrames(editor, -1));
export const nextFrame = command("Forward one frame", "→", (editor) => stepFrames(editor, 1));
export const toStart = command("Go to start", "Home", ({ player }) => player.seek(0));
export const toEnd = command("Go to end", "End", ({ player, history }) =>
  player.seek(lastFrameOf(history.doc)),
);

/** The whole screen for the picture, until the same again or a double-click on it */
export const cinema = command("Cinema (full screen)", "⌥F", ({ player }) => {
  if (document.fullscreenElement) void document.exitFullscreen();
  else void player.screen.closest("[data-cinema]")?.requestFullscreen();
});

/** What has keys and stands in no menu */
export const playbackCommands: readonly Command<KivoEditor>[] = [
  playOrPause,
  command("Shuttle back", "J", (editor) => shuttle(editor, -1)),
  command("Stop", "K", ({ player }) => player.pause()),
  command("Shuttle forward", "L", (editor) => shuttle(editor, 1)),
  previousFrame,
  nextFrame,
  command("Back one second", "⇧←", (editor) => stepFrames(editor, -second(editor))),
  command("Forward one second", "⇧→", (editor) => stepFrames(editor, second(editor))),
  command("Previous edit point", "↑", (editor) => jump(editor, -1)),
  command("Next edit point", "↓", (editor) => jump(editor, 1)),
  toStart,
  toEnd,
  cinema,
];
