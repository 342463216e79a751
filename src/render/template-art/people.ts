/*
 * Turns a description of a person into a flat portrait, given as a list of drawing layers on a
 * page 400 wide, and holds ready-made sitters. A sitter is plain data: colours, one hair style and
 * a few optional extras. drawPerson places a pen on the face, looks up that style's hair in two
 * halves and returns the layers from the ground colour upwards. One half goes behind the neck and
 * the other over the face, so the order of the list is part of the picture.
 */
import { upTo } from "../../design/templates/forms.ts";
import type { Pen } from "../../design/templates/pen.ts";
import type { LayerSpec } from "../../design/templates/template-layouts.ts";

export interface Person {
  readonly ground: string;
  /** The disc behind the head */
  readonly halo: string;
  readonly skin: string;
  /**
   * Colours the neck, ears and nose, so it has to differ from skin for the nose to show on the
   * face.
   */
  readonly shade: string;
  /**
   * Also colours the beard and the brows; with the scarf style it is the colour of the cloth.
   */
  readonly hair: string;
  /**
   * Picks one entry from each of the two hair tables in drawPerson, so a new style needs shapes,
   * or an empty list, in both.
   */
  readonly style: "bun" | "bob" | "curls" | "short" | "long" | "scarf" | "crop";
  readonly coat: string;
  readonly collar: string;
  /**
   * Tints the cheeks too, at 0.22 opacity.
   */
  readonly lips: string;
  readonly glasses?: string;
  readonly beard?: boolean;
  /**
   * Drawn whatever the hair style, even where the ears themselves are left out.
   */
  readonly earrings?: string;
  /** The whole head between the masthead of a cover and the lines on its lower half */
  readonly raised?: boolean;
}

/**
 * Fills the eyes, and replaces the hair colour in the brows when hair and skin are the same
 * string, as the brows would vanish otherwise.
 */
const line = "#2a1c1f";

/** Head and shoulders, 400 wide */
export function drawPerson(pen: Pen, height: number, who: Person): readonly LayerSpec[] {
  const { skin, shade, hair, style, coat, collar } = who;
  // Grows with the page up to 1.16, reached at a height of about 545; a raised figure keeps one
  // size.
  const k = who.raised ? 0.86 : Math.min(1.16, height / 470);
  // Unless raised, local y 262 lands on the bottom edge: at height 470, k is 1 and the origin sits
  // at 208. The coat runs on to 420, so the page edge cuts it and no hem shows.
  const m = pen.at(200, who.raised ? height * 0.388 : height - 262 * k, k);
  // These three styles hang down over the sides of the head, where the ears would be.
  const earsShow = !["bob", "long", "scarf"].includes(style);
  const back: readonly LayerSpec[] = {
    bun: [
      m.disc(0, -136, 42, hair),
      m.line("M-24 -150C-10 -166 14 -166 26 -148", shade, 3, { opacity: 0.5 }),
    ],
    bob: [
      m.fill(
        "M-98 62C-118 -50 -92 -132 0 -132S118 -50 98 62C76 78 52 74 40 66H-40C-52 74 -76 78 -98 62Z",
        hair,
      ),
    ],
    curls: upTo(15).map((n) => {
      // Dividing by 14 gives both ends of the arc a curl. With y pointing down, the curls run from
      // the left cheek over the crown to the right: n = 0 lands near (-80, 17), n = 7 on (0,
      // -114).
      const angle = Math.PI * (0.86 + (n / 14) * 1.28);
      return m.disc(88 * Math.cos(angle), -22 + 92 * Math.sin(angle), 37, hair);
    }),
    short: [],
    crop: [],
    long: [
      m.fill(
        "M-94 210C-132 60 -112 -134 0 -134S132 60 94 210C70 224 48 208 40 190H-40C-48 208 -70 224 -94 210Z",
        hair,
      ),
    ],
    scarf: [
      m.fill("M-94 40C-122 -70 -82 -140 0 -140S122 -70 94 40C84 110 60 140 0 150S-84 110 -94 40Z", hair),
    ],
  }[style];
  // Painted after the skin and the beard, so these shapes set the hairline by covering the top of
  // the face.
  const front: readonly LayerSpec[] = {
    bun: [
      m.fill(
        "M-74 -14C-84 -92 -42 -122 0 -122S84 -92 74 -14C62 -58 34 -78 2 -84C-34 -78 -62 -58 -74 -14Z",
        hair,
      ),
    ],
    bob: [
      m.fill("M-78 4C-88 -92 -42 -124 4 -124S88 -92 78 4C68 -34 58 -56 40 -72C6 -50 -50 -48 -70 -40Z", hair),
    ],
    curls: [
      m.fill(
        "M-72 -22C-78 -94 -40 -114 0 -114S78 -94 72 -22C64 -46 50 -56 34 -58C20 -76 -14 -78 -28 -60C-48 -60 -64 -46 -72 -22Z",
        hair,
      ),
    ],
    short: [
      m.fill(
        "M-72 -8C-86 -86 -52 -128 8 -126C66 -126 86 -78 72 -8C66 -34 62 -50 52 -60C20 -62 -16 -72 -32 -84C-44 -70 -62 -48 -72 -8Z",
        hair,
      ),
    ],
    crop: [
      m.fill("M-71 -16C-82 -88 -44 -118 0 -118S82 -88 71 -16C64 -50 46 -68 0 -70S-64 -50 -71 -16Z", hair),
    ],
    long: [
      m.fill(
        "M-82 40C-92 -88 -48 -126 0 -126S92 -88 82 40C70 -10 60 -60 0 -92C-60 -60 -70 -10 -82 40Z",
        hair,
      ),
    ],
    scarf: [m.fill("M-76 30C-92 -80 -52 -126 0 -126S92 -80 76 30C70 -40 46 -74 0 -76S-70 -40 -76 30Z", hair)],
  }[style];
  // Back hair must precede the neck and coat, and glasses must follow the eyes. The eye and lens
  // arcs end 0.1 away from their start because an SVG arc with equal end points draws nothing.
  return [
    pen.box(0, 0, 400, height, who.ground),
    m.disc(0, -30, 188, who.halo),
    ...back,
    m.fill("M-34 60H34V132C34 156 -34 156 -34 132Z", shade),
    m.fill("M-200 420C-206 190 -136 158 -56 138C-38 168 38 168 56 138C136 158 206 190 200 420Z", coat),
    m.fill(
      "M-60 136C-40 128 -34 122 -34 110C-20 148 20 148 34 110C34 122 40 128 60 136C42 190 -42 190 -60 136Z",
      collar,
    ),
    ...(earsShow ? [m.disc(-72, 2, 15, shade), m.disc(72, 2, 15, shade)] : []),
    m.fill("M-70 -24C-72 -104 72 -104 70 -24C70 40 40 92 0 94C-40 92 -70 40 -70 -24Z", skin),
    ...(who.beard
      ? [
          m.fill(
            "M-70 -6C-62 22 -46 30 -28 28C-10 20 10 20 28 28C46 30 62 22 70 -6C74 66 44 116 0 118S-74 66 -70 -6Z",
            hair,
          ),
        ]
      : []),
    ...front,
    m.disc(-42, 28, 13, who.lips, { opacity: 0.22 }),
    m.disc(42, 28, 13, who.lips, { opacity: 0.22 }),
    m.line("M-42 -24C-36 -31 -22 -31 -16 -26M42 -24C36 -31 22 -31 16 -26", hair === skin ? line : hair, 5),
    m.fill("M-34.5 -4A5.5 6.5 0 1 1 -34.5 -3.900ZM23.5 -4A5.5 6.5 0 1 1 23.5 -3.900Z", line),
    m.line("M2 2C8 16 8 24 -2 26", shade, 4),
    m.line("M-18 48C-8 58 10 58 20 46", who.lips, 5),
    ...(who.glasses
      ? [
          m.line(
            "M-51 -4A22 22 0 1 1 -51 -3.900ZM7 -4A22 22 0 1 1 7 -3.900ZM-7 -6Q0 -12 7 -6M-51 -6L-72 -10M51 -6L72 -10",
            who.glasses,
            4,
          ),
        ]
      : []),
    ...(who.earrings ? [m.disc(-74, 30, 7, who.earrings), m.disc(74, 30, 7, who.earrings)] : []),
  ];
}

const brown = { skin: "#b9764f", shade: "#965a3a", lips: "#8a2f2f" };
const dark = { skin: "#7d4a33", shade: "#5f3524", lips: "#4f1b1b" };
const fair = { skin: "#f3c8a6", shade: "#dda27c", lips: "#c0514a" };
const olive = { skin: "#dca67a", shade: "#bd8257", lips: "#a8423c" };

/**
 * The satisfies check holds each entry to Person but keeps the exact names as keys, so a misspelt
 * name fails to compile.
 */
export const people = {
  agnes: {
    ...fair,
    ground: "#2f5b4f",
    halo: "#96d5c0",
    hair: "#eee6dc",
    style: "bun",
    coat: "#7c2f4b",
    collar: "#f3ead6",
    glasses: "#2a1c1f",
    earrings: "#e9c05f",
  },
  ilse: {
    ...fair,
    ground: "#e4d9c4",
    halo: "#d0a36f",
    hair: "#7a2f22",
    style: "bob",
    coat: "#2f3b44",
    collar: "#fbf5e6",
    glasses: "#2a1c1f",
  },
  tomas: {
    ...olive,
    ground: "#e4d9c4",
    halo: "#9b2d2d",
    hair: "#2c211f",
    style: "short",
    coat: "#5e6b62",
    collar: "#f4eee2",
    beard: true,
  },
  noor: {
    ...brown,
    ground: "#f8d9cc",
    halo: "#e0735f",
    hair: "#2f6f73",
    style: "scarf",
    coat: "#2b1d2e",
    collar: "#2f6f73",
  },
  bea: {
    ...dark,
    ground: "#f8d9cc",
    halo: "#f3b65a",
    hair: "#2b1d2e",
    style: "curls",
    coat: "#e0735f",
    collar: "#fff7ee",
    earrings: "#f3b65a",
  },
  orsolya: {
    ...fair,
    ground: "#2c2638",
    halo: "#5b4c86",
    hair: "#e7e2f0",
    style: "long",
    coat: "#1c1826",
    collar: "#d9b25a",
    earrings: "#d9b25a",
  },
  caspian: {
    ...dark,
    ground: "#2c2638",
    halo: "#d9b25a",
    hair: "#1c1826",
    style: "crop",
    coat: "#3d5a5c",
    collar: "#f2e7cf",
    beard: true,
  },
  vera: {
    raised: true,
    ...fair,
    ground: "#ff4f6d",
    halo: "#ff8a9c",
    hair: "#111111",
    style: "bob",
    coat: "#111111",
    collar: "#ffffff",
    glasses: "#111111",
  },
  idris: {
    ...dark,
    ground: "#f2f2f2",
    halo: "#ff4f6d",
    hair: "#111111",
    style: "short",
    coat: "#ffffff",
    collar: "#111111",
    glasses: "#111111",
  },
  mo: {
    ...olive,
    ground: "#f2f2f2",
    halo: "#ffd0d8",
    hair: "#8d8a8c",
    style: "short",
    coat: "#ff4f6d",
    collar: "#ffffff",
    beard: true,
  },
  pip: {
    ...fair,
    ground: "#ffd7a8",
    halo: "#ff6f61",
    hair: "#24315e",
    style: "short",
    coat: "#24315e",
    collar: "#ffd7a8",
  },
  juno: {
    ...brown,
    ground: "#fdf3d7",
    halo: "#ffb08a",
    hair: "#24315e",
    style: "curls",
    coat: "#ff6f61",
    collar: "#24315e",
    glasses: "#24315e",
  },
  marianne: {
    ...olive,
    ground: "#e7ddd2",
    halo: "#b9c2a9",
    hair: "#5a3a2c",
    style: "bun",
    coat: "#a5705a",
    collar: "#f6f1ec",
    earrings: "#d9b17c",
  },
  solveig: {
    ...fair,
    ground: "#e7ddd2",
    halo: "#d8b7a0",
    hair: "#d7a866",
    style: "long",
    coat: "#7c8a6e",
    collar: "#f6f1ec",
  },
} satisfies Record<string, Person>;
