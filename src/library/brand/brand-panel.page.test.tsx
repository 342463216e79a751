/*
 * Presses a colour's remove button straight after typing into its field, with the panel shown in
 * an editor.
 */
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { named } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { addKit, brandKits } from "./brand-kits.ts";
import { BrandPanel } from "./brand-panel.tsx";

test("a colour whose code was just typed can be taken away by one press", async () => {
  await addKit();
  const page = { name: "Page", width: 500, height: 500, background: "#ffffff" };
  showInEditor(<BrandPanel />, designFromArtboards([page]));
  const colours = () => brandKits.get().kits[0].colours;
  // The rest without the first colour, noted before anything is typed.
  const [, ...others] = colours();
  await userEvent.fill(named("Hex of colour 1"), "#112233");
  // Pressing also leaves the field, so the typed code and the removal arrive in close succession.
  await userEvent.click(named("Remove colour"));
  expect(colours()).toEqual(others);
});
