/**
 * How each transition mixes two pictures, by the ids of `TRANSITIONS`. Body of a GLSL function of `uv` and the progress
 * `p`: `A(t)` is the outgoing and `B(t)` the incoming frame at a place, colours multiplied by alpha, the result too.
 */
export const transitionLooks: { readonly [transition: string]: string } = {
  cross: "return mix(A(uv), B(uv), p);",
};
