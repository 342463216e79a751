import type { LayoutGrid } from "../../design/records/index.ts";

type Measures = Omit<LayoutGrid, "show">;

interface LayoutGridPreset {
  readonly name: string;
  readonly grid: Measures;
  readonly note: string;
}

const preset = (
  name: string,
  [columns, rows, gutter, margin]: readonly [number, number, number, number],
  note: string,
): LayoutGridPreset => ({ name, grid: { columns, rows, gutter, margin }, note });

export const layoutGridPresets: readonly LayoutGridPreset[] = [
  preset("12-column", [12, 0, 24, 64], "Websites and wide layouts"),
  preset("6-column", [6, 0, 24, 56], "Social posts and posters"),
  preset("Rule of thirds", [3, 3, 0, 0], "Photos and covers"),
  preset("Book page", [1, 0, 0, 150], "A safe text block"),
  preset("Two-column page", [2, 0, 60, 150], "Magazines and guides"),
  preset("Logo 8 × 8", [8, 8, 0, 0], "Construction grid for marks"),
];

/** What an artboard without one starts from */
export const firstLayoutGrid: LayoutGrid = { columns: 12, rows: 0, gutter: 24, margin: 64, show: false };
