/*
 * Holds a set of scenes, each a function that takes a pen, the page height and a set of tones and
 * returns layers to be painted from back to front. The page is 400 wide throughout, so only the
 * height varies: scenes place their main lines at fractions of it and often draw the central
 * object through a second pen with its own origin, scale and turn. Colours come from the tones, so
 * one scene can appear in many palettes. Because later layers cover earlier ones, reordering a
 * list changes what is hidden.
 */
import {
  arch,
  chance,
  hill,
  leaf,
  rays,
  roundBox,
  sparkle,
  sprig,
  star,
  upTo,
} from "../../design/templates/forms.ts";
import { fade, glow } from "../../design/templates/pen.ts";

import { table } from "./props.ts";
import type { Scene } from "./tones.ts";

/** Outdoors, and what is seen from above */
export const places: Readonly<Record<string, Scene>> = {
  shop(pen, h, t) {
    const at = h * 0.88;
    // The building's full height, from 0.08 of the page down to the pavement, which makes it 0.8
    // of the page.
    const high = at - h * 0.08;
    // Turns a share of the building's height into a page position, 0 being the pavement and 1 the
    // roof line. At h = 500, at is 440 and high is 400, so y(0.6) is 200. A box whose height is
    // the same share as its top, like the door at 0.6, therefore stands exactly on the pavement.
    const y = (part: number) => at - high * part;
    // Eight stripes of 39 run from x 44 to 356, so the awning overhangs the sign board by 8 on
    // each side.
    const stripes = upTo(8);
    // Each book adds the same amount to its top and to its height, so all nine stand at y(0.16)
    // however tall they are; the shelf is painted afterwards over their feet. The sign's text box
    // is centred on 0.775, halfway between the board's edges at 0.84 and 0.71.
    return [
      pen.box(0, 0, 400, h, fade(t.sky, t.far)),
      pen.fill(`M30 ${at}V${y(0.92)}H370V${at}Z`, t.mid),
      pen.box(18, y(0.97), 364, high * 0.06, t.dark),
      pen.box(52, y(0.84), 296, high * 0.13, t.dark),
      pen.words(
        "BOOKS & LAMPS",
        52,
        y(0.775) - Math.min(24, high * 0.075) * 0.5,
        296,
        Math.min(24, high * 0.075),
        {
          fontFamily: "Josefin Sans",
          fontWeight: 700,
          letterSpacing: 4,
          color: t.glow,
          textAlign: "center",
        },
      ),
      pen.box(52, y(0.6), 186, high * 0.44, t.glow),
      pen.box(264, y(0.6), 84, high * 0.6, t.near),
      pen.box(276, y(0.56), 60, high * 0.34, t.glow),
      pen.disc(334, y(0.16), 5, t.light),
      ...upTo(9).map((n) =>
        pen.box(
          62 + n * 19,
          y(0.2 + ((n * 5) % 4) * 0.035),
          15,
          high * (0.04 + ((n * 5) % 4) * 0.035),
          [t.near, t.dark, t.mid][n % 3],
        ),
      ),
      pen.box(52, y(0.165), 186, 5, t.dark),
      pen.box(142, y(0.6), 5, high * 0.44, t.dark),
      ...stripes.map((n) =>
        pen.fill(
          `M${44 + n * 39} ${y(0.71)}h39l0 ${high * 0.12}a19.5 12 0 0 1 -39 0Z`,
          n % 2 ? t.light : t.near,
        ),
      ),
      pen.box(0, at, 400, h - at, t.dark),
      pen.fill(`M52 ${at}H238L262 ${h}H30Z`, t.glow, { opacity: 0.28 }),
    ];
  },

  harbour(pen, h, t) {
    // The horizon, which the sky, the sun, the headland and the water all share.
    const sea = h * 0.54;
    // Draws one boat with its origin at deck level, so x and y say where it floats. The colour
    // goes to the larger sail only; the hull and the smaller sail keep fixed tones.
    const sail = (x: number, y: number, k: number, colour: string) => {
      const m = pen.at(x, y, k);
      return [
        m.fill("M-40 0H44C34 22 -26 22 -40 0Z", t.dark),
        m.fill("M4 -8V-96C34 -72 44 -36 46 -8Z", colour),
        m.fill("M-4 -8V-82C-26 -58 -32 -30 -34 -8Z", t.light),
      ];
    };
    // The sun is a full disc centred on the horizon, and the water painted later hides its lower
    // half. Sky and headland reach 2 past the horizon so that no gap shows there. The seven
    // reflections narrow by 11 each as they come nearer, and the boat lower on the page is the
    // larger one, which gives depth.
    return [
      pen.box(0, 0, 400, sea + 2, fade(t.sky, t.glow)),
      pen.disc(262, sea, 64, t.light),
      pen.fill(
        hill(
          [
            [-4, sea - 20],
            [70, sea - 66],
            [150, sea - 24],
            [210, sea - 6],
          ],
          sea + 2,
        ),
        t.far,
      ),
      pen.box(0, sea, 400, h - sea, fade(t.mid, t.near)),
      ...upTo(7).map((n) =>
        pen.fill(
          roundBox(262 - 56 + n * 5 + (n % 2) * 14, sea + 10 + n * ((h - sea) / 8), 112 - n * 11, 5, 2.5),
          t.light,
          { opacity: 0.75 },
        ),
      ),
      pen.at(76, sea - 46, Math.min(1, h / 420)).fill("M-13 8L-9 -78H9L13 8Z", t.light),
      pen.at(76, sea - 46, Math.min(1, h / 420)).fill("M-12 -12H12L11 -34H-11ZM-14 -78H14L0 -100Z", t.near),
      ...sail(120, sea + (h - sea) * 0.36, 0.66, t.near),
      ...sail(304, sea + (h - sea) * 0.68, 1.05, t.glow),
    ];
  },

  castle(pen, h, t) {
    const at = h * 0.74;
    // Reaches its cap at a height of 525; beyond that the castle stays the same size while the
    // hills keep following the page.
    const k = Math.min(1.25, h / 420);
    const m = pen.at(204, at, k);
    // Here top is the height above the castle's base line. The walls go 20 below that line, so the
    // feet do not end in the open. The roof overhangs by 8 on each side and rises 1.7 times the
    // width: for w = 40 and top = 150 its tip is at -218.
    const tower = (x: number, w: number, top: number, colour: string) => [
      m.fill(`M${x - w / 2} 20V${-top}H${x + w / 2}V20Z`, colour),
      m.fill(`M${x - w / 2 - 8} ${-top}H${x + w / 2 + 8}L${x} ${-top - w * 1.7}Z`, t.near),
      m.fill(arch(x, -top + 42, 11, 26), t.glow),
    ];
    // Each star takes three numbers in turn, for x, y and size, so an extra call in between would
    // shift the stars after it.
    const next = chance(9);
    // The battlements come after the four towers to hide where they meet, and the near hill comes
    // after those to bury the foot of the wall. The hills start at -4 and end at 404, which keeps
    // their side edges off the page.
    return [
      pen.box(0, 0, 400, h, fade(t.sky, t.far)),
      pen.fill(
        upTo(26)
          .map(() => sparkle(next() * 400, next() * at * 0.8, 2 + next() * 5))
          .join(""),
        t.light,
      ),
      m.disc(46, -190, 74, t.glow),
      pen.fill(
        hill(
          [
            [-4, at - 34],
            [60, at - 92],
            [130, at - 40],
            [210, at - 104],
            [290, at - 44],
            [350, at - 90],
            [404, at - 40],
          ],
          h,
        ),
        t.mid,
        { opacity: 0.8 },
      ),
      ...tower(-76, 34, 86, t.dark),
      ...tower(74, 38, 104, t.dark),
      ...tower(-26, 40, 150, t.dark),
      ...tower(26, 30, 118, t.dark),
      m.fill("M-100 30V-46H-88V-58H-74V-46H-58V-58H-42V-46H42V-58H58V-46H74V-58H90V-46H102V30Z", t.dark),
      m.fill(arch(0, 30, 34, 52), t.glow),
      pen.fill(
        hill(
          [
            [-4, at + 26],
            [90, at + 6],
            [204, at + 22],
            [310, at + 4],
            [404, at + 30],
          ],
          h,
        ),
        t.near,
      ),
      pen.fill(
        `M192 ${at + 20}C190 ${at + 50} 150 ${at + 60} 168 ${h}H252C240 ${at + 64} 214 ${at + 50} 216 ${at + 20}Z`,
        t.glow,
        { opacity: 0.8 },
      ),
      pen.fill(
        hill(
          [
            [-4, h - 40],
            [70, h - 62],
            [150, h - 22],
            [260, h - 16],
            [340, h - 54],
            [404, h - 44],
          ],
          h + 2,
        ),
        t.dark,
      ),
    ];
  },

  chart(pen, h, t) {
    const cy = h / 2;
    // Traces the island's outline, pushed outwards by grow. It returns an open path, so the land
    // adds its own Z, while the three rings of shallows around it do without.
    const coast = (grow: number) =>
      hill(
        upTo(33).map((n): [number, number] => {
          // Of the 33 points, the last is at a full turn and meets the first.
          const angle = (n / 32) * 2 * Math.PI;
          // The wobble uses whole multiples of the angle, so it has the same value at 0 and at a
          // full turn and leaves no step at the seam. It stays within 0.25 of 1.
          const r =
            1 + 0.13 * Math.sin(angle * 3 + 1) + 0.08 * Math.cos(angle * 7) + 0.04 * Math.sin(angle * 11);
          // At n = 0 with no growth, r is about 1.19 and the point lies near x = 348, level with
          // cy. The vertical radius stops growing at 150, when h is about 441.
          return [
            196 + (128 + grow) * r * Math.cos(angle),
            cy + (Math.min(150, h * 0.34) + grow) * r * Math.sin(angle),
          ];
        }),
      );
    const peak = (x: number, y: number) => `M${x - 17} ${y}L${x} ${y - 27}L${x + 17} ${y}`;
    // A trunk 7 high under a half-ellipse crown. Like peak, it starts with its own M, so many can
    // be joined into one path and drawn as a single layer.
    const tree = (x: number, y: number) =>
      `M${x} ${y}V${y - 7}M${x - 7} ${y - 7}A7 9 0 0 1 ${x + 7} ${y - 7}Z`;
    // The shallows go from the widest ring inwards and the land is filled over them. Mountains,
    // trees and the dashed route are fixed offsets from cy, so they move with the island but do
    // not stretch with it.
    return [
      pen.box(0, 0, 400, h, t.mid),
      ...[34, 22, 11].map((grow) => pen.line(coast(grow), t.light, 1.6, { opacity: 0.5 })),
      pen.fill(`${coast(0)}Z`, t.light),
      pen.line(`${coast(0)}Z`, t.dark, 3),
      pen.line(
        [
          [150, -42],
          [182, -56],
          [214, -44],
          [168, -26],
          [200, -22],
        ]
          .map(([x, y]) => peak(x!, cy + y!))
          .join(""),
        t.dark,
        2.8,
      ),
      pen.line(
        [
          [112, 20],
          [128, 34],
          [98, 38],
          [116, 52],
          [268, -18],
          [286, -4],
          [262, 2],
        ]
          .map(([x, y]) => tree(x!, cy + y!))
          .join(""),
        t.dark,
        2.2,
      ),
      pen.line(
        `M132 ${cy + 78}C160 ${cy + 40} 184 ${cy + 62} 208 ${cy + 24}S258 ${cy + 44} 282 ${cy + 34}`,
        t.near,
        4,
        { dash: [6, 6] },
      ),
      pen.fill(star(290, cy + 32, 15, 6, 4, 0), t.near),
      pen.disc(128, cy + 82, 7, t.near),
      pen.at(344, h - 52, 1).line("M-32 0A32 32 0 1 1 -32 0.1Z", t.light, 2.4),
      pen.at(344, h - 52, 1).fill(star(0, 0, 40, 8, 4, 0), t.glow),
      pen.line(`M30 46c14 -16 26 -16 34 0s20 16 30 0M44 66c12 -12 20 -12 28 0`, t.light, 3),
    ];
  },

  garden(pen, h, t) {
    const at = h * 0.84;
    // Five stems fan out around -90, which is straight up. The last argument is a third of the
    // lean away from that, so it changes sign from one side to the other: -122 gives about -10.7
    // and -60 gives 10.
    const stems = [-122, -106, -92, -76, -60].map((angle, n) =>
      sprig(200 + (n - 2) * 12, at - 26, h * (0.42 + (n % 2) * 0.12), angle, 9, 48, (angle + 90) / 3),
    );
    // Centre x, share of the page height, and size. The as const keeps these as fixed triples, so
    // they can be unpacked below without the non-null marks that the plain arrays in chart need.
    const heads = [
      [96, 0.42, 21],
      [146, 0.24, 25],
      [202, 0.36, 19],
      [262, 0.22, 27],
      [312, 0.42, 20],
    ] as const;
    // Each flower has eight petals 45 degrees apart, and odd ones swap the petal and centre
    // colours.
    return [
      pen.box(0, 0, 400, h, t.sky),
      pen.disc(200, h * 0.42, 154, t.glow, { opacity: 0.7 }),
      pen.line(stems.map((one) => one.stem).join(""), t.dark, 3),
      pen.fill(stems.map((one) => one.leaves).join(""), t.dark),
      ...heads.flatMap(([x, part, r], n) => [
        ...upTo(8).map((petal) =>
          pen.fill(leaf(x, h * part, r * 1.5, r * 0.42, petal * 45), n % 2 ? t.near : t.light),
        ),
        pen.disc(x, h * part, r * 0.42, n % 2 ? t.light : t.near),
      ]),
      pen
        .at(200, at)
        .fill(
          "M0 -8C-44 -46 -110 -44 -158 -30V30C-110 16 -44 14 0 46C44 14 110 16 158 30V-30C110 -44 44 -46 0 -8Z",
          t.light,
        ),
      pen
        .at(200, at)
        .line(
          "M0 -8V46M-140 -14C-100 -26 -52 -24 -18 -4M-140 2C-100 -10 -52 -8 -18 12M140 -14C100 -26 52 -24 18 -4M140 2C100 -10 52 -8 18 12",
          t.mid,
          3,
        ),
    ];
  },

  lantern(pen, h, t) {
    const k = Math.min(1.3, h / 400);
    const m = pen.at(200, h * 0.54, k);
    // Four wings as one path string, in mirrored pairs: -150 with -30 above, and 142 with 38
    // below.
    const moth = (x: number, y: number, size: number) =>
      `${leaf(x, y, size * 1.5, size * 0.6, -150)}${leaf(x, y, size * 1.5, size * 0.6, -30)}${leaf(x, y, size, size * 0.36, 142)}${leaf(x, y, size, size * 0.36, 38)}`;
    // The halo fades to the same colour with 00 added as its alpha, so t.glow has to be a
    // six-digit hex colour. The cord starts 400 above the lantern's origin to run off the top of
    // the page.
    return [
      pen.box(0, 0, 400, h, t.dark),
      m.disc(0, 16, 210, glow(t.glow, `${t.glow}00`), { opacity: 0.55 }),
      m.line("M0 -400V-128M-34 -96C-34 -140 34 -140 34 -96", t.light, 5),
      m.fill("M-30 -102H30L46 -76H-46Z", t.near),
      m.fill("M-50 -76H50L40 86H-40Z", t.glow),
      m.fill("M0 -28C24 8 22 40 0 50C-22 40 -24 8 0 -28Z", t.light),
      m.line("M-50 -76L-40 86M50 -76L40 86M0 -76V-40M0 52V86", t.near, 7),
      m.fill("M-52 86H52V102H-52Z", t.near),
      pen.fill(
        [
          [84, 0.3, 17],
          [322, 0.24, 20],
          [70, 0.66, 13],
          [330, 0.62, 16],
          [286, 0.84, 11],
        ]
          .map(([x, y, s]) => moth(x!, h * y!, s!))
          .join(""),
        t.light,
        { opacity: 0.9 },
      ),
    ];
  },

  /** A rainy street from above */
  umbrellas(pen, h, t) {
    const next = chance(6);
    const spots = [
      [92, 0.2, 74],
      [288, 0.16, 60],
      [196, 0.5, 86],
      [352, 0.56, 62],
      [50, 0.72, 60],
      [280, 0.88, 74],
    ] as const;
    // Matched to spots by index, so a new umbrella needs a colour here as well.
    const colours = [t.near, t.light, t.glow, t.far, t.light, t.near];
    // Drops may start as far right as 420 because each one slants 9 to the left as it falls.
    return [
      pen.box(0, 0, 400, h, t.mid),
      pen.line(
        upTo(46)
          .map(() => `M${(next() * 420).toFixed(0)} ${(next() * h).toFixed(0)}l-9 26`)
          .join(""),
        t.light,
        2,
        { opacity: 0.5 },
      ),
      ...spots.flatMap(([x, part, r], n) => {
        const m = pen.at(x, h * part, 1, n * 17);
        // The eight rib ends, 45 degrees apart at the umbrella's radius.
        const rim = upTo(8).map(
          (rib) => [r * Math.cos((rib * Math.PI) / 4), r * Math.sin((rib * Math.PI) / 4)] as const,
        );
        // The control point is 0.86 of the way from the centre to the middle of two neighbouring
        // rib ends, so the cloth curves inwards between ribs. With r = 74, the ends (74, 0) and
        // (52.3, 52.3) give a control of (54.3, 22.5). The remainder by 8 joins the last rib to
        // the first.
        const outline = rim.map(([a, b], rib) => {
          const [c, d] = rim[(rib + 1) % 8];
          return `Q${((a + c) * 0.43).toFixed(1)} ${((b + d) * 0.43).toFixed(1)} ${c.toFixed(1)} ${d.toFixed(1)}`;
        });
        const data = `M${rim[0].map((v) => v.toFixed(1)).join(" ")}${outline.join("")}Z`;
        // The shadow reuses the outline with the same turn and is only moved by 9 and 13. Each
        // umbrella is finished before the next, so a later one can cast its shadow on an earlier
        // one.
        return [
          pen.at(x + 9, h * part + 13, 1, n * 17).fill(data, t.dark, { opacity: 0.35 }),
          m.fill(data, colours[n]),
          m.line(rim.map(([a, b]) => `M0 0L${a.toFixed(1)} ${b.toFixed(1)}`).join(""), t.dark, 2, {
            opacity: 0.45,
          }),
          m.disc(0, 0, 5, t.dark),
        ];
      }),
    ];
  },

  /** Seen from above */
  desk(pen, h, t) {
    // Book and pencil share this tilted frame. The cup, the glasses and the leaves use the page's
    // own pen, so they stay near their corners as the height changes.
    const m = pen.at(200, h / 2, Math.min(1.2, h / 330), -9);
    return [
      pen.box(0, 0, 400, h, t.mid),
      ...upTo(Math.ceil(h / 58)).map((n) => pen.line(`M0 ${n * 58}H400`, t.dark, 1.6, { opacity: 0.16 })),
      m.fill(roundBox(-108, -76, 216, 156, 5), t.dark, { opacity: 0.28 }),
      m.fill(roundBox(-114, -84, 114, 156, 5), t.light),
      m.fill(roundBox(0, -84, 114, 156, 5), t.light),
      m.line("M0 -84V72", t.far, 3),
      m.line(
        upTo(6)
          .map((n) => `M-98 ${-54 + n * 20}H${n === 5 ? -60 : -18}M18 ${-54 + n * 20}H${n > 3 ? 50 : 98}`)
          .join(""),
        t.far,
        3,
      ),
      m.at(70, 40, 1, 30).fill(roundBox(-6, -74, 12, 118, 4), t.near),
      m.at(70, 40, 1, 30).fill("M-6 44H6L0 62Z", t.dark),
      pen.disc(70, h - 66, 46, t.sky),
      pen.disc(70, h - 66, 34, t.light),
      pen.disc(70, h - 66, 27, t.dark),
      pen.line(`M52 ${h - 74}a20 20 0 0 1 22 -10`, t.light, 3, { opacity: 0.6 }),
      pen
        .at(326, 62, 1, 14)
        .line(
          "M-44 0A20 20 0 1 1 -44 0.1ZM4 0A20 20 0 1 1 4 0.1ZM-4 -2Q0 -8 4 -2M-44 0L-38 -66M44 0L38 -66",
          t.dark,
          5,
        ),
      pen.fill(`${leaf(338, h - 40, 92, 20, -128)}${leaf(352, h - 30, 70, 16, -92)}`, t.near),
      pen.fill(`${leaf(326, h - 28, 76, 15, -164)}`, t.glow),
    ];
  },

  typewriter(pen, h, t) {
    const at = h * 0.84;
    const k = Math.min(1.2, h / 360);
    const m = pen.at(200, at, k);
    // The rays are drawn with the page's pen, so their centre is scaled by k by hand to match
    // local y -120. The sheet of paper comes before the roller, which hides its lower edge.
    return [
      pen.box(0, 0, 400, h, t.glow),
      pen.fill(rays(200, at - 120 * k, 60, 700, 26, 0.5, 3), t.light, { opacity: 0.35 }),
      ...table(pen, h, at, t.light, t.dark),
      m.fill("M-78 -150V-262H78V-150Z", t.light),
      m.line("M-58 -240H40M-58 -222H58M-58 -204H50M-58 -186H12", t.dark, 4),
      m.fill(roundBox(-132, -166, 264, 28, 12), t.dark),
      m.disc(-140, -152, 14, t.near),
      m.disc(140, -152, 14, t.near),
      m.fill(
        "M-112 -138H112L130 -74L150 -12C150 -4 146 0 138 0H-138C-146 0 -150 -4 -150 -12L-130 -74Z",
        t.near,
      ),
      m.fill(roundBox(-72, -124, 144, 30, 8), t.dark),
      m.words("ORRIN", -72, -119, 144, 20, {
        fontFamily: "Josefin Sans",
        fontWeight: 700,
        letterSpacing: 6,
        color: t.glow,
        textAlign: "center",
      }),
      ...upTo(27).map((n) => {
        // Three rows of nine keys, each row 2 further right than the one above. Key 13 is row 1,
        // place 4, which lands on x = 0 and is the one lit in the glow tone.
        const [row, place] = [Math.floor(n / 9), n % 9];
        return m.disc(
          -98 + place * 24 + row * 2,
          -72 + row * 24,
          9,
          row === 1 && place === 4 ? t.glow : t.light,
        );
      }),
    ];
  },

  /** A round table from above, laid for reading and soup */
  supper(pen, h, t) {
    // There is no upper limit here: the table's radius of 142 is always just under half the page
    // height, so above a height of about 422 it runs past the sides.
    const m = pen.at(200, h / 2, h / 300);
    // The turns of the six seats in degrees, from 12 to 312. This local name hides the exported
    // record inside the method.
    const places = upTo(6).map((n) => n * 60 + 12);
    // The chairs reach in to 138 and the table out to 142, so painting the table later tucks them
    // under its edge.
    return [
      pen.box(0, 0, 400, h, t.mid),
      pen.line(
        upTo(12)
          .map((n) => `M${n * 38 - 4} 0V${h}`)
          .join(""),
        t.dark,
        1.5,
        { opacity: 0.2 },
      ),
      ...places.map((turn) => m.at(0, 0, 1, turn).fill(roundBox(-25, -178, 50, 40, 14), t.dark)),
      m.disc(5, 8, 142, t.dark, { opacity: 0.3 }),
      m.disc(0, 0, 142, t.light),
      m.line("M0 -132A132 132 0 1 1 -0.1 -132Z", t.near, 3, { dash: [7, 7] }),
      ...places.flatMap((turn, n) => {
        // Turning about the table's centre lets every setting be drawn as if it were at the top,
        // at negative y.
        const place = m.at(0, 0, 1, turn);
        // True for seats 2 and 5, at 132 and 312 degrees, so the two open books lie opposite each
        // other and the other four seats get a bowl and spoon.
        if (n % 3 === 2) {
          return [
            place.fill(
              "M0 -116C-10 -122 -26 -122 -34 -118V-78C-26 -82 -10 -82 0 -76C10 -82 26 -82 34 -78V-118C26 -122 10 -122 0 -116Z",
              t.sky,
            ),
            place.line("M0 -116V-76M-28 -108H-8M-28 -98H-8M8 -108H28M8 -98H22", t.dark, 1.6),
          ];
        }
        return [
          place.disc(0, -96, 29, t.sky),
          place.disc(0, -96, 22, t.near),
          place.disc(0, -96, 18, t.glow),
          place.fill(`${leaf(-6, -98, 13, 3.4, 20)}${leaf(6, -90, 10, 3, 160)}`, t.mid),
          place.line("M40 -112V-82", t.dark, 3.4),
        ];
      }),
      m.disc(0, 0, 44, t.dark),
      m.disc(0, 0, 37, t.glow),
      m.line("M-58 0H-42M42 0H58", t.dark, 9),
      m.fill(`${leaf(-14, -8, 24, 6, 30)}${leaf(14, 10, 22, 5, 200)}${leaf(4, -20, 18, 5, 100)}`, t.mid),
      m.line("M8 4L64 -46", t.near, 6),
    ];
  },
};
