/*
 * Makes the wide disc of level ground and leaves openings in it where landscapes lie. The geometry
 * is built once; apply swaps the material when kind or colour changes, and leaveOut writes the
 * openings into uniforms that every such material shares. The two can therefore be called in
 * either order.
 */
import { BufferAttribute, CircleGeometry, Mesh, type ShaderMaterial, Vector4 } from "three";
import { type Ground, groundColours, type SceneEnvironment } from "../../model/records/index.ts";
import { shadeHex } from "../surface/colours.ts";
import type { Materials } from "../surface/materials.ts";
import { type RichSurface, unworn } from "../surface/surface.ts";
import { mostHoles } from "../surface/surface-shader.ts";

const patterns: Readonly<Record<Ground, RichSurface["pattern"]>> = {
  plain: "plain",
  grass: "grain",
  meadow: "grain",
  dirt: "grain",
  sand: "grain",
  snow: "plain",
  stone: "stone",
  cobbles: "cobbles",
  wood: "wood",
  water: "plain",
  marble: "marble",
};

/**
 * Kinds not named here get 0.95 in apply.
 */
const roughness: Partial<Record<Ground, number>> = { water: 0.1, marble: 0.25, snow: 0.7 };

/** Where a landscape lies: its middle, half its sides, and how it is turned */
export interface GroundHole {
  readonly x: number;
  readonly z: number;
  readonly halfWidth: number;
  readonly halfDepth: number;
  /** Radians about the vertical */
  readonly turn: number;
}

/** The level ground that reaches to the horizon */
export class FlatGround {
  readonly mesh: Mesh;
  private readonly materials: Materials;
  /**
   * Made once at full length and changed in place, so openings survive a change of material and
   * need no new shader.
   */
  private readonly holes = {
    holes: { value: Array.from({ length: mostHoles }, () => new Vector4()) },
    holeSides: { value: Array.from({ length: mostHoles }, () => new Vector4()) },
    holeCount: { value: 0 },
  };
  private shown = "";

  constructor(materials: Materials) {
    this.materials = materials;
    const shape = new CircleGeometry(400, 48).rotateX(-Math.PI / 2);
    const points = shape.getAttribute("position");
    const metres = new Float32Array(points.count * 2);
    // The uv of each point is its x and z in metres, so patterns keep their size however large the
    // disc is.
    for (let i = 0; i < points.count; i++) metres.set([points.getX(i), points.getZ(i)], i * 2);
    shape.setAttribute("uv", new BufferAttribute(metres, 2));
    // Normalised bytes: 255 reads as 1 and the zeros of finish as 0, the same at every point.
    shape.setAttribute("tint", new BufferAttribute(new Uint8Array(points.count * 4).fill(255), 4, true));
    shape.setAttribute("finish", new BufferAttribute(new Uint8Array(points.count * 4), 4, true));
    this.mesh = new Mesh(shape);
    // Drawn after things of lower order.
    this.mesh.renderOrder = 5;
    // Until a scene says what it is like
    this.mesh.visible = false;
  }

  apply({ showGround, ground, groundHex }: SceneEnvironment): void {
    // Set before the early return, since the ground can be shown or hidden while its look stays
    // the same.
    this.mesh.visible = showGround;
    // Without a colour of its own, the scene gets the usual one for its kind of ground.
    const hex = groundHex || groundColours[ground];
    const key = `${ground} ${hex}`;
    if (key === this.shown) return;
    this.shown = key;
    const surface: RichSurface = {
      colour: hex,
      roughness: roughness[ground] ?? 0.95,
      metal: 0,
      glow: 0,
      velvet: 0,
      opacity: 1,
      pattern: patterns[ground],
      secondColour: shadeHex(hex, 0.78),
      patternScale: 2.5,
      glowColour: "000000",
      coat: 0,
      ...unworn,
      veinColour: "000000",
    };
    // On the first call this is the default material that three.js gave the mesh. It is freed only
    // after its successor is in place.
    const before = this.mesh.material as ShaderMaterial;
    this.mesh.material = this.materials.makeGround(surface, this.holes);
    before.dispose();
  }

  leaveOut(landscapes: readonly GroundHole[]): void {
    const { holes, holeSides, holeCount } = this.holes;
    // Landscapes beyond mostHoles get no opening. Entries past the count keep old values, so the
    // count has to be right.
    holeCount.value = Math.min(landscapes.length, mostHoles);
    landscapes.slice(0, mostHoles).forEach(({ x, z, halfWidth, halfDepth, turn }, index) => {
      holes.value[index]!.set(x, z, halfWidth, halfDepth);
      // The directions of the two sides in x and z after the turn: (1, 0) and (0, 1) without one,
      // (0, -1) and (1, 0) after a quarter turn.
      holeSides.value[index]!.set(Math.cos(turn), -Math.sin(turn), Math.sin(turn), Math.cos(turn));
    });
  }

  dispose(): void {
    this.mesh.geometry.dispose();
    (this.mesh.material as ShaderMaterial).dispose();
  }
}
