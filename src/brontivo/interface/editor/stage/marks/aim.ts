import { degrees, roundTo } from "../../../../../base/maths.ts";
import { AffineFrame } from "../../../../model/mesh/frame.ts";
import { add, lengthOf, mul, normalized, sub, type Vector, vec3 } from "../../../../model/mesh/vectors.ts";
import type { SceneDocument, SceneLight, SceneTransform } from "../../../../model/records/index.ts";
import { lightTarget } from "../../../../stage/light/light-target.ts";
import type { SceneViewport } from "../../../../stage/viewport.ts";
import { pointedAt } from "../landing.ts";
import { between, type Mark, pathThrough, within } from "./mark.ts";

/** Metres in front of a light or camera in which its own lantern or stand doesn't count */
const start = 0.4;
/** Where nothing is met, not even the ground */
const farthest = 6;

/** Degrees by which lights and cameras at one place look at another */
export function rotationTowards(from: Vector, to: Vector): Vector {
  const way = normalized(sub(to, from));
  const yaw = degrees(Math.atan2(-way.x, -way.z));
  return vec3(roundTo(degrees(Math.asin(way.y)), 1), roundTo(yaw, 1), 0);
}

/** The light as it shines: one that follows somebody is turned to him, whatever its own angles say. */
export function turnedLight(scene: SceneDocument, light: SceneLight): SceneLight {
  const target = lightTarget(scene, light);
  if (!target) return light;
  const { transform } = light;
  return { ...light, transform: { ...transform, rotation: rotationTowards(transform.position, target) } };
}

interface Dropped {
  readonly from: Vector;
  readonly rotation: Vector;
  readonly point: Vector;
}

/** Where the dots of these items were last let go: what lies before them on the way there doesn't draw them nearer. */
const dropped = new WeakMap<SceneViewport, Map<string, Dropped>>();

const isSame = (one: Vector, other: Vector): boolean => lengthOf(sub(one, other)) < 0.001;

export interface Aim {
  readonly viewport: SceneViewport;
  readonly id: string;
  readonly transform: SceneTransform;
  readonly tip: string;
  readonly turn: (rotation: Vector) => void;
}

/** A dot on what a light shines at, or a camera looks at: it is dragged onto somebody's face. */
export function aimMark({ viewport, id, transform, tip, turn }: Aim): Mark | undefined {
  const { position, rotation } = transform;
  // Whoever stands where the camera does sees what it looks at.
  if (lengthOf(sub(position, viewport.eye)) < start) return undefined;
  const ahead = normalized(AffineFrame.make(position, rotation).vector(vec3(0, 0, -1)));
  const sight = viewport.ray(0, 0);
  sight.origin.copy(add(position, mul(ahead, start)));
  sight.direction.copy(ahead);
  const toGround = ahead.y < -0.05 && position.y > 0 ? position.y / -ahead.y : farthest;
  const drops = dropped.get(viewport) ?? new Map<string, Dropped>();
  dropped.set(viewport, drops);
  const last = drops.get(id);
  const isThere = last && isSame(last.from, position) && isSame(last.rotation, rotation);
  const met = isThere ? last.point : (viewport.hits(sight)[0]?.point ?? add(position, mul(ahead, toGround)));
  const spot = viewport.project(met);
  const from = viewport.project(position);
  if (!spot) return undefined;
  return {
    tip,
    reach: (at) => within(between(at, spot), 13),
    draw(pen, isLit) {
      if (from) pen.line(pathThrough([from, spot]), "hold", 1, { dash: [2, 6] });
      pen.dot(spot, isLit ? 8 : 6, "hold");
    },
    press: () => ({
      move({ clientX, clientY }) {
        const aim = pointedAt(viewport, clientX, clientY);
        if (!aim) return;
        const next = rotationTowards(position, aim);
        drops.set(id, { from: position, rotation: next, point: { ...aim } });
        turn(next);
      },
    }),
  };
}
