import { type Scene, Vector3 } from "three";
import type { PlacedEffect, SceneDocument } from "../../model/records/index.ts";
import type { LampLight } from "../light/lamps.ts";
import type { Materials } from "../surface/materials.ts";
import { type Cast, placeObject } from "../things/cast.ts";
import { attachmentPlace } from "./attach.ts";
import { buildEffect, type ShownEffect } from "./effect.ts";

interface Placed {
  record: PlacedEffect;
  readonly shown: ShownEffect;
}

/** No flame burns in the hand of somebody who isn't there. */
const isBearerHidden = ({ attachment: { objectID } }: PlacedEffect, cast: Cast): boolean =>
  objectID !== undefined && cast.get(objectID)?.object.hidden === true;

/** The magic of a scene. Whatever hangs on somebody is placed after his pose, in each frame. */
export class Effects {
  private readonly placed = new Map<string, Placed>();
  private readonly scene: Scene;
  private readonly materials: Materials;

  constructor(scene: Scene, materials: Materials) {
    this.scene = scene;
    this.materials = materials;
  }

  get any(): boolean {
    return this.placed.size > 0;
  }

  show(next: SceneDocument, before: SceneDocument | null, budget: number, anew: boolean): void {
    const gone = new Set(this.placed.keys());
    for (const record of next.effects) {
      gone.delete(record.id);
      const known = this.placed.get(record.id);
      const same = !anew && known?.record.effect === record.effect && next.sigils === before?.sigils;
      if (same && known) {
        known.record = record;
        continue;
      }
      const shown = buildEffect(record, next, this.materials, budget);
      if (known) this.remove(known);
      this.placed.set(record.id, { record, shown });
      this.scene.add(shown.root);
    }
    for (const id of gone) {
      this.remove(this.placed.get(id)!);
      this.placed.delete(id);
    }
  }

  /** Puts each where it belongs; an attached one keeps its place as a distance, in the axes of the scene. */
  place(cast: Cast): void {
    for (const { record, shown } of this.placed.values()) {
      placeObject(shown.root, record.transform, record.hidden || isBearerHidden(record, cast));
      shown.root.position.add(this.anchorOf(record.id, cast));
      shown.root.updateMatrixWorld(true);
    }
  }

  /** From where the place of an effect is measured: somebody's hand, or the middle of the stage */
  anchorOf(id: string, cast: Cast): Vector3 {
    const { attachment } = this.placed.get(id)?.record ?? {};
    const bearer = attachment?.objectID === undefined ? undefined : cast.get(attachment.objectID);
    return bearer && attachment && attachment.point !== "world"
      ? attachmentPlace(bearer.thing, bearer.object, attachment.point)
      : new Vector3();
  }

  lights(): LampLight[] {
    return [...this.placed.values()].flatMap(({ shown }) => shown.light() ?? []);
  }

  flash(time: number): number {
    let most = 0;
    for (const { shown } of this.placed.values())
      if (shown.root.visible) most = Math.max(most, shown.flash(time));
    return most;
  }

  tick(time: number): void {
    for (const { shown } of this.placed.values()) if (shown.root.visible) shown.tick(time);
  }

  dispose(): void {
    for (const each of this.placed.values()) this.remove(each);
    this.placed.clear();
  }

  private remove({ shown }: Placed): void {
    this.scene.remove(shown.root);
    shown.dispose();
  }
}
