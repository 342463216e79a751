/*
 * Measures how long writing a safety copy of a large project blocks the page, once for the first
 * copy and once for a copy after a small edit. While the copy is written, a message loop ticks
 * beside it, and the widest gap between two ticks is the result. Each figure is the median of
 * seven runs.
 */
import type { Figure } from "../../../../tests/bench/figure.ts";
import { createBrowserFallback } from "../../../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../../../bridge/channels.ts";
import { createKivoHistory } from "../../model/history.ts";
import { updateClip } from "../../model/operations/changes.ts";
import { newClip } from "../../model/records/clip.ts";
import { createGrade, createGradeNode } from "../../model/records/grade.ts";
import { createProject } from "../../model/records/project.ts";
import { createSafetyCopy } from "./safety-copy.ts";

/** A long film, each clip with a grade of two nodes */
function longFilm() {
  const project = createProject();
  // The clips lie end to end, each 50 long: clip 7 starts at 350.
  const clips = Array.from({ length: 2000 }, (_, at) =>
    newClip("video", project.tracks[2].id, at * 50, 50, {
      grade: { ...createGrade(), nodes: [createGradeNode("Primary"), createGradeNode("Look")] },
    }),
  );
  return { ...project, clips };
}

/** The longest time in which the page could not answer, while a copy is written */
async function longestPause(edited: boolean): Promise<number> {
  const { kivo } = { kivo: { autosave: async () => undefined } } as unknown as VembleDesktop;
  globalThis.vembleDesktop = { ...createBrowserFallback(), kivo };
  const history = createKivoHistory(longFilm());
  const copy = createSafetyCopy({ history });
  if (edited) {
    // Written before the clock starts, so that only the copy after the edit is measured.
    await copy.write();
    history.commit(updateClip(history.doc, history.doc.clips[7].id, { volume: -3 }));
  }
  let longest = 0;
  let last = performance.now();
  const { port1, port2 } = new MessageChannel();
  // Each tick posts the next, so a gap grows only when other work holds the thread. Messages avoid
  // the minimum delay that browsers put on nested timers.
  const beat = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    port2.postMessage(null);
  };
  port1.onmessage = beat;
  beat();
  await copy.write();
  // Without a handler no further tick is posted, and the loop ends.
  port1.onmessage = null;
  copy.dispose();
  return longest;
}

async function usualPause(edited: boolean): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < 7; run++) times.push(await longestPause(edited));
  // Sorted by number, since the default order compares text. Index 3 is the middle of seven, so a
  // single slow run doesn't decide.
  return times.sort((a, b) => a - b)[3];
}

const figures: Figure[] = [
  {
    name: "Kivo: longest pause for the first safety copy of 2,000 clips",
    limit: 16,
    measure: () => usualPause(false),
  },
  { name: "Kivo: the same after an edit", limit: 16, measure: () => usualPause(true) },
];

export default figures;
