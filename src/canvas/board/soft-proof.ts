import { preparePrintTables, printConditionById, softProofPixels } from "../../formats/print-colour/index.ts";
import type { ToolOptionSet } from "../editor/tool-options.ts";

/** How the board shows the colours of a press */
export interface SoftProof {
  /** Changes with all that changes its colours */
  readonly key: string;
  change(pixels: Uint8ClampedArray): void;
}

const ready = new Set<string>();

/** Null without a proof, and until its tables are made: `onReady` tells of that. */
export function softProofOf(
  { proof, gamutWarning }: Pick<ToolOptionSet, "proof" | "gamutWarning">,
  onReady: () => void,
): SoftProof | null {
  if (!proof) return null;
  const condition = printConditionById(proof);
  if (!ready.has(condition.id)) {
    preparePrintTables(condition).then(
      () => {
        ready.add(condition.id);
        onReady();
      },
      () => undefined,
    );
    return null;
  }
  return {
    key: condition.id + (gamutWarning ? " warned" : ""),
    change: (pixels) => softProofPixels(pixels, condition, gamutWarning),
  };
}
