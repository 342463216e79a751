import type { ComponentType } from "react";
import { fileExtension } from "../base/file-names.ts";
import { isDesktopHost } from "../bridge/desktop.ts";
import type { FileFilter } from "../bridge/records.ts";
import type { HostedAppProps } from "../commands/hosted-app.ts";
import type { IconName } from "../kit/index.ts";
import { DirectorCrabIcon } from "../kit/mascots/director-crab.tsx";
import { SmallTobbel } from "../kit/mascots/tobbel.tsx";
import { type LaterPart, later } from "./later.tsx";

/** An app beside the designs. Whatever the studio does with apps walks this table. */
export interface StudioApp {
  /** Also the id of its tab, and what the ids of its commands begin with */
  readonly id: string;
  readonly name: string;
  readonly beta?: true;
  /** Small in its tab, larger on its door and while it is fetched */
  readonly picture: ComponentType<{ readonly size?: number }>;
  /** On the home screen: the line below its name, and what shows when the pointer rests on it */
  readonly door: { readonly text: string; readonly hint: string };
  readonly palette: { readonly label: string; readonly icon: IconName; readonly keywords?: string };
  /** What shows while it is fetched */
  readonly waiting: string;
  readonly view: LaterPart<HostedAppProps>;
  /** The files that it opens */
  readonly files?: FileFilter;
  /** The button in the title bar that hands the open design to it */
  readonly takesDesigns?: { readonly label: string; readonly hint: string };
  /** What the question at closing adds. Without it the app saves by itself, and only a failure asks. */
  readonly unsaved?: string;
}

/** In the order of their doors and tabs */
export const studioApps: readonly StudioApp[] = [
  {
    id: "kivo",
    name: "Vemble's Kivo",
    beta: true,
    picture: DirectorCrabIcon,
    door: { text: "Edit video: cut, colour, sound and motion", hint: "Vemble's Kivo — the video editor" },
    palette: { label: "Vemble's Kivo — edit video", icon: "wave", keywords: "film movie trailer cut" },
    waiting: "Setting the stage…",
    view: later(() => import("../kivo/interface/kivo-app.tsx").then((app) => app.KivoApp)),
    files: { name: "Kivo projects", endings: ["vemblekivo"] },
    takesDesigns: {
      label: "Animate in Kivo",
      hint: "Animate this design in Vemble's Kivo — every layer becomes its own clip",
    },
    unsaved: "Your Kivo project has changes that aren't saved.",
  },
  {
    id: "brontivo",
    name: "Brontivo",
    beta: true,
    picture: SmallTobbel,
    door: {
      text: "Build scenes in 3D: pose, light, frame the shot",
      hint: "Brontivo — build your scenes in 3D",
    },
    palette: {
      label: "Brontivo — build scenes in 3D",
      icon: "cube",
      keywords: "3d tobbel scene storyboard characters",
    },
    waiting: "Tobbel is setting up the stage…",
    view: later(() => import("../brontivo/interface/brontivo-app.tsx").then((app) => app.BrontivoApp)),
    files: { name: "Brontivo scenes", endings: ["bvscene"] },
  },
];

/** They need the host's files: a plain browser has them only when its address names them. */
export const offeredApps = (): readonly StudioApp[] =>
  studioApps.filter(({ id }) => isDesktopHost() || new URLSearchParams(location.search).has(id));

export const appByID = (id: string): StudioApp | undefined => studioApps.find((app) => app.id === id);

export function appOfFile(name: string): StudioApp | undefined {
  const ending = fileExtension(name);
  return studioApps.find(({ files }) => files?.endings.includes(ending));
}
