import { Group, type Mesh, type ShaderMaterial, type Texture, Vector3 } from "three";
import { seedFromString } from "../../../base/random.ts";
import type { PlacedEffect, SceneDocument } from "../../model/records/index.ts";
import type { LampLight } from "../light/lamps.ts";
import { lampPower } from "../light/lamps.ts";
import { colourFromHex } from "../surface/colours.ts";
import type { Materials } from "../surface/materials.ts";
import { makeBody } from "./kinds.ts";
import { createParticles } from "./particles.ts";
import { sigilTexture } from "./sigil.ts";

export interface ShownEffect {
  readonly root: Group;
  /** Where it is now; null for what gives no light */
  light(): LampLight | null;
  /** How bright a flash is at the moment, 0 for none */
  flash(time: number): number;
  tick(time: number): void;
  dispose(): void;
}

export function buildEffect(
  { id, effect }: PlacedEffect,
  scene: SceneDocument,
  materials: Materials,
  budget: number,
): ShownEffect {
  const root = new Group();
  const time = { value: 0 };
  const seed = seedFromString(id);
  const runes: Texture[] = [];
  const rune = () => {
    const texture = sigilTexture(scene.sigils.find((sigil) => sigil.id === effect.sigilID));
    runes.push(texture);
    return texture;
  };
  const body = makeBody({ materials, effect, time, seed, budget, rune });
  root.add(...body.meshes);
  const spread = Math.max(0.3, effect.size);
  effect.particles.forEach((layer, index) => {
    root.add(createParticles(materials, layer, { spread, budget, seed: seed + index + 1, time }));
  });
  const { glow, size, speed, pulse } = effect;
  const colour = colourFromHex(effect.colorHex);
  return {
    root,
    light() {
      if (!body.light || !root.visible) return null;
      const power = body.light.way === "flashes" ? 30 * glow : 6 * glow * Math.max(0.5, 2 * size);
      return {
        place: root.localToWorld(new Vector3(0, body.light.height, 0)),
        colour: colour.clone().multiplyScalar(power * lampPower),
        reach: Math.max(2, 12 * size),
        castsShadows: false,
        way: body.light.way,
      };
    },
    flash: (at) => (effect.kind === "lightning" && Math.sin(7 * speed * at) > 1 - 0.9 * pulse ? 1 : 0),
    tick(at) {
      time.value = at;
      if (!body.tick) return;
      body.tick(at);
      // Drawing takes places as they are.
      root.updateMatrixWorld();
    },
    dispose() {
      root.traverse((node) => {
        const { geometry, material } = node as Partial<Mesh>;
        geometry?.dispose();
        (material as ShaderMaterial | undefined)?.dispose();
      });
      for (const texture of runes) texture.dispose();
    },
  };
}

/** How a fire's light changes, about 1 */
export const flicker = (time: number): number =>
  1 + 0.07 * Math.sin(17 * time) + 0.06 * Math.sin(7.3 * time) + 0.05 * Math.sin(11.9 * time + 2);
