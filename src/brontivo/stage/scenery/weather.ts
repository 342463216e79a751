/*
 * Lets rain, snow, ash or petals fall in a box that goes with the camera. A table gives each
 * weather its numbers and two pieces of GLSL, and apply puts them into a common text for
 * createSwarm. The movement is worked out in the shader from the time, so tick merely stores a
 * number, and a new mesh is needed only when weather, amount or budget changes.
 */
import type { Mesh, Object3D, ShaderMaterial } from "three";
import { clamp } from "../../../base/maths.ts";
import type { SceneEnvironment, Weather } from "../../model/records/index.ts";
import { createSwarm } from "../effects/swarm.ts";
import { colourFromHex } from "../surface/colours.ts";
import type { Materials } from "../surface/materials.ts";

/**
 * Speed and sway become uniforms, but size is written into the shader as it stands. It needs a
 * decimal point there, as GLSL does not turn a whole number into a float by itself.
 */
interface Fall {
  readonly colour: string;
  /** Metres */
  readonly size: number;
  /** Metres a second */
  readonly speed: number;
  readonly sway: number;
  /**
   * GLSL that runs last in the placing of a flake, so it can still alter size, as snow does to
   * make flakes differ.
   */
  readonly way: string;
  readonly shape: string;
}

const falls: Readonly<Record<Exclude<Weather, "clear">, Fall>> = {
  rain: {
    colour: "cfe3ff",
    size: 0.34,
    speed: 9,
    sway: 0.05,
    way: "stretch = vec2(0.025, 1.0); alpha = 0.5;",
    shape: "a = smoothstep(1.0, 0.0, abs(at.x)) * smoothstep(1.0, 0.2, abs(at.y)); c *= 1.5;",
  },
  snow: {
    colour: "ffffff",
    size: 0.028,
    speed: 0.9,
    sway: 0.7,
    way: "size *= 0.6 + 0.8 * seed.w; alpha = 0.95;",
    shape: "a = smoothstep(1.0, 0.25, length(at)); c *= 1.25;",
  },
  ash: {
    colour: "4a4646",
    size: 0.024,
    speed: 0.6,
    sway: 0.7,
    way: "size *= 0.5 + seed.w; turn = 6.0 * seed.w + time; stretch = vec2(1.0, 0.6); alpha = 0.8;",
    shape: "a = smoothstep(1.0, 0.5, length(at));",
  },
  petals: {
    colour: "f6b3cd",
    size: 0.045,
    speed: 0.7,
    sway: 1.1,
    way: "turn = 6.0 * seed.w + sin(time * 1.3 + 20.0 * seed.x); stretch = vec2(1.0, 0.25 + 0.35 * abs(sin(time * 1.7 + 30.0 * seed.z))); alpha = 0.95;",
    shape: "a = smoothstep(1.0, 0.8, length(at + vec2(0.0, 0.15 * at.x * at.x))); c *= 0.85 + 0.3 * luck;",
  },
};

/** What falls from the sky, in a box before the eye; each flake keeps its place when the eye moves. */
export class FallingWeather {
  private readonly materials: Materials;
  private readonly parent: Object3D;
  /**
   * One object for every mesh built here, so time runs on when the weather changes.
   */
  private readonly time = { value: 0 };
  private mesh: Mesh | null = null;
  private shown = "";

  constructor(materials: Materials, parent: Object3D) {
    this.materials = materials;
    this.parent = parent;
  }

  get falls(): boolean {
    return this.mesh !== null;
  }

  apply({ weather, weatherAmount }: SceneEnvironment, budget: number): void {
    // Holds everything from the scene and the budget that goes into the mesh; a further setting
    // used below must be added here.
    const key = `${weather} ${weatherAmount} ${budget}`;
    if (key === this.shown) return;
    this.shown = key;
    // Comes before the return for clear weather, which has to remove what fell until then.
    this.dispose();
    if (weather === "clear") return;
    const { colour, size, speed, sway, way, shape } = falls[weather];
    const count = Math.round(budget * weatherAmount);
    // Few flakes stay close to the eye, where they count.
    const wide = clamp(1.35 * Math.cbrt(count), 7, 26);
    // With 1000 flakes the box is 13.5 metres wide and 8.1 high. Its middle lies 0.4 of a box
    // ahead: looking level along an axis, it reaches from 1.35 metres behind the eye to 12.15 in
    // front. The mod shifts each flake by whole boxes, so it stays put in the world as the eye
    // moves, and one that leaves on one side enters on the other. toFixed keeps the decimal point
    // that GLSL needs.
    this.mesh = createSwarm(this.materials, {
      count,
      seed: 41,
      shines: false,
      declare: "uniform float speed, sway;",
      way: /* glsl */ `
        vec3 box = vec3(${wide.toFixed(2)}, ${(wide * 0.6).toFixed(2)}, ${wide.toFixed(2)});
        vec3 from = seed.xyz * box;
        from.y -= time * speed * (0.7 + 0.6 * seed.w);
        from.xz += sway * vec2(sin(0.6 * time + 30.0 * seed.w), cos(0.5 * time + 20.0 * seed.w));
        vec3 ahead = -vec3(viewMatrix[0][2], viewMatrix[1][2], viewMatrix[2][2]);
        vec3 least = cameraPosition + box * (0.4 * ahead - 0.5);
        p = least + mod(from - least, box);
        size = ${size};
        ${way}`,
      shape,
      uniforms: {
        time: this.time,
        colour: { value: colourFromHex(colour) },
        speed: { value: speed },
        sway: { value: sway },
      },
    });
    this.parent.add(this.mesh);
  }

  tick(time: number): void {
    this.time.value = time;
  }

  dispose(): void {
    if (!this.mesh) return;
    this.parent.remove(this.mesh);
    this.mesh.geometry.dispose();
    (this.mesh.material as ShaderMaterial).dispose();
    this.mesh = null;
  }
}
