import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { showInEditor } from "../../../tests/page/editor.tsx";
import { named } from "../../../tests/page/show.tsx";
import { createLayer } from "../../design/layer-factory.ts";
import { renderArtboard } from "../../render/artboard/render-artboard.ts";
import { sampleDesign } from "../../render/artboard/sample-design.ts";
import { context2D } from "../../render/canvas.ts";
import { SmartMockupsDialog } from "./smart-mockups-dialog.tsx";

test.each([
  ["#1b2f33", true],
  ["#fff3d6", false],
])("a logo in %s can be seen on the dark glass of a phone", async (background, isLit) => {
  const logo = createLayer("shape", { shape: "star", x: 20, y: 20, w: 60, h: 60, background });
  const design = sampleDesign([logo], { width: 400, height: 400, transparent: true });
  const { editor } = showInEditor(<SmartMockupsDialog onClose={() => undefined} />, design);
  await userEvent.click(named("Phone, tilted"));
  await expect.poll(() => named<HTMLButtonElement>("Create mockup").disabled).toBe(false);
  await userEvent.click(named("Create mockup"));
  await expect.poll(() => editor.history.doc.artboards.length).toBe(2);
  const { doc } = editor.history;
  const phone = await renderArtboard(doc, doc.artboards[1]!, editor.images, { scale: 0.5 });
  const [red] = context2D(phone).getImageData(430, 300, 1, 1).data;
  expect(red! > 160).toBe(isLit);
});
