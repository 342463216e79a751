/*
 * Measures how long the page is blocked, how fast its frames are and how much memory the studio
 * takes while a picture of 6000 × 4000 is worked on. Three figures share one session of 100
 * strokes, started by whichever of them asks first. The tools in `ways` get a studio each through
 * `firstUse`, so that what is measured really is a first use. Both routes close their studio in a
 * `finally`, also when a step throws.
 */
import type { Figure } from "../bench/figure.ts";
import { frames, longestTask, share } from "../hand/frames.ts";
import { studioMemory } from "../hand/memory.ts";
import { openPixels } from "../hand/open-design.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/**
 * The first is measured by itself for its longest task; the frames are those of the other 99.
 */
const strokes = 100;

/** A wave across a part of the picture, pressed harder in its middle */
const wave = (stroke: number) =>
  Array.from({ length: 24 }, (_, step) => ({
    x: 450 + ((stroke * 37) % 300) + step * 15,
    y: 320 + ((stroke * 53) % 330) + 40 * Math.sin(step / 3),
    pressure: 0.2 + 0.6 * Math.sin((Math.PI * step) / 24),
  }));

interface Session {
  /** The page's longest task during the first stroke, in milliseconds */
  readonly first: number;
  /** Megabytes */
  readonly memory: number;
  /** Milliseconds */
  readonly frames: readonly number[];
}

/**
 * Holds the promise and not its result, so a figure that asks while the session still runs joins
 * it instead of starting a second one. A session that fails is kept as well, and fails all three
 * figures.
 */
let painted: Promise<Session> | null = null;

const paint = () =>
  (painted ??= (async () => {
    const studio = await openStudio();
    try {
      await openPixels(studio, await makePhoto(studio), { width: 6000, height: 4000 });
      await studio.key("b");
      const first = await longestTask(studio, () => studio.pen(wave(0)));
      let memory = 0;
      const times = await frames(studio, ["pointermove"], async () => {
        // `wave` shifts its start with the number: stroke 1 begins at x 487, y 373, and stroke 9
        // at x 450 + 333 % 300 = 483. So the strokes spread over an area rather than lie on one
        // another.
        for (let stroke = 1; stroke < strokes; stroke++) {
          await studio.pen(wave(stroke));
          // Looks after strokes 9, 19 and so on up to 99, ten times in all, and keeps the highest
          // value.
          if (stroke % 10 === 9) memory = Math.max(memory, studioMemory(studio));
        }
      });
      return { first, memory, frames: times };
    } finally {
      await studio.close();
    }
  })());

const line = (studio: Studio) =>
  studio.drag([
    [600, 400],
    [700, 450],
    [800, 600],
  ]);

/**
 * One tool as `firstUse` tries it: `prepare` runs before the measurement, `use` within it.
 */
interface Way {
  readonly name: string;
  /** Ends with the tool in the hand. */
  prepare(studio: Studio): Promise<void>;
  use(studio: Studio): Promise<void>;
}

const ways: readonly Way[] = [
  { name: "the eraser", prepare: (studio) => studio.take("Eraser"), use: (studio) => studio.pen(wave(0)) },
  {
    name: "the paint bucket",
    prepare: (studio) => studio.take("Paint bucket"),
    use: async (studio) => {
      await studio.press([700, 450]);
      // Belongs to the use: work that goes on after the press still falls into the measurement,
      // and is not cut short by the undo that follows.
      await studio.page.waitForTimeout(2500);
    },
  },
  {
    name: "the gradient",
    prepare: (studio) => studio.take("Gradient"),
    use: async (studio) => {
      await line(studio);
      await studio.page.waitForTimeout(2000);
    },
  },
  {
    name: "the healing brush",
    async prepare(studio) {
      await studio.press(studio.find("Photo", "tab"));
      await studio.take("Healing brush");
    },
    use: line,
  },
  {
    name: "selected pixels that are moved",
    // The selection is made here, so that just the move is measured. The drag in `use` starts at
    // 600, 400, inside the marquee from 500, 350 to 700, 500.
    async prepare(studio) {
      await studio.take("Marquee (select)");
      await studio.drag([
        [500, 350],
        [700, 500],
      ]);
      await studio.take("Select");
    },
    use: (studio) =>
      studio.drag([
        [600, 400],
        [800, 600],
      ]),
  },
];

/** Each on a photo of 24 megapixels that nobody has worked on, and taken back */
async function firstUse({ prepare, use }: Way): Promise<number> {
  const studio = await openStudio();
  try {
    await openPixels(studio, await makePhoto(studio), { width: 6000, height: 4000 });
    await prepare(studio);
    // Lets the work left over from opening and preparing end, so that it is not taken for the
    // tool's.
    await studio.page.waitForTimeout(1000);
    return await longestTask(studio, async () => {
      await use(studio);
      await studio.page.waitForTimeout(500);
      // Undoing is inside the measurement, so a long task here counts against the tool too.
      await studio.key("Control+z");
      await studio.page.waitForTimeout(500);
    });
  } finally {
    await studio.close();
  }
}

export default [
  {
    name: "Paint: the page's longest task during the first stroke on 24 megapixels",
    limit: 50,
    measure: async () => (await paint()).first,
  },
  ...ways.map((way) => ({
    name: `Paint: the page's longest task during the first use of ${way.name} on 24 megapixels`,
    limit: 50,
    measure: () => firstUse(way),
  })),
  {
    name: "Paint: 95 % of frames of 100 strokes on 24 megapixels",
    limit: 10,
    measure: async () => share((await paint()).frames, 0.95),
  },
  {
    name: "Paint: the whole studio during these strokes",
    unit: "MB",
    limit: 1500,
    measure: async () => (await paint()).memory,
  },
] satisfies readonly Figure[];
