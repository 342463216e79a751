import { createEmitter } from "../../../base/emitter.ts";
import { fontSet } from "./font-set.ts";

const changes = createEmitter<[families: ReadonlySet<string>]>();
let generation = 0;

/** Grows whenever text may measure differently than before; whatever remembers a measure keeps it beside. */
export const fontGeneration = (): number => generation;

/** Told after faces of these families have arrived; text in other families measures as before. */
export const onFontsChanged = changes.on;

export function announceFonts(families: ReadonlySet<string>): void {
  generation += 1;
  changes.emit(families);
}

/** The page loads a face when a text first needs it, so that one drawn at once may show a stand-in until then. */
fontSet()?.addEventListener("loadingdone", ({ fontfaces }) => {
  if (fontfaces.length) announceFonts(new Set(fontfaces.map((face) => face.family.replace(/^"|"$/g, ""))));
});
