import { clamp, lerp } from "../../base/maths.ts";

/** The eye goes round a point: `yaw` and `pitch` in radians, lengths in metres. */
export interface OrbitState {
  readonly target: readonly [x: number, y: number, z: number];
  readonly yaw: number;
  readonly pitch: number;
  readonly distance: number;
}

export const defaultOrbit: OrbitState = { target: [0, 1, 0], yaw: -0.6, pitch: 0.32, distance: 9 };

export function orbitEye({ target, yaw, pitch, distance }: OrbitState): [x: number, y: number, z: number] {
  const level = Math.cos(pitch) * distance;
  return [
    target[0] + Math.sin(yaw) * level,
    target[1] + Math.sin(pitch) * distance,
    target[2] + Math.cos(yaw) * level,
  ];
}

export type ViewName = "front" | "back" | "side" | "top" | "persp";

const views: Readonly<Record<ViewName, Partial<OrbitState>>> = {
  front: { yaw: 0, pitch: 0.04 },
  back: { yaw: Math.PI, pitch: 0.04 },
  side: { yaw: Math.PI / 2, pitch: 0.04 },
  top: { pitch: 1.5 },
  persp: { yaw: -0.6, pitch: 0.32 },
};

export const viewOrbit = (name: ViewName): Partial<OrbitState> => views[name];

/** A drag of the view that takes its time */
export interface OrbitWay {
  readonly from: OrbitState;
  readonly to: Partial<OrbitState>;
  /** Milliseconds */
  readonly start: number;
}

const travelTime = 380;

/** The same angle within half a turn: whoever went round the scene a few times isn't whirled back. */
const shortWay = (angle: number): number => angle - 2 * Math.PI * Math.round(angle / (2 * Math.PI));

/** Where the view is on its way; `done` on its last frame */
export function orbitAt({ from, to, start }: OrbitWay, now: number): { orbit: OrbitState; done: boolean } {
  const part = clamp((now - start) / travelTime, 0, 1);
  const eased = 1 - (1 - part) ** 3;
  const way = (field: "pitch" | "distance") => lerp(from[field], to[field] ?? from[field], eased);
  const yaw = to.yaw === undefined ? from.yaw : to.yaw + shortWay(from.yaw - to.yaw) * (1 - eased);
  const target = from.target.map((value, axis) => lerp(value, to.target?.[axis] ?? value, eased));
  return {
    orbit: {
      target: [target[0]!, target[1]!, target[2]!],
      yaw,
      pitch: way("pitch"),
      distance: way("distance"),
    },
    done: part >= 1,
  };
}
