import { type Figure, medianTime } from "../bench/figure.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

/** Measures in a window of its own. */
const inStudio = (work: (studio: Studio) => Promise<number>) => async () => {
  const studio = await openStudio();
  try {
    return await work(studio);
  } finally {
    await studio.close();
  }
};

const figures: readonly Figure[] = [
  {
    name: "Host: second start to a usable page",
    limit: 1000,
    measure: inStudio((studio) =>
      medianTime(async () => {
        await studio.kill();
        await studio.start();
      }, 3),
    ),
  },
  {
    name: "Host: a request and its answer",
    limit: 2,
    measure: inStudio((studio) =>
      studio.evaluate(async () => {
        const desktop = globalThis.vembleDesktop!;
        for (let warm = 0; warm < 50; warm++) await desktop.recent.get();
        const start = performance.now();
        for (let call = 0; call < 200; call++) await desktop.recent.get();
        return (performance.now() - start) / 200;
      }),
    ),
  },
];

export default figures;
