import type { QualityName } from "../../model/quality.ts";

export interface GraphicsInfo {
  /** Empty when the platform doesn't tell */
  readonly renderer: string;
  readonly vendor: string;
  /** No hardware acceleration */
  readonly software: boolean;
  readonly maxTexture: number;
  readonly cores: number;
  /** Gigabytes */
  readonly memory: number;
  readonly tier: QualityName;
  /** A short sentence for the user */
  readonly reason: string;
}

/** What a computer says of itself, before a tier is chosen */
export type GraphicsFacts = Omit<GraphicsInfo, "software" | "tier" | "reason"> & {
  readonly context: boolean;
};

const softwareNames = /swiftshader|llvmpipe|softpipe|basic render|microsoft basic|software/;

/** The first that fits holds. */
const rules: readonly (readonly [names: RegExp, tier: QualityName, reason: string])[] = [
  [/rtx ?[45]0|rx ?7900|rx ?9070/, "ultra", "Very fast graphics"],
  [
    /apple m[2-9]|apple m1 ?(pro|max|ultra)|rtx ?[2-9]0|rtx ?[2-9]\d{3}|radeon rx ?[67]\d{3}|radeon pro w|arc ?a7/,
    "high",
    "Fast dedicated graphics",
  ],
  [/apple/, "high", "Apple silicon"],
  [/gtx ?(9|10|16)|rx ?[45]\d0|radeon pro|quadro|\barc\b/, "balanced", "Capable dedicated graphics"],
  [
    /intel.*u?hd ?(graphics)? ?[4-6]\d\d|intel\(r\) hd|gma|mali|adreno|powervr|radeon\(tm\) r[4-7]|vega ?[3-8]\b/,
    "low",
    "Older integrated graphics",
  ],
  [/iris|uhd|intel/, "balanced", "Integrated graphics"],
];

export function chooseTier(facts: GraphicsFacts): GraphicsInfo {
  const { context, ...told } = facts;
  const name = facts.renderer.toLowerCase();
  const software = !context || softwareNames.test(name);
  const rule = rules.find(([names]) => names.test(name));
  let tier: QualityName = software ? "low" : (rule?.[1] ?? "balanced");
  let reason = software ? "No graphics acceleration (software rendering)" : (rule?.[2] ?? "Typical graphics");
  if (!software && (facts.memory <= 4 || facts.cores <= 2)) {
    tier = tier === "high" || tier === "ultra" ? "balanced" : "low";
    reason += ", limited memory";
  }
  if (facts.maxTexture < 8192 && tier !== "low") tier = "balanced";
  return { ...told, software, tier, reason };
}

/** Asks the computer once; never fails. The context is given back at once. */
export function detectGraphics(): GraphicsInfo {
  const machine = globalThis.navigator as (Navigator & { deviceMemory?: number }) | undefined;
  const facts = {
    renderer: "",
    vendor: "",
    maxTexture: 4096,
    cores: machine?.hardwareConcurrency || 4,
    memory: machine?.deviceMemory || 8,
  };
  try {
    const gl = new OffscreenCanvas(8, 8).getContext("webgl2", { powerPreference: "high-performance" });
    if (!gl) return chooseTier({ ...facts, context: false });
    const named = gl.getExtension("WEBGL_debug_renderer_info");
    const told = {
      ...facts,
      maxTexture: Number(gl.getParameter(gl.MAX_TEXTURE_SIZE)),
      renderer: String(gl.getParameter(named ? named.UNMASKED_RENDERER_WEBGL : gl.RENDERER) ?? ""),
      vendor: String(gl.getParameter(named ? named.UNMASKED_VENDOR_WEBGL : gl.VENDOR) ?? ""),
    };
    gl.getExtension("WEBGL_lose_context")?.loseContext();
    return chooseTier({ ...told, context: true });
  } catch {
    return chooseTier({ ...facts, context: false });
  }
}
