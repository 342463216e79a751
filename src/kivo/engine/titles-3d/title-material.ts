import { Color, type Material, MeshPhysicalMaterial, MeshStandardMaterial, type Texture } from "three";
import type { Title3DSpec } from "../../model/records/contents.ts";

/** What a title is made of; `room` is what it mirrors. */
export function titleMaterial(
  { material, color }: Pick<Title3DSpec, "material" | "color">,
  room: Texture,
): Material {
  const metal = { metalness: 1, envMap: room, envMapIntensity: 1.5 };
  switch (material) {
    case "gold":
      return new MeshPhysicalMaterial({ ...metal, color, roughness: 0.22, clearcoat: 0.35 });
    case "chrome":
      return new MeshPhysicalMaterial({ ...metal, color: 0xe9edf3, roughness: 0.06, envMapIntensity: 1.8 });
    case "rose":
      return new MeshPhysicalMaterial({ ...metal, color: 0xf3a9b8, roughness: 0.24 });
    case "neon":
      return neon(color, room);
    case "glass":
      return glass(color, room);
    default:
      return new MeshPhysicalMaterial({
        color,
        metalness: 0,
        roughness: 0.32,
        clearcoat: 1,
        clearcoatRoughness: 0.1,
        envMap: room,
      });
  }
}

/** The edges shine like tubes and the front less; sides as bright as these would melt the letters into one. */
function neon(color: string, room: Texture): Material {
  const material = new MeshStandardMaterial({
    color: new Color(color).multiplyScalar(0.08),
    emissive: color,
    roughness: 0.4,
    envMap: room,
  });
  material.onBeforeCompile = (shader) => {
    shader.vertexShader = shader.vertexShader
      .replace("void main() {", "varying float facing;\nvoid main() {")
      .replace(
        "#include <beginnormal_vertex>",
        "#include <beginnormal_vertex>\nfacing = abs(objectNormal.z);",
      );
    shader.fragmentShader = shader.fragmentShader
      .replace("void main() {", "varying float facing;\nvoid main() {")
      .replace(
        "#include <emissivemap_fragment>",
        `#include <emissivemap_fragment>
        float front = smoothstep(0.9, 0.999, facing);
        float tube = smoothstep(0.1, 0.5, facing) * (1.0 - front);
        totalEmissiveRadiance *= 0.03 + 0.13 * front + 2.4 * tube;`,
      );
  };
  return material;
}

/**
 * Lets the film below show through, which the engine's own glass can't: there is nothing behind the letters when they
 * are drawn. The more of the room a place mirrors, the less is seen through it.
 */
function glass(color: string, room: Texture): Material {
  const material = new MeshPhysicalMaterial({
    color: new Color(color).multiplyScalar(0.12),
    metalness: 0,
    roughness: 0.04,
    ior: 1.45,
    clearcoat: 1,
    envMap: room,
    envMapIntensity: 1.4,
    transparent: true,
  });
  material.onBeforeCompile = (shader) => {
    shader.fragmentShader = shader.fragmentShader.replace(
      "#include <opaque_fragment>",
      `float slant = 1.0 - abs(dot(normal, normalize(vViewPosition)));
      outgoingLight += diffuse * (0.7 + 5.0 * slant * slant);
      float light = max(outgoingLight.r, max(outgoingLight.g, outgoingLight.b));
      diffuseColor.a = clamp(0.1 + 0.3 * slant * slant + light, 0.0, 1.0);
      outgoingLight /= diffuseColor.a;
      #include <opaque_fragment>`,
    );
  };
  return material;
}
