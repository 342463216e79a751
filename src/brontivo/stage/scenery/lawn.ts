/*
 * Keeps at most one growth of grass under a lasting root and replaces it when the settings change.
 */
import { Group } from "three";
import type { GrassSettings } from "../../model/records/index.ts";
import { buildGrass } from "../things/kinds/grass.ts";
import type { Thing, Workshop } from "../things/thing.ts";

/** Grass all around, on the flat ground */
export class Lawn {
  readonly root = new Group();
  private shown: GrassSettings | null = null;
  private grown: Thing | null = null;

  show(grass: GrassSettings, workshop: Workshop, anew: boolean): void {
    // Settings are compared by identity, so a changed copy is noticed but an edit in place is not;
    // anew forces a rebuild.
    if (grass === this.shown && !anew) return;
    this.shown = grass;
    const before = this.grown;
    this.grown = grass.enabled ? buildGrass(grass, workshop) : null;
    if (before) this.root.remove(before.root);
    before?.dispose();
    if (this.grown) this.root.add(this.grown.root);
  }

  dispose(): void {
    this.grown?.dispose();
  }
}
