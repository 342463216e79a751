import { clamp, radians } from "../../../../../base/maths.ts";
import { appIcons } from "../../../../../kit/icons/app-icons.ts";
import { AffineFrame } from "../../../../model/mesh/frame.ts";
import { add, lengthOf, mul, normalized, sub, type Vector, vec3 } from "../../../../model/mesh/vectors.ts";
import {
  frameAspect,
  lensFieldOfView,
  type MovementPath,
  type PlacedEffect,
  type SceneCamera,
  type SceneLight,
  type SceneNote,
} from "../../../../model/records/index.ts";
import type { SceneViewport } from "../../../../stage/viewport.ts";
import {
  between,
  type Mark,
  type MarkColour,
  type Paint,
  pathThrough,
  type Spot,
  toLine,
  within,
} from "./mark.ts";

/** Metres of a camera's and a spotlight's cone, and of a sun's ray */
const coneLength = 1.1;

const icons = new Map<string, Path2D>();

/** Icons are lines in a box of 24. */
function iconPath(name: "bulb" | "camera" | "pin"): Path2D {
  const known = icons.get(name);
  if (known) return known;
  const path = new Path2D();
  for (const { attributes } of name === "pin" ? [pinMark] : appIcons[name])
    path.addPath(new Path2D(String(attributes["d"])));
  icons.set(name, path);
  return path;
}

const pinMark = { attributes: { d: "M12 21c-5-6-7-9-7-12a7 7 0 0 1 14 0c0 3-2 6-7 12z" } };

/** Where it stands and which way it looks: along its own −z, as all cameras and lights do */
export function lightMark(viewport: SceneViewport, light: SceneLight, isSelected: boolean): Mark | undefined {
  const { position, rotation } = light.transform;
  const spot = viewport.project(position);
  if (!spot) return undefined;
  const frame = AffineFrame.make(position, rotation);
  const wide = Math.tan(radians(light.coneAngle / 2)) * coneLength;
  const rim = Array.from({ length: 24 }, (_, step) => {
    const angle = (step / 24) * 2 * Math.PI;
    return frame.point(vec3(Math.cos(angle) * wide, Math.sin(angle) * wide, -coneLength));
  }).map((point) => viewport.project(point));
  const ray = viewport.project(frame.point(vec3(0, 0, -coneLength)));
  return {
    ref: { kind: "light", id: light.id },
    tip: light.name,
    reach: (at) => within(between(at, spot), 12),
    draw(pen, isLit) {
      const colour: MarkColour = isSelected ? "hold" : "white";
      if (light.kind === "sun" && ray) pen.line(pathThrough([spot, ray]), colour, 1.2);
      if (light.kind === "spotlight" && rim.every((point) => point !== null)) {
        pen.line(pathThrough(rim, true), colour, 1.2);
        pen.line(pathThrough([rim[0]!, spot, rim[12]!]), colour, 1.2);
      }
      pen.badge(spot, iconPath("bulb"), isLit ? 13 : 11, colour);
    },
  };
}

export function cameraMark(
  viewport: SceneViewport,
  camera: SceneCamera,
  isSelected: boolean,
): Mark | undefined {
  const { position, rotation } = camera.transform;
  const spot = viewport.project(position);
  // One that was just made here fills the whole view.
  if (!spot || lengthOf(sub(position, viewport.eye)) < coneLength) return undefined;
  const frame = AffineFrame.make(position, { ...rotation, z: 0 });
  const high = Math.tan(radians(lensFieldOfView(camera.lens) / 2)) * coneLength;
  const wide = high * frameAspect(camera.frameFormat);
  const corner = (x: number, y: number) =>
    viewport.project(frame.point(vec3(x * wide, y * high, -coneLength)));
  const corners = [corner(-1, 1), corner(1, 1), corner(1, -1), corner(-1, -1)];
  // Close to the eye its frame would lie over the scene like a veil.
  const pixels = 2 * wide * viewport.pixelsPerMetre(frame.point(vec3(0, 0, -coneLength)));
  const isVeil = pixels > 0.4 * viewport.canvas.clientWidth;
  return {
    ref: { kind: "camera", id: camera.id },
    tip: camera.name,
    reach: (at) => within(between(at, spot), 14),
    draw(pen, isLit) {
      const colour: MarkColour = isSelected ? "hold" : "white";
      const pane = corners.filter((point) => point !== null);
      if (pane.length === 4 && !isVeil) {
        pen.fill(pathThrough(pane, true), "pane");
        pen.line(pathThrough(pane, true), colour, 1.2);
        for (const end of pane) pen.line(pathThrough([spot, end]), colour, 1.2);
      }
      pen.badge(spot, iconPath("camera"), isLit ? 15 : 13, colour);
    },
  };
}

/** Only the core of smoke and fire can be taken: what stands beside them is seen through their rim. */
export function effectMark(
  viewport: SceneViewport,
  { id, name, effect, transform }: PlacedEffect,
  place: Vector,
  isSelected: boolean,
): Mark | undefined {
  const spot = viewport.project(place);
  if (!spot) return undefined;
  const core = effect.size * transform.scale.x * 0.22 * viewport.pixelsPerMetre(place);
  const radius = clamp(core, 9, 40);
  const ring = new Path2D();
  ring.arc(spot.x, spot.y, radius + 4, 0, 2 * Math.PI);
  return {
    ref: { kind: "effect", id },
    tip: name,
    reach: (at) => within(between(at, spot), radius),
    draw(pen, isLit) {
      if (isLit || isSelected) pen.line(ring, isSelected ? "hold" : "white", 1.5, { dash: [2, 5] });
    },
  };
}

/** The way that somebody walks, or that is just being drawn, with an arrow at its end */
export function pathMark(
  viewport: SceneViewport,
  { id, points }: Pick<MovementPath, "id" | "points">,
  colour: Paint,
  isSelected = false,
): Mark | undefined {
  const spots = points.map((point) => viewport.project(add(point, vec3(0, 0.03, 0))));
  const seen = spots.filter((spot) => spot !== null);
  if (!seen.length) return undefined;
  const head = spots.at(-1) && arrowHead(seen);
  return {
    ref: { kind: "path", id },
    reach: (at) => within(toLine(at, seen), 7),
    draw(pen, isLit) {
      pen.line(pathThrough(seen), colour, isLit || isSelected ? 3 : 2, { dash: [0.1, 7] });
      for (const spot of seen) pen.dot(spot, 3.5, isSelected ? "hold" : colour);
      if (!head) return;
      pen.line(head, "ink", 0);
      pen.fill(head, colour);
    },
  };
}

/** Beyond the last of these spots, the way that leads there */
function arrowHead(spots: readonly Spot[]): Path2D | undefined {
  const end = spots.at(-1)!;
  const before = spots.findLast((spot) => between(spot, end) > 1);
  if (!before) return undefined;
  const far = between(before, end);
  const [x, y] = [(end.x - before.x) / far, (end.y - before.y) / far];
  const at = (along: number, aside: number): Spot => ({
    x: end.x + x * along - y * aside,
    y: end.y + y * along + x * aside,
  });
  return pathThrough([at(18, 0), at(5, 6), at(5, -6)], true);
}

export function noteMark(
  viewport: SceneViewport,
  { id, text }: SceneNote,
  place: Vector | undefined,
): Mark | undefined {
  const spot = place && viewport.project(place);
  if (!spot) return undefined;
  return {
    ref: { kind: "note", id },
    tip: text,
    reach: (at) => within(between(at, spot), 12),
    draw: (pen, isLit) => pen.badge(spot, iconPath("pin"), isLit ? 13 : 11, "hold"),
  };
}

/** Eight corners around what is selected */
export function bracketMark(viewport: SceneViewport, corners: readonly Vector[]): Mark {
  const edge = (bit: number): number => lengthOf(sub(corners[bit]!, corners[0]!));
  const inward = Math.min(edge(1), edge(2), edge(4), 1.2) * 0.28 + 0.04;
  const path = new Path2D();
  corners.forEach((corner, place) => {
    const start = viewport.project(corner);
    for (const bit of [1, 2, 4]) {
      const way = sub(corners[place ^ bit]!, corner);
      const end = viewport.project(add(corner, mul(normalized(way), inward)));
      if (start && end) path.addPath(pathThrough([start, end]));
    }
  });
  return { draw: (pen) => pen.line(path, "hold", 1.5) };
}
