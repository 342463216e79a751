/*
 * Lists the mascots as samples, each drawn in a row of five sizes. The sizes lie on both sides of
 * the crab's limit of 32 pixels, so both of its drawings appear.
 */
import type { ReactNode } from "react";
import type { Sample } from "../../../tests/sheet/sample.ts";
import { CrabIcon } from "./crab.tsx";
import { DirectorCrabIcon } from "./director-crab.tsx";
import { TobbelMascot } from "./tobbel.tsx";

const sizes = (draw: (size: number) => ReactNode) => () => (
  <div style={{ display: "flex", alignItems: "center", gap: "var(--space-6)" }}>
    {[18, 24, 46, 112, 200].map((size) => (
      <div key={size}>{draw(size)}</div>
    ))}
  </div>
);

/**
 * Clapperboard and glasses are left out at 18 and 24, and come in from 46.
 */
const samples: Sample[] = [
  { name: "crab", render: sizes((size) => <CrabIcon size={size} wave />) },
  { name: "director", render: sizes((size) => <DirectorCrabIcon size={size} clap={size > 24} />) },
  { name: "owl", render: sizes((size) => <TobbelMascot size={size} glasses={size > 24} />) },
];

export default samples;
