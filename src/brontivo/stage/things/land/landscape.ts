import { Box3, BufferGeometry, Group, Mesh, type Ray, Sphere, Vector3 } from "three";
import { createNewestOnly } from "../../../../base/queue.ts";
import { withSculpting } from "../../../model/land/generate.ts";
import type { HeightField } from "../../../model/land/height-field.ts";
import { groundNormal, meetGround } from "../../../model/land/meeting.ts";
import type { Patch } from "../../../model/land/paint.ts";
import type { SceneObject, Terrain } from "../../../model/records/index.ts";
import { layers } from "../../layers.ts";
import type { Meeting, Thing, Workshop } from "../thing.ts";
import { LandColours } from "./land-colours.ts";
import { landEdge } from "./land-edge.ts";
import { growLandGrass } from "./land-grass.ts";
import { LandShape } from "./land-shape.ts";
import { makeLand } from "./make-land.ts";

/** Pixels of the first picture of new land; the fine one follows. */
const quickSide = 256;

/**
 * Land stays as it was until workers have made the next, so no hand waits that moves a slider. Its heights are the
 * same on every tier, which only draws fewer points of them.
 */
export class Landscape implements Thing {
  readonly root = new Group();
  /** Brushes write into its heights and tell `reshape`; `restore` takes back what became part of no record. */
  field: HeightField | null = null;
  private readonly workshop: Workshop;
  private readonly colours = new LandColours();
  private readonly mesh: Mesh;
  private readonly edge: Mesh;
  /** Height of the flat ground around it, in its own metres */
  private ground = 0;
  private shape: LandShape | null = null;
  private terrain: Terrain | null = null;
  private grass: Thing | null = null;
  private gone = false;
  /** A brush is at work; settled when it is lifted. */
  private held: Promise<void> | null = null;
  private letGo = (): void => undefined;

  constructor({ size, height }: Terrain, workshop: Workshop) {
    this.workshop = workshop;
    const shape = new BufferGeometry();
    // What it will take up, roughly, so that it can be brought into the frame at once.
    const half = size / 2;
    shape.boundingBox = new Box3(new Vector3(-half, 0, -half), new Vector3(half, height, half));
    shape.boundingSphere = shape.boundingBox.getBoundingSphere(new Sphere());
    this.mesh = new Mesh(shape, workshop.materials.makeLand(this.colours.texture));
    this.mesh.layers.enable(layers.casts);
    this.edge = new Mesh(new BufferGeometry(), this.mesh.material);
    this.root.add(this.mesh, this.edge);
  }

  pose({ terrain, transform: { position, scale } }: SceneObject): void {
    const ground = -position.y / (scale.y || 1);
    if (ground !== this.ground) {
      this.ground = ground;
      this.drawEdge();
    }
    if (!terrain || terrain === this.terrain) return;
    this.terrain = terrain;
    this.workshop.late(this.follow(terrain));
  }

  /** A brush goes on writing into the heights that it began with, until `release`. */
  hold(): void {
    this.held = new Promise((resolve) => {
      this.letGo = resolve;
    });
  }

  release(): void {
    this.held = null;
    this.letGo();
  }

  reshape(touched: Patch): void {
    const { field, terrain, shape, workshop } = this;
    if (!field || !terrain || !shape) return;
    // It grows anew when the hand rests.
    if (this.grass) this.grass.root.visible = false;
    shape.reshape(touched.top, touched.bottom);
    this.colours.touch(field, terrain, touched, workshop.changed);
    workshop.changed();
  }

  restore(): void {
    if (this.terrain) this.workshop.late(this.follow(this.terrain));
  }

  meet(ray: Ray): Meeting | undefined {
    const { field, root } = this;
    if (!field) return undefined;
    const own = ray.clone().applyMatrix4(root.matrixWorld.clone().invert());
    const times = meetGround(field, own.origin, own.direction);
    if (times === undefined) return undefined;
    const point = own.at(times, new Vector3());
    const { x, y, z } = groundNormal(field, point.x, point.z);
    return {
      point: point.applyMatrix4(root.matrixWorld),
      normal: new Vector3(x, y, z).transformDirection(root.matrixWorld),
    };
  }

  dispose(): void {
    this.gone = true;
    this.release();
    this.grass?.dispose();
    this.shape?.geometry.dispose();
    this.edge.geometry.dispose();
    this.colours.texture.dispose();
    (this.mesh.material as { dispose(): void }).dispose();
  }

  private growGrass(field: HeightField, terrain: Terrain): void {
    const before = this.grass;
    this.grass = growLandGrass(field, terrain, this.workshop);
    if (before) this.root.remove(before.root);
    before?.dispose();
    if (this.grass) this.root.add(this.grass.root);
  }

  private drawEdge(): void {
    if (!this.shape) return;
    this.edge.geometry.dispose();
    this.edge.geometry = landEdge(this.shape.drawn, this.ground);
  }

  private readonly follow = createNewestOnly(async (terrain: Terrain) => {
    const field = withSculpting(await makeLand(terrain), terrain);
    const waits = this.held !== null;
    await this.held;
    if (this.gone || (waits && this.terrain !== terrain)) return;
    const { quality, changed } = this.workshop;
    if (this.shape && this.field?.size === field.size) this.shape.take(field);
    else {
      this.shape?.geometry.dispose();
      this.shape = new LandShape(field, quality.terrainResolution);
      this.mesh.geometry = this.shape.geometry;
    }
    this.field = field;
    if (this.grass) this.grass.root.visible = false;
    this.drawEdge();
    const side = quality.terrainTexture;
    await this.colours.paint(field, terrain, Math.min(quickSide, side));
    changed();
    if (this.gone || this.terrain !== terrain) return;
    if (side > quickSide) await this.colours.paint(field, terrain, side);
    if (this.gone || this.terrain !== terrain) return;
    this.growGrass(field, terrain);
    changed();
  });
}
