import { Box3, type Mesh, type Object3D, Ray, type Scene, Sphere, Vector3 } from "three";
import { clamp, radians } from "../../../base/maths.ts";
import type { SceneDocument, SceneObject, SceneTransform, Vector } from "../../model/records/index.ts";
import { layers } from "../layers.ts";
import type { GroundHole } from "../scenery/ground.ts";
import { buildThing, keyOf } from "./builder.ts";
import type { Thing, Workshop } from "./thing.ts";

interface Standing {
  object: SceneObject;
  key: string;
  thing: Thing;
  /** What it takes up, for a glance at its size */
  readonly ball: Sphere;
  /** Is on the move: drawn over the kept picture, with a soft shadow alone */
  lifted: boolean;
}

/** More things than these on the move are drawn with all the rest. */
const mostLifted = 12;

/** All objects of the scene as they stand on the stage. A record that is the same as before costs nothing. */
export class Cast {
  private readonly standing = new Map<string, Standing>();
  private readonly lifted = new Set<Standing>();
  private readonly scene: Scene;

  constructor(scene: Scene) {
    this.scene = scene;
  }

  /**
   * Gives the places where the kept picture holds no longer, or null when that is all of it. `anew` builds even what
   * looks the same, in another quality; with `lift` things that only moved are taken out of it until `settle`.
   */
  show(
    next: SceneDocument,
    before: SceneDocument | null,
    workshop: Workshop,
    { anew, lift }: { anew: boolean; lift: boolean },
  ): readonly Box3[] | null {
    const places: Box3[] = [];
    let holds = !anew;
    // Models, materials and pictures are looked up by id: their change may concern any object.
    const others =
      anew ||
      next.models !== before?.models ||
      next.materials !== before.materials ||
      next.importedAssets !== before.importedAssets;
    const gone = new Set(this.standing.keys());
    for (const object of next.objects) {
      gone.delete(object.id);
      const known = this.standing.get(object.id);
      if (known?.object === object && !others) continue;
      const key = keyOf(object, next);
      let standing = known;
      let stirs = false;
      if (!standing || standing.key !== key || anew) {
        // The old one goes last: a material that nobody uses for a moment would have to be compiled anew.
        const old = standing;
        standing = {
          object,
          key,
          thing: buildThing(object, next, workshop),
          ball: new Sphere(),
          lifted: false,
        };
        if (old) this.remove(old);
        this.standing.set(object.id, standing);
        this.scene.add(standing.thing.root);
        holds = false;
      } else if (!standing.lifted && standing.object !== object) {
        const lifts = lift && this.lifted.size < mostLifted;
        // Land leaves a hole in the flat ground.
        if (lifts || object.terrain) holds = false;
        else stirs = true;
        if (lifts) this.lift(standing);
      }
      if (stirs) places.push(boundsOf(standing));
      standing.object = object;
      placeObject(standing.thing.root, object.transform, object.hidden);
      standing.thing.pose?.(object);
      standing.ball.radius = -1;
      if (stirs) places.push(boundsOf(standing));
    }
    for (const id of gone) {
      this.remove(this.standing.get(id)!);
      this.standing.delete(id);
      holds = false;
    }
    return holds ? places : null;
  }

  /**
   * Things that are small in the picture show fewer details while it moves; without a view all show theirs. Gives the
   * places of those that have changed their shape.
   */
  chooseDetail(view: { eye: Vector3; pixelsPerRadian: number } | null): readonly Box3[] {
    const places: Box3[] = [];
    for (const standing of this.standing.values()) {
      const { thing, ball } = standing;
      if (!thing.showFor) continue;
      if (!view) {
        thing.showFor(Infinity);
        continue;
      }
      if (ball.radius < 0) boundsOf(standing).getBoundingSphere(ball);
      const away = Math.max(0.1, ball.center.distanceTo(view.eye) - ball.radius);
      if (!thing.showFor((ball.radius / away) * view.pixelsPerRadian)) continue;
      // Its other meshes may be new, and would stay in the kept picture.
      if (standing.lifted) this.lift(standing);
      else places.push(boundsOf(standing));
    }
    return places;
  }

  get isMoving(): boolean {
    return this.lifted.size > 0;
  }

  /** What those take up that are on the move and throw a shadow */
  movingBounds(): readonly Box3[] {
    return [...this.lifted]
      .filter(({ object, thing }) => thing.root.visible && !object.terrain && !object.water)
      .map(boundsOf);
  }

  /** What was on the move stands still again. */
  settle(): void {
    for (const standing of this.lifted) {
      standing.lifted = false;
      eachMesh(standing.thing.root, ({ layers: shown }, solid) => {
        if (!solid) return;
        shown.set(layers.still);
        if (solid === "casts") shown.enable(layers.casts);
      });
    }
    this.lifted.clear();
  }

  get(id: string): Readonly<Standing> | undefined {
    return this.standing.get(id);
  }

  values(): Iterable<Readonly<Standing>> {
    return this.standing.values();
  }

  /** What these objects take up; without ids, all that shows but landscapes and water */
  boundsOf(ids?: readonly string[]): Box3 {
    const box = new Box3();
    for (const [id, { thing, object }] of this.standing) {
      if (ids ? ids.includes(id) : thing.root.visible && !object.terrain && !object.water)
        box.expandByObject(thing.root);
    }
    return box;
  }

  /** Nothing lies deeper, so no shadow falls further. */
  lowest(): number {
    let lowest = 0;
    for (const standing of this.standing.values()) {
      if (standing.thing.root.visible) lowest = Math.min(lowest, boundsOf(standing).min.y);
    }
    return lowest;
  }

  /** The part of the scene whose shadows are drawn: all that stands there, and the land under it */
  shadowReach(): Sphere {
    const box = this.boundsOf();
    for (const { object, thing } of this.standing.values()) {
      if (!object.terrain || !thing.root.visible) continue;
      const { x, y, z } = object.transform.position;
      const half = Math.min(30, object.terrain.size / 2);
      box.expandByPoint(new Vector3(x - half, y, z - half));
      box.expandByPoint(new Vector3(x + half, y + Math.min(12, object.terrain.height), z + half));
    }
    const reach = box.isEmpty() ? new Sphere(new Vector3(), 8) : box.getBoundingSphere(new Sphere());
    reach.radius = clamp(reach.radius, 4, 70);
    return reach;
  }

  /** Where landscapes take the place of the flat ground */
  landscapes(): GroundHole[] {
    const holes: GroundHole[] = [];
    for (const { object, thing } of this.standing.values()) {
      if (!object.terrain || !thing.root.visible) continue;
      const { position, rotation, scale } = object.transform;
      const half = object.terrain.size / 2;
      holes.push({
        x: position.x,
        z: position.z,
        halfWidth: half * Math.abs(scale.x),
        halfDepth: half * Math.abs(scale.z),
        turn: radians(rotation.y),
      });
    }
    return holes;
  }

  /** The height of the highest landscape at a place, and of the flat ground where there is none */
  landHeight(x: number, z: number): number {
    const down = new Ray(new Vector3(x, 1000, z), new Vector3(0, -1, 0));
    const heights: number[] = [];
    for (const { object, thing } of this.standing.values()) {
      const met = object.terrain && !object.hidden ? thing.meet?.(down) : undefined;
      if (met) heights.push(met.point.y);
    }
    return heights.length ? Math.max(...heights) : 0;
  }

  /** A point in the space of a joint, or of the object itself, where it is in the scene */
  pointOn(id: string, joint: string | null, offset: Vector): Vector3 | null {
    const thing = this.standing.get(id)?.thing;
    const node = joint === null ? thing?.root : thing?.joints?.get(joint);
    return node ? node.localToWorld(new Vector3(offset.x, offset.y, offset.z)) : null;
  }

  dispose(): void {
    for (const standing of this.standing.values()) this.remove(standing);
    this.standing.clear();
  }

  private lift(standing: Standing): void {
    standing.lifted = true;
    this.lifted.add(standing);
    eachMesh(standing.thing.root, ({ layers: shown }, solid) => {
      if (solid) shown.set(layers.moving);
    });
  }

  private remove(standing: Standing): void {
    this.lifted.delete(standing);
    this.scene.remove(standing.thing.root);
    standing.thing.dispose();
  }
}

const boundsOf = ({ thing }: Standing): Box3 => new Box3().setFromObject(thing.root);

/** Tells which meshes belong to the kept picture and cast, whatever layer they are in at the moment. */
function eachMesh(root: Object3D, change: (mesh: Object3D, solid: false | "casts" | "solid") => void): void {
  root.traverse((node) => {
    if (!(node as Partial<Mesh>).isMesh) return;
    const { userData, layers: shown } = node;
    userData["solid"] ??= shown.isEnabled(layers.casts) ? "casts" : shown.isEnabled(layers.still) && "solid";
    change(node, userData["solid"]);
  });
}

export function placeObject(
  root: Object3D,
  { position, rotation, scale }: SceneTransform,
  hidden: boolean,
): void {
  root.position.set(position.x, position.y, position.z);
  root.rotation.set(radians(rotation.x), radians(rotation.y), radians(rotation.z), "YXZ");
  root.scale.set(scale.x, scale.y, scale.z);
  root.visible = !hidden;
}
