import { arch, chance, hill, polygon, roundBox, sparkle, sprig, upTo } from "../../design/templates/forms.ts";
import { fade } from "../../design/templates/pen.ts";
import type { LayerSpec } from "../../design/templates/template-layouts.ts";

import { cat, cup, openBook, pile, plant, table } from "./props.ts";
import type { Scene } from "./tones.ts";

/** Indoors, seen from the front */
export const rooms: Readonly<Record<string, Scene>> = {
  window(pen, h, t) {
    const sill = h * 0.76;
    return [
      pen.box(0, 0, 400, h, t.mid),
      pen.fill(arch(200, sill, 236, sill - h * 0.1), t.light),
      pen.fill(arch(200, sill, 216, sill - h * 0.1 - 10), fade(t.sky, t.glow)),
      pen.disc(238, sill * 0.56, 30, t.light),
      pen.fill(
        `M92 ${sill}V${sill - 52}C130 ${sill - 84} 168 ${sill - 40} 208 ${sill - 60}S280 ${sill - 76} 308 ${sill - 44}V${sill}Z`,
        t.far,
      ),
      pen.line(`M200 ${h * 0.1}V${sill}M92 ${sill * 0.58}H308`, t.light, 7),
      pen.fill(`M0 0H108C112 ${h * 0.3} 96 ${h * 0.56} 56 ${sill - 10}L0 ${sill}Z`, t.near),
      pen.fill(`M400 0H292C288 ${h * 0.3} 304 ${h * 0.56} 344 ${sill - 10}L400 ${sill}Z`, t.near),
      pen.line(
        `M34 0C40 ${h * 0.3} 34 ${h * 0.5} 18 ${sill}M74 0C80 ${h * 0.3} 66 ${h * 0.5} 40 ${sill - 8}M366 0C360 ${h * 0.3} 366 ${h * 0.5} 382 ${sill}M326 0C320 ${h * 0.3} 334 ${h * 0.5} 360 ${sill - 8}`,
        t.dark,
        3,
        { opacity: 0.3 },
      ),
      pen.box(0, sill, 400, 14, t.light),
      pen.box(0, sill + 14, 400, h, t.mid),
      ...plant(pen, 262, sill, Math.min(0.8, h / 520), t.dark, t.light),
      ...pile(pen, 150, sill, 0.62, [t.near, t.glow, t.dark], t.light),
    ];
  },

  tea(pen, h, t) {
    const at = h * 0.78;
    const k = Math.min(1.25, h / 340);
    return [
      pen.box(0, 0, 400, h, t.sky),
      pen.disc(200, at - 70 * k, 142 * k, t.glow),
      ...table(pen, h, at, t.light, t.mid),
      ...pile(pen, 200, at, 1.25 * k, [t.near, t.far, t.mid], t.light),
      ...cup(pen, 196, at - 92 * k, 0.92 * k, t.light, t.dark, t.light),
    ];
  },

  lamp(pen, h, t) {
    const at = h * 0.84;
    const high = Math.min(h * 0.46, 240);
    const head = at - high;
    return [
      pen.box(0, 0, 400, h, t.dark),
      pen.fill(polygon([150, head], [250, head], [392, at], [8, at]), fade(t.glow, t.near), {
        opacity: 0.55,
      }),
      pen.box(0, at, 400, h - at, t.near),
      pen.box(0, at, 400, 7, t.glow),
      pen.box(196, head, 8, high - 8, t.light),
      pen.fill(roundBox(160, at - 12, 80, 12, 6), t.light),
      pen.fill(polygon([162, head - 78], [238, head - 78], [272, head + 4], [128, head + 4]), t.glow),
      ...pile(pen, 302, at, 0.72, [t.mid, t.far, t.light], t.sky),
      ...openBook(pen, 98, at, 0.95, t.light, t.mid),
      pen.fill(`${sparkle(66, head - 20, 10)}${sparkle(330, head - 70, 14)}`, t.light, { opacity: 0.7 }),
    ];
  },

  branch(pen, h, t) {
    const at = h * 0.88;
    const k = Math.min(1, h / 430);
    const mouth = at - 132 * k;
    const sprigs = [
      sprig(200, mouth, mouth * 0.78, -116, 13, 62 * k, -8),
      sprig(200, mouth, mouth * 0.84, -86, 15, 62 * k, 6),
      sprig(200, mouth, mouth * 0.66, -54, 11, 56 * k, 10),
    ];
    const pot = pen.at(200, at, k);
    return [
      pen.box(0, 0, 400, h, t.glow),
      pen.disc(200, h * 0.42, Math.min(158, h * 0.4), t.light, { opacity: 0.5 }),
      pen.line(sprigs.map((one) => one.stem).join(""), t.dark, 5),
      pen.fill(sprigs[0].leaves, t.near),
      pen.fill(sprigs[1].leaves, t.dark),
      pen.fill(sprigs[2].leaves, t.mid),
      pen.box(0, at, 400, h - at, t.near),
      pot.fill(
        "M-18 -138H18C18 -112 56 -92 56 -46C56 -18 40 0 22 0H-22C-40 0 -56 -18 -56 -46C-56 -92 -18 -112 -18 -138Z",
        t.light,
      ),
      pot.fill(
        "M-55 -56C-20 -44 20 -44 55 -56C57 -46 56 -40 54 -32C20 -20 -20 -20 -54 -32C-56 -40 -57 -46 -55 -56Z",
        t.mid,
      ),
    ];
  },

  cat(pen, h, t) {
    const at = h * 0.8;
    const k = Math.min(1.3, h / 380);
    return [
      pen.box(0, 0, 400, h, t.far),
      pen.disc(200, at - 96 * k, 150 * k, t.glow),
      ...table(pen, h, at, t.light, t.near),
      ...pile(pen, 206, at, 1.6 * k, [t.mid, t.light, t.near], t.sky),
      ...cat(pen, 214, at - 115 * k, 0.92 * k, t.dark, t.glow),
    ];
  },

  chair(pen, h, t) {
    const at = h * 0.84;
    const k = Math.min(1.15, h / 400);
    const m = pen.at(176, at, k);
    return [
      pen.box(0, 0, 400, h, t.sky),
      pen.fill(roundBox(44, at - 300 * k, 110 * k, 130 * k, 2), t.far),
      pen.disc(44 + 55 * k, at - 222 * k, 26 * k, t.glow),
      pen.box(0, at - 10, 400, h, t.mid),
      pen.fill(`M20 ${at + 34}a170 24 0 0 1 340 0a170 24 0 0 1 -340 0Z`, t.light, { opacity: 0.5 }),
      m.line("M-78 0V22M78 0V22", t.dark, 9),
      m.fill("M-96 -4V-150C-96 -206 -62 -226 0 -226S96 -206 96 -150V-4Z", t.near),
      m.fill("M-70 -90V-150C-70 -186 -44 -200 0 -200S70 -186 70 -150V-90Z", t.near, {
        stroke: t.dark,
        strokeWidth: 2,
      }),
      m.fill(roundBox(-72, -92, 144, 54, 18), t.glow),
      m.fill(roundBox(-126, -116, 48, 120, 22), t.near, { stroke: t.dark, strokeWidth: 2 }),
      m.fill(roundBox(78, -116, 48, 120, 22), t.near, { stroke: t.dark, strokeWidth: 2 }),
      m.fill("M84 -118C104 -130 130 -124 132 -104V-40L120 -50L108 -38L96 -50L84 -40Z", t.light),
      ...openBook(m, -4, -70, 0.86, t.light, t.mid),
      ...pile(pen, 336, at + 8, 0.62 * k, [t.dark, t.near, t.light, t.glow], t.sky),
    ];
  },

  /** A place to read on the seventh step */
  stairs(pen, h, t) {
    const steps = 7;
    const [run, rise] = [58, (h * 0.78) / steps];
    const top = (n: number) => h - (n + 1) * rise;
    const seat = { x: 3.5 * run, y: top(3) };
    return [
      pen.box(0, 0, 400, h, t.sky),
      pen.disc(seat.x + 20, seat.y - h * 0.2, Math.min(118, h * 0.36), t.glow, { opacity: 0.65 }),
      pen.box(0, h * 0.2, 96, 7, t.dark),
      ...upTo(4).map((n) =>
        pen.box(
          14 + n * 16,
          h * 0.2 - 40 - (n % 2) * 8,
          13,
          40 + (n % 2) * 8,
          [t.near, t.mid, t.light, t.dark][n],
        ),
      ),
      ...upTo(steps).flatMap((n) => [
        pen.box(n * run, top(n), 400 - n * run + 20, rise + 1, n % 2 ? t.mid : t.near),
        pen.box(n * run - 5, top(n), 400 - n * run + 20, 7, t.light),
      ]),
      pen.fill(roundBox(seat.x - 22, seat.y - 17, 56, 18, 8), t.glow),
      ...openBook(pen, seat.x + 6, seat.y - 14, 0.46, t.light, t.dark),
      pen.line(`M${4.62 * run} ${top(4)}V${top(4) - 62}`, t.dark, 4),
      pen.fill(
        polygon(
          [4.62 * run - 12, top(4) - 84],
          [4.62 * run + 12, top(4) - 84],
          [4.62 * run + 24, top(4) - 54],
          [4.62 * run - 24, top(4) - 54],
        ),
        t.dark,
      ),
      ...cup(pen, 2.46 * run, top(2), 0.34, t.light, t.dark, t.light),
      ...plant(pen, 0.5 * run, top(0), 0.5, t.dark, t.light),
      pen.line(`M${-20} ${top(0) - 76}L${steps * run} ${top(steps - 1) - 96}`, t.dark, 7),
    ];
  },

  /** One chair in a cone of light */
  stage(pen, h, t) {
    const at = h * 0.82;
    const k = Math.min(1.2, h / 330);
    const m = pen.at(200, at, k);
    return [
      pen.box(0, 0, 400, h, t.dark),
      pen.fill(polygon([176, -4], [224, -4], [344, at], [56, at]), t.near),
      pen.fill(polygon([188, -4], [212, -4], [290, at], [110, at]), t.mid),
      pen.fill(`M34 ${at}a166 22 0 0 1 332 0a166 22 0 0 1 -332 0Z`, t.light),
      m.line("M-38 0L-30 -74M38 0L30 -74M-24 -8L-20 -74M24 -8L20 -74", t.dark, 6),
      m.fill(roundBox(-42, -84, 84, 14, 5), t.dark),
      m.fill("M-38 -84L-44 -176H-34L-30 -84ZM38 -84L44 -176H34L30 -84Z", t.dark),
      m.fill(roundBox(-46, -182, 92, 34, 8), t.dark),
      m.fill("M-36 -86C-20 -96 -8 -94 0 -88C8 -94 20 -96 36 -86V-80H-36Z", t.light),
      m.line("M96 4V-150L72 -168", t.dark, 4.5),
      m.fill(roundBox(74, -1, 44, 7, 3), t.dark),
      m.at(66, -172, 1, -54).fill(roundBox(-10, -18, 20, 34, 10), t.dark),
    ];
  },

  train(pen, h, t) {
    const at = h * 0.74;
    return [
      pen.box(0, 0, 400, h, t.near),
      pen.fill(roundBox(26, h * 0.08, 348, at - h * 0.08, 26), t.light),
      pen.fill(roundBox(36, h * 0.08 + 10, 328, at - h * 0.08 - 20, 18), fade(t.sky, t.glow)),
      pen.disc(286, h * 0.3, 27, t.light),
      pen.fill(
        `${hill([
          [36, at - 110],
          [100, at - 150],
          [180, at - 106],
          [270, at - 140],
          [364, at - 100],
        ])}V${at - 10}H36Z`,
        t.far,
      ),
      pen.fill(
        `${hill([
          [36, at - 66],
          [120, at - 84],
          [220, at - 56],
          [300, at - 82],
          [364, at - 60],
        ])}V${at - 28}A18 18 0 0 1 346 ${at - 10}H54A18 18 0 0 1 36 ${at - 28}Z`,
        t.mid,
      ),
      pen.line(`M200 ${h * 0.08 + 8}V${at - 8}`, t.light, 8),
      pen.box(0, at + 12, 400, h - at, t.dark),
      pen.box(0, at + 12, 400, 8, t.glow),
      ...cup(pen, 306, at + 14, 0.66, t.light, t.dark, t.light),
      ...openBook(pen, 144, at + 14, 1.05, t.light, t.mid),
    ];
  },

  /** Shelves from edge to edge, for strips too */
  shelf(pen, h, t) {
    const rows = Math.max(1, Math.round(h / 150));
    const pitch = h / rows;
    const next = chance(41);
    const colours = [t.near, t.mid, t.light, t.glow, t.far, t.sky];
    return [
      pen.box(0, 0, 400, h, t.dark),
      ...upTo(rows).flatMap((row) => {
        const foot = (row + 1) * pitch - 12;
        const books: LayerSpec[] = [];
        for (let x = 6, n = row * 3; x < 380; n++) {
          const wide = 13 + next() * 17;
          const high = (pitch - 26) * (0.66 + next() * 0.3);
          const colour = colours[(n * 7 + Math.floor(next() * 3)) % colours.length];
          if (n % 9 === 5 && x < 310) {
            books.push(
              pen.fill(
                polygon(
                  [x + 4, foot],
                  [x + 4 + wide, foot],
                  [x + 30 + wide, foot - high * 0.92],
                  [x + 30, foot - high],
                ),
                colour,
              ),
            );
            x += wide + 36;
            continue;
          }
          books.push(pen.fill(roundBox(x, foot - high, wide, high, 2), colour));
          if (n % 2) books.push(pen.box(x, foot - high * 0.82, wide, 5, t.dark, { opacity: 0.55 }));
          x += wide + 2;
        }
        return [
          ...books,
          pen.box(0, foot, 400, 12, t.near),
          pen.box(0, foot, 400, 3, t.glow, { opacity: 0.6 }),
        ];
      }),
    ];
  },

  /** A library under arches, its clock turned away */
  hall(pen, h, t) {
    const at = h * 0.82;
    const bay = (x: number, w: number, high: number, back: string) => {
      const next = chance(x + 7);
      const rows = 5;
      const pitch = (high - w * 0.42) / rows;
      return [
        pen.fill(arch(x, at, w, high), back),
        ...upTo(rows).flatMap((row) => {
          const foot = at - row * pitch;
          const books: LayerSpec[] = [];
          for (let left = x - w / 2 + 5, n = row; left < x + w / 2 - 8; n++) {
            const wide = 4.5 + next() * 4.5;
            const tall = pitch * (0.56 + next() * 0.26);
            books.push(
              pen.box(left, foot - tall - 3, wide, tall, [t.near, t.glow, t.light, t.mid, t.far][n % 5]),
            );
            left += wide + 1;
          }
          return [...books, pen.box(x - w / 2, foot - 3, w, 3, t.far)];
        }),
      ];
    };
    const high = at - h * 0.16;
    return [
      pen.box(0, 0, 400, h, fade(t.light, t.sky)),
      ...bay(48, 84, high * 0.82, t.dark),
      ...bay(352, 84, high * 0.82, t.dark),
      pen.fill(arch(200, at, 190, high), t.far),
      pen.fill(arch(200, at, 170, high - 10), fade(t.glow, t.light)),
      pen.line(
        `M200 ${at - high + 10}V${at}M115 ${at - high * 0.42}H285M143 ${at - high * 0.86}V${at}M257 ${at - high * 0.86}V${at}`,
        t.far,
        3,
      ),
      pen.disc(200, h * 0.17, Math.min(36, h * 0.11), t.dark),
      pen.disc(200, h * 0.17, Math.min(30, h * 0.09), t.near),
      pen.line(`M200 ${h * 0.17}V${h * 0.11}M200 ${h * 0.17}L214 ${h * 0.185}`, t.light, 3),
      pen.box(0, at, 400, h - at, t.near),
      pen.fill(polygon([115, at], [285, at], [352, h], [48, h]), t.glow, { opacity: 0.6 }),
      pen
        .at(224, at + 20, Math.min(1, h / 330))
        .fill(
          "M-15 0C-19 -34 -13 -50 0 -52C13 -50 19 -34 15 0ZM-9 -60A9 10 0 1 1 9 -60A9 10 0 1 1 -9 -60Z",
          t.dark,
        ),
      pen.at(224, at + 20, Math.min(1, h / 330)).fill("M-24 -34L-2 -28L20 -34V-22L-2 -16L-24 -22Z", t.light),
    ];
  },
};
