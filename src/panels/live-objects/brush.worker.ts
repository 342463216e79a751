import { answerRequests } from "../../base/worker-pool.ts";
import {
  type ArtBrushSettings,
  type BrushedPath,
  type BrushSources,
  brushPaths,
} from "../../design/art-brushes/brush-layers.ts";

export interface BrushTask {
  readonly sources: BrushSources;
  readonly settings: ArtBrushSettings;
}

answerRequests<BrushTask, BrushedPath[]>(({ sources, settings }) => brushPaths(sources, settings));
