import type { Sample } from "../../../../tests/sheet/sample.ts";
import { createEffect, EFFECTS } from "../../model/catalogs/effects.ts";
import { effectLooks } from "./effect-looks.ts";
import { filmOf, loadPicture, putFrame } from "./sample-frames.ts";

// Each effect on a face, a night scene and a white title, then the same part of the face in a preview, at the
// project's size and in 4K: all three should look alike.

const subjects = ["portrait", "night-launch", "Salt Road"];
const sizes = [0.5, 1, 2];
const part = [780, 300, 320, 180] as const;
const [w, h] = [400, 225];

const samples: Sample[] = EFFECTS.filter(({ id }) => id in effectLooks).map((definition) => ({
  name: `${definition.name} (${definition.group})`,
  width: w * (subjects.length + sizes.length),
  height: h,
  draw: async (canvas) => {
    const effects = [createEffect(definition)];
    for (const [i, name] of subjects.entries()) {
      await loadPicture(name);
      putFrame(canvas, filmOf({ name, effects }), { x: i * w, w, h });
    }
    for (const [i, scale] of sizes.entries())
      putFrame(canvas, filmOf({ name: subjects[0], effects }), {
        x: (subjects.length + i) * w,
        w,
        h,
        scale,
        part,
      });
  },
}));

export default samples;
