/*
 * Measures how fast the player answers a seek and how many pictures it drops while two layers
 * play. Each measurement opens its own player, takes over `onStats` to hear of finished pictures,
 * and disposes of the player at the end. Reports with `ms` 0 come from draws that made no picture,
 * so they are not counted.
 */
import type { Figure } from "../../../../tests/bench/figure.ts";
import { newClip } from "../../model/records/clip.ts";
import { createProject } from "../../model/records/project.ts";
import { createTransform } from "../../model/records/transform.ts";
import { probeMediaFile } from "../media/probe-media-file.ts";
import { Player } from "./player.ts";

const rest = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));

/** A camera's film of 20 seconds, with the same once more in a corner if asked for */
async function openPlayer(layers: 1 | 2): Promise<Player> {
  const path = await (await fetch("/films/make/camera.mp4")).text();
  const media = (await probeMediaFile({ path, name: "camera.mp4", size: 1, modified: 1 }))!;
  const project = createProject("Speed", 1920, 1080, 30);
  const small = { ...createTransform(), scale: 0.4, x: 500 };
  const clips = [newClip("video", project.tracks[1].id, 0, 600, { media: media.id })];
  if (layers === 2)
    clips.push(newClip("video", project.tracks[0].id, 0, 600, { media: media.id, transform: small }));
  const film = { ...project, media: [media], clips };
  const player = new Player(() => film);
  document.body.append(player.screen);
  // Gives the first picture and the idle warm-up time to pass, so that they weigh less on what is
  // measured next.
  await rest(1000);
  return player;
}

/** Milliseconds from a press in the ruler to the first new picture, and to the last, which is the right one */
async function press(player: Player, frame: number): Promise<{ near: number; right: number }> {
  const start = performance.now();
  const pictures: number[] = [];
  player.onStats = ({ ms }) => {
    if (ms) pictures.push(performance.now() - start);
  };
  player.seek(frame, true);
  // Later pictures may still replace the first, so the wait goes on for a full 600 ms after the
  // seek, and in further rounds while none has come.
  do await rest(600);
  while (!pictures.length);
  return { near: pictures[0], right: pictures.at(-1)! };
}

async function medianPress(which: "near" | "right"): Promise<number> {
  const player = await openPlayer(1);
  const times: number[] = [];
  for (const frame of [311, 20, 450, 100, 589, 225, 415]) times.push((await press(player, frame))[which]);
  player.dispose();
  // Seven times sorted as numbers: 7 >> 1 is 3, the fourth smallest, so single slow seeks don't
  // move the figure.
  return times.sort((a, b) => a - b)[times.length >> 1];
}

/** Pictures that are missing in three seconds of playing */
async function missing(): Promise<number> {
  const player = await openPlayer(2);
  let drawn = 0;
  player.onStats = ({ ms }) => {
    if (ms) drawn += 1;
  };
  player.play();
  await rest(3000);
  player.pause();
  // Playing began at frame 0, so the playhead, rounded by `pause`, tells how many frames went by:
  // at frame 90 with 84 pictures drawn, 6 are missing. Redraws can push the count above the
  // frames, hence the floor of 0.
  const frames = player.playhead.frame;
  player.dispose();
  return Math.max(0, frames - drawn);
}

const figures: Figure[] = [
  {
    name: "Kivo: from a press in the ruler to a near picture",
    limit: 80,
    measure: () => medianPress("near"),
  },
  {
    name: "Kivo: from a press in the ruler to the right one",
    limit: 150,
    measure: () => medianPress("right"),
  },
  { name: "Kivo: pictures missing in 3 s of two layers", unit: "pictures", limit: 9, measure: missing },
];

export default figures;
