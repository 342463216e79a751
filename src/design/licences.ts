import type { LicenceCode } from "./records/index.ts";

export interface Licence {
  readonly code: LicenceCode;
  readonly name: string;
  readonly short: string;
  readonly summary: string;
  /** A credit line is required */
  readonly credit: boolean;
  readonly commercial: boolean;
  readonly modify: boolean;
  /** May be placed in designs */
  readonly insert: boolean;
  readonly redistribute: boolean;
}

export const licences: readonly Licence[] = [
  {
    code: "free",
    name: "Free to use",
    short: "Free",
    summary: "Anyone can use and change it, for anything. No credit needed.",
    credit: false,
    commercial: true,
    modify: true,
    insert: true,
    redistribute: true,
  },
  {
    code: "credit",
    name: "Free with credit",
    short: "Credit",
    summary: "Use and change it for anything, as long as you credit the artist.",
    credit: true,
    commercial: true,
    modify: true,
    insert: true,
    redistribute: true,
  },
  {
    code: "noncommercial",
    name: "Personal & non-commercial",
    short: "Non-commercial",
    summary: "Use and change it with credit, but not to sell anything or in paid ads.",
    credit: true,
    commercial: false,
    modify: true,
    insert: true,
    redistribute: false,
  },
  {
    code: "plimsa",
    name: "Plimsa only",
    short: "Plimsa only",
    summary: "Use it with credit in designs you share on Plimsa. Don't re-share the art on its own.",
    credit: true,
    commercial: false,
    modify: true,
    insert: true,
    redistribute: false,
  },
  {
    code: "noderivs",
    name: "Use as-is",
    short: "As-is",
    summary: "Place it with credit, but don't recolour, edit or cut it up.",
    credit: true,
    commercial: true,
    modify: false,
    insert: true,
    redistribute: false,
  },
  {
    code: "showcase",
    name: "Look, don't use",
    short: "Showcase",
    summary: "Shared to admire. It can't be added to designs.",
    credit: true,
    commercial: false,
    modify: false,
    insert: false,
    redistribute: false,
  },
];

/** An unknown code counts as "credit", the careful guess. */
export function licenceFor(code?: string): Licence {
  return licences.find((licence) => licence.code === code) ?? licences[1];
}
