/*
 * Shows one clearing in four groups that vary the sky, the backdrop, the weather and the quality
 * tier. The backdrops are drawn without objects, so that nothing hides the distance, and alternate
 * between 10 and 18.2 o'clock. Only the last group names a tier and keeps the full number of
 * samples; the others use the low tier of shot and 8 samples to be quick.
 */
import { backdropOptions, skyOptions, weatherOptions } from "../../model/records/index.ts";
import { qualityTierLabels, qualityTierOrder } from "../quality/tiers.ts";
import { clearing, shot } from "./sample-scene.ts";

const small = { width: 780, height: 440 };

/** Every sky, backdrop, weather and tier, over one clearing */
export default [
  ...skyOptions.map(({ value: sky, label }) =>
    shot(`Sky: ${label}`, {
      ...small,
      scene: clearing({ sky, timeOfDay: sky === "auto" ? 9 : 16 }),
      samples: 8,
    }),
  ),
  ...backdropOptions.slice(1, -1).map(({ value: backdrop, label }, index) =>
    shot(`Backdrop: ${label}`, {
      ...small,
      scene: { ...clearing({ backdrop, timeOfDay: index % 2 ? 18.2 : 10 }), objects: [] },
      samples: 8,
    }),
  ),
  ...weatherOptions.slice(1).map(({ value: weather, label }) =>
    shot(`Weather: ${label}`, {
      ...small,
      scene: clearing({ weather, timeOfDay: 15 }),
      time: 4,
      samples: 8,
    }),
  ),
  ...qualityTierOrder.map((tier) =>
    shot(`Tier: ${qualityTierLabels[tier]}`, { ...small, scene: clearing({ timeOfDay: 16.5 }), tier }),
  ),
];
