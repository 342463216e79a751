import { answerRequests } from "../../../base/worker-pool.ts";
import type { TintedMask } from "../../../render/selection/tinted-mask.ts";
import { type FloodTask, flood } from "./flood.ts";

answerRequests(
  (task: FloodTask): TintedMask | null => flood(task),
  (filled) => (filled ? [filled.data.buffer] : []),
);
