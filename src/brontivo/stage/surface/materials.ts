import type { WebGLRenderer } from "three";
import { Color, DoubleSide, FrontSide, GLSL3, ShaderMaterial, type Texture, Vector3, Vector4 } from "three";
import { type AirUniforms, createAirUniforms } from "../air/air-shader.ts";
import { createLightUniforms, type LightUniforms } from "../light/light-shader.ts";
import { type BehindUniforms, createBehindUniforms } from "../picture/behind.ts";
import { createMirrorUniforms, type MirrorUniforms } from "../picture/mirror.ts";
import { createSightUniforms, type SightUniforms } from "../picture/sight.ts";
import { colourFromHex } from "./colours.ts";
import { Patterns } from "./patterns.ts";
import { isRich, type RichSurface, type Surface } from "./surface.ts";
import { surfaceFragment, surfaceVertex } from "./surface-shader.ts";

/** From the lowest to the highest place of a pattern, in metres */
const bumpHeight = 0.012;

/**
 * What a processor that draws would work out for every pixel, even where there is none: soft shadows with those of
 * lamps, and all light of lamps
 */
type Spared = "CASTS_PLAINLY" | "LAMPLESS";

interface Held {
  readonly material: ShaderMaterial;
  holders: number;
}

/**
 * The materials of one stage. All plain things share a few of them, since colour and finish lie in their points; rich
 * surfaces that look the same share one, which goes when nothing shows it any more.
 */
export class Materials {
  readonly air: AirUniforms = createAirUniforms();
  readonly light: LightUniforms = createLightUniforms();
  readonly behind: BehindUniforms = createBehindUniforms();
  readonly mirror: MirrorUniforms = createMirrorUniforms();
  readonly sight: SightUniforms = createSightUniforms();
  private readonly solid: ShaderMaterial;
  private readonly closed: ShaderMaterial;
  private readonly clear: ShaderMaterial;
  private readonly all = new Set<ShaderMaterial>();
  private readonly spared = new Set<Spared>();
  private readonly rich = new Map<string, Held>();
  private readonly patterns: Patterns;

  constructor(renderer: WebGLRenderer, sharpness: number) {
    this.patterns = new Patterns(renderer, sharpness);
    this.solid = this.make();
    this.closed = this.make();
    this.closed.side = FrontSide;
    this.clear = asGlass(this.make({ CLEAR: "" }));
  }

  /** Gives a material that `release` takes back; `closed` says that nobody sees the inside. */
  take(surface: Surface, closed = false): ShaderMaterial {
    if (!isRich(surface)) return surface.opacity < 1 ? this.clear : closed ? this.closed : this.solid;
    const key = JSON.stringify(surface);
    let held = this.rich.get(key);
    if (!held) {
      held = { material: this.makeRich(surface), holders: 0 };
      held.material.userData["key"] = key;
      this.rich.set(key, held);
    }
    held.holders++;
    return held.material;
  }

  release(material: ShaderMaterial): void {
    const key = material.userData["key"] as string | undefined;
    const held = key === undefined ? undefined : this.rich.get(key);
    if (!held || --held.holders > 0) return;
    this.rich.delete(key!);
    held.material.dispose();
  }

  /** Leaves something out of all materials, or takes it in again, which has them compiled once. */
  spare(part: Spared, isSpared: boolean): void {
    if (this.spared.has(part) === isSpared) return;
    if (isSpared) this.spared.add(part);
    else this.spared.delete(part);
    for (const material of this.all) {
      if (isSpared) material.defines[part] = "";
      else delete material.defines[part];
      material.needsUpdate = true;
    }
  }

  /** The flat ground, with holes where landscapes lie; whoever asks for it frees it. */
  makeGround(surface: RichSurface, holes: ShaderMaterial["uniforms"]): ShaderMaterial {
    const material = this.makeRich(surface, { GROUND: "" }, holes);
    material.polygonOffset = true;
    material.polygonOffsetFactor = 2;
    material.polygonOffsetUnits = 8;
    return material;
  }

  /** A picture on a card; whoever asks for it frees it. */
  makePicture(picture: Texture, glow: number): ShaderMaterial {
    const material = this.make(
      { PICTURE: "" },
      { picture: { value: picture }, pictureGlow: { value: glow } },
    );
    material.transparent = true;
    return material;
  }

  /** The painted ground of a landscape; whoever asks for it frees it. */
  makeLand(picture: Texture): ShaderMaterial {
    return this.make(
      { PICTURE: "", LAND: "" },
      {
        picture: { value: picture },
        pictureGlow: { value: 0 },
        weather: { value: this.patterns.get("weather") },
      },
    );
  }

  dispose(): void {
    this.patterns.dispose();
    this.solid.dispose();
    this.closed.dispose();
    this.clear.dispose();
    for (const { material } of this.rich.values()) material.dispose();
    this.rich.clear();
  }

  private make(defines: Record<string, string> = {}, own: ShaderMaterial["uniforms"] = {}): ShaderMaterial {
    const material = new ShaderMaterial({
      glslVersion: GLSL3,
      vertexShader: surfaceVertex,
      fragmentShader: surfaceFragment,
      defines: { ...defines, ...Object.fromEntries([...this.spared].map((part) => [part, ""])) },
      uniforms: { ...this.sight, ...this.air, ...this.light, ...own },
      side: DoubleSide,
    });
    this.all.add(material);
    material.addEventListener("dispose", () => this.all.delete(material));
    return material;
  }

  private makeRich(
    surface: RichSurface,
    defines: Record<string, string> = {},
    own: ShaderMaterial["uniforms"] = {},
  ): ShaderMaterial {
    const { wear, dirt, moss, frost, scorch, veins } = surface;
    const weathered = wear + dirt + moss + frost + scorch + veins > 0;
    const glow = colourFromHex(surface.glowColour).multiplyScalar(surface.glow);
    const patterned = surface.pattern !== "plain";
    const spotted = weathered || "GROUND" in defines;
    const material = this.make(
      {
        RICH: "",
        ...(patterned && { PATTERN: "", BUMP: "" }),
        ...(weathered && { WEATHER: "" }),
        ...(surface.coat > 0 && { COAT: "" }),
        ...defines,
      },
      {
        ...own,
        ...(patterned && { pattern: { value: this.patterns.get(surface.pattern) } }),
        ...(spotted && { weather: { value: this.patterns.get("weather") } }),
        firstColour: { value: colourFromHex(surface.colour) },
        secondColour: { value: colourFromHex(surface.secondColour) },
        glowColour: { value: glow },
        veinColour: { value: weathered ? colourFromHex(surface.veinColour) : new Color() },
        patternWay: { value: new Vector4(1 / surface.patternScale, bumpHeight, surface.opacity ** 2, 0) },
        surfaceFinish: { value: new Vector4(surface.roughness, surface.metal, 0, surface.velvet) },
        coat: { value: surface.coat },
        ...(weathered && {
          worn: { value: new Vector3(wear, dirt, moss) },
          grown: { value: new Vector3(frost, scorch, veins) },
        }),
      },
    );
    return surface.opacity < 1 ? asGlass(material, surface.opacity < 0.55) : material;
  }
}

function asGlass(material: ShaderMaterial, thin = true): ShaderMaterial {
  material.transparent = true;
  material.depthWrite = !thin;
  material.side = FrontSide;
  return material;
}
