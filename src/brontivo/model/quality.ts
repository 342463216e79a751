/** From the quickest picture to the finest */
export type QualityName = "low" | "balanced" | "high" | "ultra";

/** All numbers that the picture and the generators read; their values are fixed for each name. */
export interface QualityTier {
  readonly tier: QualityName;
  /** The highest ratio of drawn to screen pixels */
  readonly pixelRatio: number;
  /** Side of the shadow map in pixels, 0 for no shadows */
  readonly shadows: number;
  readonly softShadows: boolean;
  /** Lamps and spotlights, besides the sun, that may cast shadows */
  readonly shadowLights: number;
  readonly ao: boolean;
  readonly dof: boolean;
  readonly bloom: boolean;
  readonly antialias: "fxaa" | "msaa" | "none";
  /** Most blades of a patch or landscape */
  readonly grassBudget: number;
  /** Factor on the segments of made shapes */
  readonly segmentScale: number;
  readonly characterSegments: number;
  /** Cells a side that are drawn of a landscape; its heights never depend on it. */
  readonly terrainResolution: number;
  readonly terrainTexture: number;
  readonly particles: number;
  readonly envMap: boolean;
  readonly physical: boolean;
  readonly maxFps: number;
}

/** What is drawn at the moment: the tier, lowered by as much as keeps the picture moving */
export interface EffectiveQuality extends QualityTier {
  /** Drawn pixels for each one of the page */
  readonly dpr: number;
}
