/*
 * Builds the frames pack, mixing plant borders, a wreath and named drawings with one picture drawn
 * by hand in code, the cobweb. The web keeps two parallel lists, a direction and a length for each
 * thread, and the threads, the sagging rounds and the dew all take their points from them. That
 * shared geometry is what keeps the parts meeting one another.
 */
import { radians } from "../../../base/maths.ts";
import { upTo } from "../../../design/templates/forms.ts";
import { drawn, gilt, water } from "../art.ts";
import { pack } from "../pack.ts";
import { borderOfPlants, wreath } from "../plants/arrangements.ts";
import { stocks } from "../plants/stocks.ts";

export const frames = pack("Frames", "Frames", [
  ["Peony border", "stationery, wedding, page", borderOfPlants(stocks.spring)],
  ["Midnight border", "gothic, dark romance, page", borderOfPlants(stocks.midnight)],
  ["Winter wreath", "christmas, circle, holly", wreath(stocks.winter)],
  [
    "Cobweb corner",
    "spider, web, halloween",
    drawn("gilt", "corner, gothic, thread", (pen) => {
      // Threads run out from the corner, and each round sags between two of them.
      const corner = [-184, -184] as const;
      // Unit directions from straight right (0 degrees) to straight down (90), as y grows
      // downwards. The steps are 13 or 16 degrees, which keeps the web from looking ruled.
      const ends = [0, 13, 29, 45, 61, 77, 90].map((turn) => {
        const angle = radians(turn);
        return [Math.cos(angle), Math.sin(angle)] as const;
      });
      // Matched to `ends` by index and read with `!`, so both lists need the same number of
      // entries. The longest, 372, runs from -184 to 188.
      const long = [372, 330, 290, 318, 282, 338, 372];
      // Turns a direction and a distance from the corner into path text: the first thread at 372
      // gives "188.0 -184.0".
      const at = ([x, y]: readonly [number, number], far: number): string =>
        `${(corner[0] + x * far).toFixed(1)} ${(corner[1] + y * far).toFixed(1)}`;
      pen.line(
        ends.map((end, place) => `M${corner.join(" ")}L${at(end, long[place]!)}`).join(""),
        "#8d8496",
        3,
      );
      // The distance is a share of each thread's own length, so rounds follow the uneven threads:
      // at `round` 5 the share is 0.2 + 0.725 = 0.925.
      for (const round of upTo(6)) {
        const spots = ends.map((end, place) => [end, long[place]! * (0.2 + round * 0.145)] as const);
        // Dropping the first spot shifts the index by one, so `spots[place]` is the thread before
        // the current one. The control point uses 0.86 of the shorter distance, which pulls the
        // curve towards the corner: at `round` 5 the first pair lies at 344.1 and 305.25, with the
        // control at about 262.5.
        const sags = spots.slice(1).map(([end, far], place) => {
          const [before, near] = spots[place]!;
          const middle = [(before[0] + end[0]) / 2, (before[1] + end[1]) / 2] as const;
          return `Q${at(middle, Math.min(near, far) * 0.86)} ${at(end, far)}`;
        });
        // Moves to the first thread once; each curve then starts where the previous one ended.
        pen.line(`M${at(...spots[0]!)}${sags.join("")}`, "#8d8496", 2.4);
      }
      // Shares x 92 with the spider below, so move both together or it no longer hangs from its
      // thread.
      pen.line("M92 -184V-34", "#8d8496", 2.4);
      const spider = pen.at(92, -8, 0.9);
      spider.both((half) =>
        half.line(
          "M8 -10C26 -34 40 -30 46 -6M10 -4C32 -18 46 -8 50 16M10 4C30 2 42 16 40 38M8 10C20 18 26 32 20 50",
          "#33293d",
          4,
        ),
      );
      // The two discs have the colour of the legs and cover the points where they start, so no
      // joint shows.
      spider.disc(0, 10, 21, "#33293d");
      spider.disc(0, -16, 12, "#33293d");
      spider.fill("M0 -2L8 8L0 22L-8 8Z", "#b23246");
      // Dew hangs where threads meet.
      for (const [thread, round, size] of [
        [2, 4, 6],
        [3, 2, 6],
        [4, 5, 7],
        [5, 3, 6],
        [1, 5, 5],
        [3, 5, 5],
      ] as const) {
        const [x, y] = ends[thread]!;
        // Repeats the distance formula of the rounds. Change one without the other and the drops
        // slide off the crossings; for thread 2 and round 4 it gives 290 * 0.78 = 226.2.
        const far = long[thread]! * (0.2 + round * 0.145);
        pen.disc(corner[0] + x * far, corner[1] + y * far + 5, size, "#a9c8d4");
      }
    }),
  ],
  ["Garden gate", "arch, door, secret garden", gilt("bloomingGate")],
  ["Strip of film", "cinema, hollywood, photo", water("filmFrame")],
  ["Antlers and a robin", "deer, winter, woodland", water("antlerFrame")],
  ["Cameo with a bow", "oval, pearls, regency", water("cameoFrame")],
  ["Bookcase", "library, shelves, cat", water("bookFrame")],
]);
