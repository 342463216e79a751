import type { Design } from "../../design/records/index.ts";

/** Stand in a new text until something is typed over them. */
export const newWords = "Your words";

/** The last step brought the text, and nothing was written in it yet. */
export function isNewText(id: string, text: string | undefined, before: Design | undefined): boolean {
  return (
    text === newWords && !before?.artboards.some(({ layers }) => layers.some((layer) => layer.id === id))
  );
}
