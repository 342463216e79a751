/** What the bins put on a drag, each with the effect "copy"; the value is the id of the thing. */
export const dragTypes = {
  media: "application/x-kivo-media",
  title: "application/x-kivo-title",
  transition: "application/x-kivo-transition",
  effect: "application/x-kivo-effect",
} as const;
