import { chance, upTo } from "../../../design/templates/forms.ts";
import { type Art, shape } from "../art.ts";

/* What stands behind a motif: plain shapes in a box of 400, their middle at 0 0. */

export const disc = (colour: string, radius = 170): Art =>
  shape("circle", (pen) => void pen.disc(0, 0, radius, colour));

/** Rings from the outermost inwards */
export const rings = (...colours: readonly string[]): Art =>
  shape("circles", (pen) => {
    for (const [place, colour] of colours.entries())
      pen.disc(0, 0, 186 - (place * 150) / colours.length, colour);
  });

const wedge = (from: number, to: number, far: number): string =>
  `M0 0L${(Math.cos(from) * far).toFixed(1)} ${(Math.sin(from) * far).toFixed(1)}A${far} ${far} 0 0 1 ${(Math.cos(to) * far).toFixed(1)} ${(Math.sin(to) * far).toFixed(1)}Z`;

/** A disc of rays in two colours */
export const rays = (light: string, dark: string, count = 12): Art =>
  shape("rays", (pen) => {
    pen.disc(0, 0, 186, light);
    const step = Math.PI / count;
    pen.fill(
      upTo(count)
        .map((ray) => wedge(ray * 2 * step, (ray * 2 + 1) * step, 186))
        .join(""),
      dark,
    );
  });

/** Bows over one another, standing on the ground */
export const rainbow = (...colours: readonly string[]): Art =>
  shape("rainbow", (pen) => {
    const thick = 150 / colours.length;
    for (const [place, colour] of colours.entries()) {
      const [outer, inner] = [182 - place * thick, 182 - (place + 0.86) * thick];
      pen.fill(
        `M${-outer} 150V0A${outer} ${outer} 0 0 1 ${outer} 0V150H${inner}V0A${inner} ${inner} 0 0 0 ${-inner} 0V150Z`,
        colour,
      );
    }
  });

export const arch = (colour: string, width = 270, height = 372): Art =>
  shape("arch", (pen) => {
    const half = width / 2;
    const foot = height / 2;
    pen.fill(
      `M${-half} ${foot}V${half - foot}A${half} ${half} 0 0 1 ${half} ${half - foot}V${foot}Z`,
      colour,
    );
  });

/** A smooth stone of colour, another one for each seed */
export const pebble = (colour: string, seed = 1): Art =>
  shape("shape", (pen) => {
    const random = chance(seed);
    const spots = upTo(7).map((place) => {
      const angle = (place / 7) * 2 * Math.PI;
      const far = 128 + random() * 54;
      return [Math.cos(angle) * far, Math.sin(angle) * far] as const;
    });
    const middles = spots.map(([x, y], place) => {
      const [nextX, nextY] = spots[(place + 1) % 7]!;
      return [(x + nextX) / 2, (y + nextY) / 2] as const;
    });
    const write = ([x, y]: readonly [number, number]): string => `${x.toFixed(1)} ${y.toFixed(1)}`;
    pen.fill(
      `M${write(middles[6]!)}${spots.map((spot, place) => `Q${write(spot)} ${write(middles[place]!)}`).join("")}Z`,
      colour,
    );
  });

/** Paper torn by hand: its white core shows along the edge. `lines` makes a written or printed page of it. */
export const torn = (
  colour: string,
  { seed = 1, width = 300, height = 330, lines = "", turn = 0 } = {},
): Art =>
  shape("torn paper", (sheet) => {
    const pen = sheet.at(0, 0, 1, turn);
    const random = chance(seed);
    const edge = (grow: number, rough: number): string => {
      const spots: string[] = [];
      const side = (fromX: number, fromY: number, toX: number, toY: number): void => {
        const count = Math.round(Math.hypot(toX - fromX, toY - fromY) / 9);
        for (const place of upTo(count)) {
          const along = place / count;
          const out = grow + (random() - 0.5) * rough + 3 * Math.sin(along * 9 + seed);
          const [across, down] = [Math.sign(toY - fromY), -Math.sign(toX - fromX)];
          spots.push(
            `${(fromX + (toX - fromX) * along + across * out).toFixed(1)} ${(fromY + (toY - fromY) * along + down * out).toFixed(1)}`,
          );
        }
      };
      const [x, y] = [width / 2, height / 2];
      side(-x, -y, x, -y);
      side(x, -y, x, y);
      side(x, y, -x, y);
      side(-x, y, -x, -y);
      return `M${spots.join("L")}Z`;
    };
    pen.fill(edge(5, 6), "#fffaf0");
    pen.fill(edge(-2, 6), colour);
    if (lines)
      pen.fill(
        upTo(Math.floor((height - 50) / 15))
          .map((place) => {
            const long = (width - 50) * (place % 5 === 4 ? 0.5 : 0.9 + random() * 0.1);
            return `M${25 - width / 2} ${30 - height / 2 + place * 15}h${long.toFixed(0)}v4h-${long.toFixed(0)}Z`;
          })
          .join(""),
        lines,
        { opacity: 0.5 },
      );
  });

/** Squared paper */
export const grid = (paper: string, line: string): Art =>
  shape("squared paper", (pen) => {
    pen.fill("M-150 -170H150V170H-150Z", paper);
    pen.line(
      upTo(14)
        .map((place) => `M${-130 + place * 20} -170V170`)
        .join("") +
        upTo(16)
          .map((place) => `M-150 ${-150 + place * 20}H150`)
          .join(""),
      line,
      1.1,
    );
  });

/** Half a disc, its flat side down */
export const halfMoon = (colour: string): Art =>
  shape("half circle", (pen) => void pen.fill("M-180 90A180 180 0 0 1 180 90Z", colour));

export const block = (colour: string, width = 280, height = 340): Art =>
  shape(
    "block",
    (pen) => void pen.fill(`M${-width / 2} ${-height / 2}h${width}v${height}h${-width}Z`, colour),
  );
