import { readColourText } from "../../base/colour.ts";
import type { Design, Point } from "../../design/records/index.ts";
import type { Board } from "../board/types.ts";

/** Opens the colour picker beside a point of the board; each colour shows at once, a whole drag is one step. */
export function chooseColour(
  { element, editor }: Board,
  at: Point,
  colour: string,
  apply: (colour: string) => Design,
): void {
  const place = element();
  // The one before lies there still: a picker never says that it was closed.
  place?.querySelector(":scope > .vm3-board-colour")?.remove();
  const input = document.createElement("input");
  input.type = "color";
  input.className = "vm3-board-colour vm3-canvas-ui";
  input.ariaLabel = "Colour";
  input.value = readColourText(colour) ?? "#ffffff";
  input.style.left = `${at.x}px`;
  input.style.top = `${at.y}px`;
  let changing = false;
  input.addEventListener("input", () => {
    if (!changing) editor.checkpoint();
    changing = true;
    editor.live(apply(input.value));
  });
  input.addEventListener("change", () => {
    changing = false;
    editor.commit(apply(input.value));
  });
  place?.append(input);
  input.click();
}
