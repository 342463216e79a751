import { ColourPickerPopover } from "../../../pickers/colour/colour-picker-popover.tsx";
import { editorPickerSwatches } from "../../../pickers/colour/default-swatches.ts";
import type { KivoProject } from "../../model/records/project.ts";
import { useProject } from "../editor/context.ts";

/** How many of the film's colours the picker offers */
const most = 20;

function coloursOf({ clips, background }: KivoProject): readonly string[] {
  const found = new Set<string>();
  for (const { text, shape, solid } of clips) {
    for (const colour of [text?.color, shape?.fill, solid?.color])
      if (colour?.startsWith("#")) found.add(colour.toLowerCase());
    if (found.size >= most) break;
  }
  return [...found.add(background.toLowerCase())];
}

/** The studio's picker, for every colour of the editor */
export const FilmColourPicker = () => (
  <ColourPickerPopover
    scope=".kv-editor"
    designColours={useProject(coloursOf)}
    swatches={editorPickerSwatches}
  />
);
