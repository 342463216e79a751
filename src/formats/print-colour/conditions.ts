type Bytes = readonly [r: number, g: number, b: number];

/** A paper with its inks, as a press standard describes them. */
export interface PrintCondition {
  readonly id: "coated" | "uncoated" | "swop" | "newsprint";
  readonly name: string;
  readonly note: string;
  /** What print files name it */
  readonly outputCondition: string;
  readonly info: string;
  /** Where the standard is registered */
  readonly registry: string;
  /** How the bare paper and solid inks look, alone and over each other, as sRGB bytes */
  readonly paper: Bytes;
  readonly solids: Readonly<Record<"c" | "m" | "y" | "mc" | "cy" | "my" | "cmy" | "k", Bytes>>;
  /** Most ink at one spot, all four together: 3.3 is 330 % */
  readonly tac: number;
  /** How much dots grow on the paper */
  readonly gain: number;
  /** The share of grey that black replaces */
  readonly gcr: number;
}

const registry = "http://www.color.org";

export const printConditions: readonly PrintCondition[] = [
  {
    id: "coated",
    name: "Coated paper",
    note: "Glossy and silk stock — close to FOGRA39 / GRACoL",
    outputCondition: "FOGRA39",
    info: "Coated FOGRA39 (ISO 12647-2:2004)",
    registry,
    paper: [243, 244, 246],
    solids: {
      c: [0, 158, 224],
      m: [228, 0, 124],
      y: [255, 237, 0],
      mc: [46, 48, 146],
      cy: [0, 150, 68],
      my: [226, 36, 33],
      cmy: [58, 54, 56],
      k: [36, 33, 34],
    },
    tac: 3.3,
    gain: 0.18,
    gcr: 0.55,
  },
  {
    id: "uncoated",
    name: "Uncoated paper",
    note: "Book and offset paper — close to FOGRA29",
    outputCondition: "FOGRA29",
    info: "Uncoated FOGRA29 (ISO 12647-2:2004)",
    registry,
    paper: [246, 246, 243],
    solids: {
      c: [32, 160, 212],
      m: [222, 76, 138],
      y: [250, 228, 40],
      mc: [84, 80, 150],
      cy: [50, 150, 90],
      my: [218, 82, 66],
      cmy: [88, 82, 82],
      k: [62, 60, 60],
    },
    tac: 3,
    gain: 0.26,
    gcr: 0.6,
  },
  {
    id: "swop",
    name: "US web coated",
    note: "Magazines and catalogues — close to SWOP",
    outputCondition: "CGATS TR 001",
    info: "U.S. Web Coated (SWOP) v2",
    registry,
    paper: [238, 239, 236],
    solids: {
      c: [0, 154, 216],
      m: [222, 18, 126],
      y: [253, 232, 22],
      mc: [52, 48, 138],
      cy: [0, 144, 74],
      my: [220, 44, 42],
      cmy: [64, 58, 58],
      k: [40, 37, 38],
    },
    tac: 3,
    gain: 0.2,
    gcr: 0.55,
  },
  {
    id: "newsprint",
    name: "Newsprint",
    note: "Newspapers and zines — close to IFRA26",
    outputCondition: "IFRA26",
    info: "ISOnewspaper26v4",
    registry,
    paper: [226, 222, 212],
    solids: {
      c: [70, 140, 182],
      m: [196, 92, 132],
      y: [222, 206, 70],
      mc: [96, 86, 132],
      cy: [80, 138, 100],
      my: [192, 92, 76],
      cmy: [98, 90, 88],
      k: [74, 70, 68],
    },
    tac: 2.4,
    gain: 0.32,
    gcr: 0.7,
  },
];

export const printConditionById = (id?: string): PrintCondition =>
  printConditions.find((condition) => condition.id === id) ?? printConditions[0];
