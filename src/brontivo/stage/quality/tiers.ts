/*
 * Holds the settings of the four quality tiers and works out what is left of them when the
 * governor has to save time. A tier gives the full settings; qualityForStep copies them, caps the
 * resolution by the screen and applies the cuts up to the wanted step. usefulSteps runs it for
 * each step to find those that make a difference. The tier tables are never changed.
 */
import type { EffectiveQuality, QualityName, QualityTier } from "../../model/quality.ts";

/** From the quickest to the finest */
export const qualityTierOrder: readonly QualityName[] = ["low", "balanced", "high", "ultra"];

export const qualityTierLabels: Readonly<Record<QualityName, string>> = {
  low: "Light",
  balanced: "Balanced",
  high: "High",
  ultra: "Ultra",
};

export const qualityTiers: Readonly<Record<QualityName, QualityTier>> = {
  low: {
    tier: "low",
    pixelRatio: 1,
    shadows: 0,
    softShadows: false,
    shadowLights: 0,
    ao: false,
    dof: false,
    bloom: false,
    antialias: "fxaa",
    grassBudget: 2500,
    segmentScale: 0.55,
    characterSegments: 12,
    terrainResolution: 72,
    terrainTexture: 256,
    particles: 600,
    envMap: true,
    physical: false,
    maxFps: 30,
  },
  balanced: {
    tier: "balanced",
    pixelRatio: 1.25,
    shadows: 1024,
    softShadows: false,
    shadowLights: 0,
    ao: false,
    dof: true,
    bloom: false,
    antialias: "fxaa",
    grassBudget: 10_000,
    segmentScale: 0.8,
    characterSegments: 16,
    terrainResolution: 128,
    terrainTexture: 512,
    particles: 2000,
    envMap: true,
    physical: false,
    maxFps: 60,
  },
  high: {
    tier: "high",
    pixelRatio: 2,
    shadows: 2048,
    softShadows: true,
    shadowLights: 1,
    ao: true,
    dof: true,
    bloom: true,
    antialias: "msaa",
    grassBudget: 30_000,
    segmentScale: 1,
    characterSegments: 18,
    terrainResolution: 192,
    terrainTexture: 1024,
    particles: 5000,
    envMap: true,
    physical: true,
    maxFps: 60,
  },
  ultra: {
    tier: "ultra",
    pixelRatio: 3,
    shadows: 4096,
    softShadows: true,
    shadowLights: 3,
    ao: true,
    dof: true,
    bloom: true,
    antialias: "msaa",
    grassBudget: 70_000,
    segmentScale: 1.3,
    characterSegments: 24,
    terrainResolution: 256,
    terrainTexture: 2048,
    particles: 10_000,
    envMap: true,
    physical: true,
    maxFps: 120,
  },
};

/** Each step of the governor takes away what the steps below it take, and more. */
export function qualityForStep(tier: QualityTier, step: number, devicePixelRatio: number): EffectiveQuality {
  // The tier's pixelRatio is an upper bound: ultra on a screen of ratio 2 draws at 2, not 3.
  let quality: EffectiveQuality = { ...tier, dpr: Math.min(devicePixelRatio, tier.pixelRatio) };
  if (step >= 1) quality = { ...quality, dpr: Math.max(1, quality.dpr * 0.75) };
  // With dpr at least 1 after step 1, this brings it to exactly 1, whatever the screen.
  if (step >= 2) quality = { ...quality, ao: false, bloom: false, dpr: Math.min(1, quality.dpr) };
  if (step >= 3) {
    // A tier without shadows must not gain them here, so 0 stays 0; 2048 and 4096 shrink to 1024,
    // and balanced keeps its 1024.
    const shadows = tier.shadows ? 1024 : 0;
    quality = { ...quality, shadows, softShadows: false, shadowLights: 0, dof: false };
  }
  if (step >= 4) {
    // Starting from the 1 that step 2 left, dpr becomes 0.75.
    quality = { ...quality, dpr: Math.max(0.6, quality.dpr * 0.75), shadows: 0, antialias: "none" };
  }
  return quality;
}

/** What pictures are made in that have time: one tier finer than the view, up to "High" */
export function captureTier(tier: QualityName): QualityTier {
  // High and ultra stay as they are, so ultra is not lowered to high.
  return qualityTiers[tier === "low" ? "balanced" : tier === "balanced" ? "high" : tier];
}

/** Steps of the governor that change nothing on this tier and screen are left out. */
export function usefulSteps(tier: QualityTier, devicePixelRatio: number): number[] {
  const steps = [0];
  // Comparing as text works because every step spreads the same tier, which keeps the keys in the
  // same order.
  let last = JSON.stringify(qualityForStep(tier, 0, devicePixelRatio));
  for (const step of [1, 2, 3, 4]) {
    const next = JSON.stringify(qualityForStep(tier, step, devicePixelRatio));
    // Each step is compared with the one before it. Balanced on a screen of ratio 1 gives 0, 3 and
    // 4: steps 1 and 2 find dpr at 1 and ao and bloom off already, step 3 takes dof away.
    if (next !== last) steps.push(step);
    last = next;
  }
  return steps;
}
