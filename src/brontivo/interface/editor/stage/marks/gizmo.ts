import { degrees } from "../../../../../base/maths.ts";
import { AffineFrame } from "../../../../model/mesh/frame.ts";
import { turnedRotation } from "../../../../model/mesh/turning.ts";
import {
  add,
  cross,
  dot,
  lengthOf,
  mul,
  normalized,
  sub,
  type Vector,
  vec3,
} from "../../../../model/mesh/vectors.ts";
import type { SceneTransform } from "../../../../model/records/index.ts";
import type { SceneViewport } from "../../../../stage/viewport.ts";
import type { GizmoMode } from "../../context.ts";
import { placeOnAxis, placeOnPlane, type Sight } from "../rays.ts";
import {
  between,
  type Drag,
  type Mark,
  type MarkColour,
  pathThrough,
  type Spot,
  toLine,
  within,
} from "./mark.ts";
import { moveStep, snapped } from "./steps.ts";

export interface GizmoWishes {
  readonly viewport: SceneViewport;
  readonly transform: SceneTransform;
  readonly mode: GizmoMode;
  readonly local: boolean;
  /** Something else turns the thing about the vertical. */
  readonly isLed: boolean;
  /** May change while the hand drags */
  readonly snaps: () => boolean;
  /** Shows the new place while the hand drags */
  move(transform: SceneTransform): void;
  /** The middle was taken: the thing follows the pointer over whatever lies there. */
  slide(event: PointerEvent): Drag;
}

/** Metres */
const atEye = 0.25;
/** Pixels */
const arm = 104;
const ring = 84;
const grasp = 9;

const names = ["x", "y", "z"] as const;
type AxisName = (typeof names)[number];

interface Axis {
  readonly name: AxisName;
  readonly way: Vector;
}

/** Arrows, rings or cubes at the selected thing */
export function gizmoMarks(wishes: GizmoWishes): Mark[] {
  const { viewport, transform, mode, local, isLed } = wishes;
  const { position, rotation } = transform;
  const middle = viewport.project(position);
  // A camera made of one's own view stands at the eye: its arrows would go right across the picture.
  if (!middle || lengthOf(sub(viewport.eye, position)) < atEye) return [];
  const { c0, c1, c2 } = AffineFrame.make(vec3(), local || mode === "scale" ? rotation : undefined);
  const axes = [c0, c1, c2].map((way, place): Axis => ({ name: names[place]!, way }));
  const perMetre = viewport.pixelsPerMetre(position);
  if (mode === "rotate")
    return axes
      .filter(({ name }) => !(isLed && name === "y"))
      .map((axis) => ringMark(wishes, axis, ring / perMetre, middle));
  const arms = axes.flatMap((axis) => armMark(wishes, axis, arm / perMetre, middle) ?? []);
  if (mode === "scale") return [...arms, evenMark(wishes, middle)];
  return [planeMark(wishes, axes, arm / perMetre), ...arms, middleMark(wishes, middle)];
}

function armMark(wishes: GizmoWishes, { name, way }: Axis, length: number, middle: Spot): Mark | undefined {
  const { viewport, transform, mode, snaps } = wishes;
  const tip = viewport.project(add(transform.position, mul(way, length)));
  if (!tip || between(tip, middle) < 16) return undefined;
  const far = between(tip, middle);
  const [ux, uy] = [(tip.x - middle.x) / far, (tip.y - middle.y) / far];
  const at = (along: number, aside: number): Spot => ({
    x: tip.x + ux * along - uy * aside,
    y: tip.y + uy * along + ux * aside,
  });
  // Near the middle one takes hold of the thing itself. The upright arrow lies all over it: only its head counts.
  const start = at(mode === "translate" && name === "y" ? -4 : far * -0.5, 0);
  return {
    tip: mode === "scale" ? "Drag to stretch" : "Drag to move",
    reach: (spot) => within(toLine(spot, [start, at(12, 0)]), grasp),
    draw(pen, isLit) {
      pen.line(pathThrough([middle, tip]), isLit ? "white" : name, 2.5);
      const end =
        mode === "scale" ? [at(-5, 5), at(5, 5), at(5, -5), at(-5, -5)] : [at(13, 0), at(-2, 6), at(-2, -6)];
      pen.line(pathThrough(end, true), "ink", 0);
      pen.fill(pathThrough(end, true), isLit ? "white" : name);
    },
    press(event) {
      const { position, scale } = transform;
      const first = placeOnAxis(sightOf(viewport, event), position, way) ?? length;
      return {
        move(moved) {
          const place = placeOnAxis(sightOf(viewport, moved), position, way);
          if (place === undefined) return;
          if (mode === "scale") {
            const grown = snapped(scale[name] * (place / (first || length)), 0.1, snaps());
            return wishes.move({ ...transform, scale: { ...scale, [name]: Math.max(0.02, grown) } });
          }
          const next = add(position, mul(way, place - first));
          if (!snaps()) return wishes.move({ ...transform, position: next });
          // Along an axis of the scene things stand on whole steps, else they go by whole steps.
          const isWorlds = Math.abs(way[name]) > 0.9999;
          const stepped = isWorlds
            ? { ...position, [name]: snapped(next[name], moveStep, true) }
            : add(position, mul(way, snapped(place - first, moveStep, true)));
          wishes.move({ ...transform, position: stepped });
        },
      };
    },
  };
}

/** Two ways at once, in the plane that faces the eye most; the ground has the advantage. */
function planeMark(wishes: GizmoWishes, axes: readonly Axis[], length: number): Mark {
  const { viewport, transform, snaps } = wishes;
  const { position } = transform;
  const eye = normalized(sub(viewport.eye, position));
  const facing = ({ name, way }: Axis): number => Math.abs(dot(way, eye)) * (name === "y" ? 1.8 : 1);
  const normal = axes.reduce((best, axis) => (facing(axis) > facing(best) ? axis : best));
  const [one, other] = axes.filter((axis) => axis !== normal).map(({ way }) => way) as [Vector, Vector];
  const corner = (a: number, b: number) =>
    viewport.project(add(position, add(mul(one, length * a), mul(other, length * b))));
  const corners = [corner(0.2, 0.2), corner(0.38, 0.2), corner(0.38, 0.38), corner(0.2, 0.38)];
  const spots = corners.filter((spot) => spot !== null);
  const centre = {
    x: spots.reduce((sum, { x }) => sum + x, 0) / spots.length,
    y: spots.reduce((sum, { y }) => sum + y, 0) / spots.length,
  };
  return {
    tip: "Drag to move two ways at once",
    reach: (spot) => within(between(spot, centre), 11),
    draw(pen, isLit) {
      const square = pathThrough(spots, true);
      pen.fill(square, "pane");
      pen.line(square, "white", isLit ? 2 : 1);
    },
    press(event) {
      const first = placeOnPlane(sightOf(viewport, event), position, normal.way) ?? position;
      return {
        move(moved) {
          const place = placeOnPlane(sightOf(viewport, moved), position, normal.way);
          if (!place) return;
          const next = add(position, sub(place, first));
          const step = (value: number, was: number) =>
            value === was ? was : snapped(value, moveStep, snaps());
          wishes.move({
            ...transform,
            position: vec3(step(next.x, position.x), step(next.y, position.y), step(next.z, position.z)),
          });
        },
      };
    },
  };
}

const middleMark = (wishes: GizmoWishes, middle: Spot): Mark => ({
  tip: "Drag over the ground and onto things",
  reach: (spot) => within(between(spot, middle), grasp),
  draw: (pen, isLit) => pen.dot(middle, isLit ? 7 : 5, "white"),
  press: wishes.slide,
});

/** Larger or smaller all round */
const evenMark = ({ transform, snaps, move }: GizmoWishes, middle: Spot): Mark => ({
  tip: "Drag to make it larger or smaller",
  reach: (spot) => within(between(spot, middle), grasp + 2),
  draw: (pen, isLit) => pen.dot(middle, isLit ? 8 : 6, "white"),
  press: (event) => ({
    move({ clientX, clientY }) {
      const grown = Math.exp((clientX - event.clientX - (clientY - event.clientY)) / 120);
      const { x, y, z } = transform.scale;
      const factor = snaps() ? Math.max(0.1, Math.round(x * grown * 10) / 10) / x : grown;
      const part = (value: number): number => Math.max(0.02, value * factor);
      move({ ...transform, scale: vec3(part(x), part(y), part(z)) });
    },
  }),
});

/** Turns about one axis; the far half of the ring is faint. */
function ringMark(wishes: GizmoWishes, { name, way }: Axis, radius: number, middle: Spot): Mark {
  const { viewport, transform, snaps } = wishes;
  const { position, rotation } = transform;
  const eye = normalized(sub(viewport.eye, position));
  const side = normalized(cross(way, Math.abs(way.y) > 0.9 ? vec3(1, 0, 0) : vec3(0, 1, 0)));
  const other = cross(way, side);
  const wayOut = (angle: number): Vector => add(mul(side, Math.cos(angle)), mul(other, Math.sin(angle)));
  const isFlat = Math.abs(dot(way, eye)) > 0.92;
  const halves: Record<"near" | "far", Spot[][]> = { near: [[]], far: [[]] };
  for (let step = 0; step <= 72; step++) {
    const out = wayOut((step / 72) * 2 * Math.PI);
    const spot = viewport.project(add(position, mul(out, radius)));
    const half = isFlat || dot(out, eye) > -0.02 ? "near" : "far";
    const [into, left] = half === "near" ? [halves.near, halves.far] : [halves.far, halves.near];
    if (spot) into.at(-1)!.push(spot);
    if (left.at(-1)!.length) left.push([]);
  }
  const near = halves.near.filter((spots) => spots.length > 1);
  return {
    tip: "Drag to turn",
    reach: (spot) => within(Math.min(...near.map((spots) => toLine(spot, spots))), grasp - 2),
    draw(pen, isLit) {
      const colour: MarkColour = isLit ? "white" : name;
      for (const spots of halves.far) pen.line(pathThrough(spots), colour, 1, { opacity: 0.3 });
      for (const spots of near) pen.line(pathThrough(spots), colour, isLit ? 3 : 2.5);
    },
    press(event) {
      const angleAt = turnReader(viewport, position, { way, side, other }, middle);
      let last = angleAt(event);
      let turned = 0;
      return {
        move(moved) {
          const angle = angleAt(moved);
          turned += ((((angle - last) % 360) + 540) % 360) - 180;
          last = angle;
          const by = snapped(turned, 15, snaps());
          wishes.move({ ...transform, rotation: turnedRotation(rotation, way, by) });
        },
      };
    },
  };
}

/** The pointer's angle about the axis: in the ring's plane, or on the screen where that is seen from its edge */
function turnReader(
  viewport: SceneViewport,
  position: Vector,
  { way, side, other }: { readonly way: Vector; readonly side: Vector; readonly other: Vector },
  middle: Spot,
): (event: PointerEvent) => number {
  const { left, top } = viewport.canvas.getBoundingClientRect();
  const isEdge = Math.abs(dot(viewport.ray(left + middle.x, top + middle.y).direction, way)) < 0.25;
  if (!isEdge)
    return (event) => {
      const place = placeOnPlane(sightOf(viewport, event), position, way);
      const out = place ? sub(place, position) : side;
      return degrees(Math.atan2(dot(out, other), dot(out, side)));
    };
  // Seen from its edge a ring is a line: along it the hand turns the thing like a wheel.
  const eye = normalized(sub(viewport.eye, position));
  const along = normalized(cross(way, eye));
  const end = viewport.project(add(position, mul(along, 0.01 + ring / viewport.pixelsPerMetre(position))));
  const [dx, dy] = end ? [end.x - middle.x, end.y - middle.y] : [1, 0];
  const length = Math.hypot(dx, dy) || 1;
  return ({ clientX, clientY }) => degrees((clientX * dx + clientY * dy) / length / ring);
}

const sightOf = (viewport: SceneViewport, { clientX, clientY }: PointerEvent): Sight =>
  viewport.ray(clientX, clientY);
