/*
 * Keeps the ground's colours in one texture, painted on the processor. `paint` makes the whole
 * picture anew at a given size, while `touch` only notes which pixels went stale and asks for a
 * repaint. Stale areas gather in one rectangle until a repaint takes them, so quick edits can
 * share one pass. Both ways end by setting needsUpdate, without which the new pixels wouldn't
 * reach the graphics card.
 */
import { DataTexture, LinearFilter, LinearMipmapLinearFilter, SRGBColorSpace } from "three";
import { clamp } from "../../../../base/maths.ts";
import { createNewestOnly } from "../../../../base/queue.ts";
import type { HeightField } from "../../../model/land/height-field.ts";
import type { Patch } from "../../../model/land/paint.ts";
import type { Terrain } from "../../../model/records/index.ts";
import { paintLand } from "./make-land.ts";

interface Repaint {
  readonly field: HeightField;
  readonly terrain: Terrain;
  readonly shown: () => void;
}

/** Pixels around a change that show it too: slopes and hollows */
const margin = 6;

/** The painted picture of the ground */
export class LandColours {
  /**
   * A single green pixel stands in until the first `paint` is done.
   */
  readonly texture = new DataTexture(new Uint8Array([90, 110, 70, 255]), 1, 1);
  private side = 1;
  /** Pixels whose ground has changed */
  private stale: Patch | null = null;

  constructor() {
    const { texture } = this;
    texture.colorSpace = SRGBColorSpace;
    texture.magFilter = LinearFilter;
    texture.minFilter = LinearMipmapLinearFilter;
    texture.generateMipmaps = true;
    texture.anisotropy = 8;
    texture.needsUpdate = true;
  }

  async paint(field: HeightField, terrain: Terrain, side: number): Promise<void> {
    // Painting goes into a new array, so the old picture stays whole while paintLand is awaited.
    const bytes = new Uint8Array(side * side * 4);
    await paintLand(field, terrain, bytes, side, { left: 0, right: side, top: 0, bottom: side });
    const { texture } = this;
    // The graphics card keeps one size for each picture.
    if (side !== this.side) texture.dispose();
    this.side = side;
    texture.image = { data: bytes, width: side, height: side };
    texture.needsUpdate = true;
  }

  /** The ground has changed in some columns and rows of the field; `shown` hears when they are painted. */
  touch(field: HeightField, terrain: Terrain, touched: Patch, shown: () => void): void {
    // With 256 cells and 1024 pixels, cell 10 falls on pixel 40, and the margin widens that to 34
    // on the near side. The clamp keeps the margin inside the picture.
    const pixel = (cell: number, more: number) =>
      clamp(Math.round((cell / field.n) * this.side) + more, 0, this.side);
    // With nothing stale yet, the rectangle starts inside out, so the first min and max simply
    // take over the touched area.
    const { left, right, top, bottom } = this.stale ?? {
      left: this.side,
      right: 0,
      top: this.side,
      bottom: 0,
    };
    this.stale = {
      left: Math.min(left, pixel(touched.left, -margin)),
      right: Math.max(right, pixel(touched.right, margin)),
      top: Math.min(top, pixel(touched.top, -margin)),
      bottom: Math.max(bottom, pixel(touched.bottom, margin)),
    };
    void this.repaint({ field, terrain, shown });
  }

  /**
   * The area comes from `stale` and not from the call, so a call that is passed over loses
   * nothing: the next run paints its pixels too.
   */
  private readonly repaint = createNewestOnly(async ({ field, terrain, shown }: Repaint) => {
    const { stale, side, texture } = this;
    // This has to be cleared before the await. Changes that come in during the painting then start
    // a new rectangle, which a later clearing would wipe out.
    this.stale = null;
    if (!stale) return;
    await paintLand(field, terrain, texture.image.data as Uint8Array, side, stale);
    texture.needsUpdate = true;
    shown();
  });
}
