import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { setComputerFonts } from "../../render/text/fonts/computer-fonts.ts";
import { FontPicker } from "./font-picker.tsx";
import "../../kit/tokens.css";

async function openingTime(): Promise<number> {
  setComputerFonts(
    Array.from({ length: 300 }, (_, index) => ({ family: `Face ${index}`, source: "system" })),
  );
  const place = document.createElement("div");
  document.body.append(place);
  const root = createRoot(place);
  flushSync(() => root.render(<FontPicker value="Lora" onChange={() => {}} />));
  const button = place.querySelector("button")!;
  const time = await medianTime(() => {
    flushSync(() => button.click());
    if (!place.querySelector<HTMLElement>(".vm3-font-row")?.offsetHeight)
      throw new Error("No fonts are seen.");
    flushSync(() => button.click());
  }, 9);
  root.unmount();
  place.remove();
  return time;
}

const figures: readonly Figure[] = [
  { name: "the font picker opens with 300 families", limit: 100, measure: openingTime },
];

export default figures;
