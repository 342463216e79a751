import type { NumberRow, Row } from "../../../../../pickers/rows/row.ts";
import {
  archShapeOptions,
  columnStyleOptions,
  isRoughStone,
  structureOptions,
  surfaceOptions,
  walkwayOptions,
  wallStyleOptions,
} from "../../../../model/records/index.ts";
import { choice, colour, flag, metres, only, share } from "./table.ts";

const count = (label: string, ...kinds: readonly string[]): NumberRow => ({
  label,
  field: "count",
  min: 1,
  max: 40,
  step: 1,
  ...only("kind", ...kinds),
});

const rough: Pick<Row, "when"> = { when: (read) => isRoughStone(String(read("kind"))) };
const hewn: Pick<Row, "when"> = { when: (read) => !isRoughStone(String(read("kind"))) };

const round: readonly unknown[] = ["column", "tower", "spiralStairs"];
/** What is round has a radius in place of these. */
const angular: Pick<Row, "when"> = { when: (read) => !round.includes(read("kind")) };

export const structureRows: readonly Row[] = [
  choice("Piece", "kind", structureOptions),
  metres("Width", "width", 0.1, 60, 0.05, angular),
  metres("Height", "height", 0.1, 60),
  metres("Depth", "depth", 0.05, 30, 0.05, angular),
  count("Columns", "colonnade"),
  count("Floors", "tower"),
  count("Count", "boulder", "pebbles", "cliff"),
  metres("Radius", "radius", 0.05, 10, 0.01, only("kind", "column", "colonnade", "tower", "spiralStairs")),
  {
    label: "Turns",
    field: "turns",
    min: 0.25,
    max: 6,
    step: 0.05,
    ...only("kind", "spiralStairs"),
  },
  share("Roughness", "roughness", undefined, rough),
  share("Ruin", "ruin", 0, hewn),
  choice("Column", "columnStyle", columnStyleOptions, {
    inSight: true,
    ...only("kind", "column", "colonnade"),
  }),
  choice("Arch", "archShape", archShapeOptions, {
    inSight: true,
    ...only("kind", "arch", "colonnade", "bridge"),
  }),
  choice("Wall", "wallStyle", wallStyleOptions, { inSight: true, ...only("kind", "wall") }),
  flag("Railings", "railings", only("kind", "stairs", "spiralStairs", "bridge")),
  flag("Roof", "roof", only("kind", "tower")),
  choice("Surface", "surface", surfaceOptions),
  colour("Colour", "mainHex"),
  choice("Trim", "trimSurface", surfaceOptions, hewn),
  { ...colour("Trim colour", "trimHex"), ...hewn },
];

export const walkwayRows: readonly Row[] = [
  choice("Kind", "style", walkwayOptions),
  metres("Width", "width", 0.3, 12),
  metres("Raised", "raise", 0, 4, 0.01, only("style", "planks")),
  colour("Colour", "mainHex"),
  flag("Kerbs", "edging"),
  { ...colour("Kerb colour", "edgeHex"), ...only("edging", true) },
  flag("Railings", "railings", only("style", "planks")),
];

export const cardRows: readonly Row[] = [
  metres("Width", "width", 0.05, 30),
  share("Glow", "glow", 0),
  flag("Always face the camera", "facesCamera"),
];
