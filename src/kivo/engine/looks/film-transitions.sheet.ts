import type { Sample } from "../../../../tests/sheet/sample.ts";
import { TRANSITIONS } from "../../model/catalogs/transitions.ts";
import { newClip } from "../../model/records/clip.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { filmOf, loadPicture, putFrame } from "./sample-frames.ts";

// Each transition at its begin, a quarter, the middle, three quarters and its end, from a photograph to another, then
// shortly after its begin in a preview, at the project's size and in 4K, and in its middle from a title to another.

const [w, h] = [320, 180];
const length = 100;
const part = [700, 150, 480, 270];

function cut(type: string, from: string, to: string): KivoProject {
  const film = filmOf();
  const track = film.tracks[0].id;
  const transIn = { type, length };
  const clips = [
    newClip("solid", track, 0, 100, { name: from }),
    newClip("solid", track, 100, 100, { name: to, transIn }),
  ];
  return { ...film, clips };
}

const samples: Sample[] = TRANSITIONS.map(({ id, name }) => ({
  name,
  width: w * 9,
  height: h,
  draw: async (canvas) => {
    for (const picture of ["portrait", "shore", "Salt", "Road"]) await loadPicture(picture);
    for (const i of [0, 1, 2, 3, 4])
      putFrame(canvas, cut(id, "portrait", "shore"), {
        frame: 50 + i * 25 - Number(i === 4),
        x: i * w,
        w,
        h,
      });
    for (const [i, scale] of [0.5, 1, 2].entries())
      putFrame(canvas, cut(id, "portrait", "shore"), { frame: 62, scale, x: (5 + i) * w, w, h, part });
    putFrame(canvas, cut(id, "Salt", "Road"), { frame: 95, x: 8 * w, w, h });
  },
}));

export default samples;
