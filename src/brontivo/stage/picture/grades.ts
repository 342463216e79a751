import type { Grade as GradeName } from "../../model/records/index.ts";
import type { Grade } from "./film.ts";

const grades: Readonly<Record<GradeName, Omit<Grade, "vignette">>> = {
  none: { multiply: [1, 1, 1], saturation: 1, lift: [0, 0, 0] },
  warm: { multiply: [1.04, 1, 0.92], saturation: 1.05, lift: [0.02, 0.01, 0] },
  cool: { multiply: [0.93, 1, 1.07], saturation: 1, lift: [0, 0.01, 0.03] },
  filmic: { multiply: [1, 0.98, 0.95], saturation: 0.92, lift: [0.025, 0.02, 0.03] },
  noir: { multiply: [1, 1, 1], saturation: 0, lift: [0, 0, 0] },
  vintage: { multiply: [1.06, 1, 0.86], saturation: 0.75, lift: [0.06, 0.05, 0.02] },
  dreamy: { multiply: [1.03, 0.98, 1.05], saturation: 0.9, lift: [0.07, 0.06, 0.09] },
  moody: { multiply: [0.92, 0.96, 1.02], saturation: 0.8, lift: [0, 0, 0.02] },
};

export const gradeOf = (name: GradeName, vignette: number): Grade => ({ ...grades[name], vignette });
