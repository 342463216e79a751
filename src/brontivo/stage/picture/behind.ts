import { type IUniform, type Texture, Vector4 } from "three";

/** How far away the kept picture is at each pixel, for what is drawn over it: water has a bed, smoke no hard edges. */
export function createBehindUniforms() {
  return {
    stillDepth: { value: null as Texture | null },
    /** From drawn pixels to the depth picture, near and far plane */
    stillWay: { value: new Vector4(1, 1, 0.05, 2000) },
  } satisfies Record<string, IUniform>;
}

export type BehindUniforms = ReturnType<typeof createBehindUniforms>;

export const behindCode = /* glsl */ `
uniform highp sampler2D stillDepth;
uniform vec4 stillWay;
/** Metres along the view */
float behind() {
  float d = texture(stillDepth, gl_FragCoord.xy * stillWay.xy).r * 2.0 - 1.0;
  return 2.0 * stillWay.z * stillWay.w / (stillWay.w + stillWay.z - d * (stillWay.w - stillWay.z));
}
`;
