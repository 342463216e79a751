/*
 * Turns a picture's name into a page of layers 400 wide. The last part of the name gives the shape
 * and the first the drawing, looked up among covers, people, charts and then scenes, so a key
 * found earlier wins. A scene also takes its palette from the second part, and a name that finds
 * no scene or no palette throws.
 */
import { penFor } from "../../design/templates/pen.ts";
import type { LayerSpec } from "../../design/templates/template-layouts.ts";
import { charts } from "./charts.ts";
import { type CoverID, coverPage, covers } from "./covers.ts";
import { drawPerson, type Person, people } from "./people.ts";
import { places } from "./places.ts";
import { rooms } from "./rooms.ts";
import { tones } from "./tones.ts";

export interface ArtPage {
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly background: string;
  readonly layers: readonly LayerSpec[];
}

const width = 400;

export const scenes = { ...rooms, ...places };

/**
 * The drawing that a template names: what it shows, for scenes in whose colours, and its width in percent of its
 * height ("fox-70", "tea-dusk-99").
 */
export function artPage(name: string): ArtPage {
  const parts = name.split("-");
  // “fox-70” gives 0.7, hence a height of 400 / 0.7, rounded to 571.
  const ratio = Number(parts.at(-1)) / 100;
  const page = { name, width, height: Math.round(width / ratio), background: "#ffffff" };
  const pen = penFor(page);
  const id = parts[0];
  if (id in covers) return { ...coverPage(id as CoverID, ratio), name };
  if (id in people) {
    const person: Person = people[id as keyof typeof people];
    return { ...page, layers: drawPerson(pen, page.height, person) };
  }
  if (id in charts) return { ...page, layers: charts[id]!(pen, page.height) };
  const [scene, palette] = [scenes[id], tones[parts[1]]];
  if (!scene || !palette) throw new Error(`Nothing draws the picture “${name}”.`);
  return { ...page, layers: scene(pen, page.height, palette) };
}
