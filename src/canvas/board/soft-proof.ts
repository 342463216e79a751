import { preparePrintTables, printConditionById, softProofPixels } from "../../formats/print-colour/index.ts";
import type { ToolOptionSet } from "../editor/tool-options.ts";

/** How the board shows pixels other than they are */
export interface Appearance {
  /** Changes with all that changes its colours */
  readonly key: string;
  change(image: ImageData): void;
}

const ready = new Set<string>();

/** Null without a proof, and until its tables are made: `onReady` tells of that. */
export function softProofOf(
  { proof, gamutWarning }: Pick<ToolOptionSet, "proof" | "gamutWarning">,
  onReady: () => void,
): Appearance | null {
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
    change: ({ data }) => softProofPixels(data, condition, gamutWarning),
  };
}
