import type { Contour } from "../../records/index.ts";
import type { BrandPage } from "./brand-page.ts";
import type { Ornament } from "./brand-styles.ts";

/** The style's decoration; covers get a richer one. */
type Draw = (page: BrandPage, colour: string, rich: boolean) => void;

const ornaments: Readonly<Record<Ornament, Draw>> = {
  none: () => undefined,
  rule(page, colour) {
    page.line(120, 120, 1680, colour);
    page.line(120, 960, 1680, colour);
  },
  frame(page, colour) {
    const border = (width: number, name: string) => ({ borderColor: colour, borderWidth: width, name });
    page.rect(60, 60, 1800, 960, "transparent", border(3, "Frame"));
    page.rect(78, 78, 1764, 924, "transparent", border(1, "Inner frame"));
  },
  dots(page, colour, rich) {
    for (let dot = 0; dot < (rich ? 36 : 18); dot++) {
      const [x, y] = [1500 + (dot % 6) * 60, 120 + Math.floor(dot / 6) * 60];
      page.ellipse(x, y, 18, 18, colour, { opacity: 0.8, name: "Dot" });
    }
  },
  stars(page, colour, rich) {
    const stars = [
      [1580, 140, 70],
      [1720, 300, 36],
      [1460, 380, 28],
      [240, 860, 44],
      ...(rich
        ? [
            [1650, 820, 54],
            [380, 180, 26],
          ]
        : []),
    ];
    for (const [x, y, size] of stars)
      page.shape("sparkle", [x, y, size, size], colour, { pinch: 22 }, { opacity: 0.9 });
  },
  waves(page, colour) {
    for (const [place, opacity] of [0.25, 0.45, 0.65].entries()) {
      const box = [1340 + 60 * place, 760 + 70 * place, 520, 260] as const;
      page.shape("arch", box, colour, { thick: 16 }, { opacity, name: "Wave" });
    }
  },
  leaves(page, colour, rich) {
    const leaves = [
      [1560, 120, 220, 30],
      [1700, 300, 160, -25],
      ...(rich
        ? [
            [120, 760, 200, 160],
            [300, 880, 130, 200],
          ]
        : []),
    ];
    for (const [x, y, size, rotation] of leaves)
      page.shape("leaf", [x, y, size * 0.55, size], colour, { width: 70 }, { opacity: 0.85, rotation });
  },
  circles(page, colour, rich) {
    page.ellipse(1440, -160, 640, 640, colour, { opacity: 0.18 });
    page.ellipse(1640, 640, 360, 360, colour, { opacity: 0.3 });
    if (rich) page.ellipse(-120, 760, 420, 420, colour, { opacity: 0.14 });
  },
  grid(page, colour) {
    const line = (x1: number, y1: number, x2: number, y2: number): Contour => ({
      nodes: [
        { x: x1, y: y1 },
        { x: x2, y: y2 },
      ],
      closed: false,
    });
    const across = Array.from({ length: 11 }, (_, place) => ((place + 1) * 100) / 12);
    const down = Array.from({ length: 5 }, (_, place) => ((place + 1) * 100) / 6);
    const contours = [...across.map((x) => line(x, 0, x, 100)), ...down.map((y) => line(0, y, 100, y))];
    page.add("vector", [0, 0, page.width, page.height], {
      name: "Grid",
      path: { contours },
      fill: "none",
      stroke: colour,
      strokeWidth: 1,
      opacity: 0.22,
    });
  },
  arches(page) {
    for (const place of [0, 1, 2]) {
      const box = [1300 + 70 * place, 560 + 70 * place, 560 - 140 * place, 520 - 140 * place] as const;
      page.shape("arch", box, page.colour(place), { thick: 22 }, { name: "Arch" });
    }
  },
};

export const drawOrnament = (page: BrandPage, colour: string, rich = false): void =>
  ornaments[page.style.ornament](page, colour, rich);
