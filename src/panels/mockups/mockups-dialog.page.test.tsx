import { expect, test } from "vitest";
import { named, show } from "../../../tests/page/show.tsx";
import { designFromArtboards } from "../../design/document.ts";
import { context2D } from "../../render/canvas.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { MockupsDialog } from "./mockups-dialog.tsx";

test("a mockup that is taken right after another artboard was chosen shows that one", async () => {
  const page = { width: 600, height: 900 };
  const doc = designFromArtboards([
    { ...page, name: "Red", background: "#ff0000" },
    { ...page, name: "Blue", background: "#0000ff" },
  ]);
  const taken: [string, HTMLCanvasElement][] = [];
  show(
    <MockupsDialog
      doc={doc}
      images={new ImageCache()}
      initialBoard={doc.artboards[0]!.id}
      onClose={() => undefined}
      onDownload={(canvas, name) => taken.push([name, canvas])}
      onAdd={() => undefined}
    />,
  );
  const download = named<HTMLButtonElement>("Download PNG");
  await expect.poll(() => download.disabled).toBe(false);
  const choice = named<HTMLSelectElement>("Artboard");
  choice.value = doc.artboards[1]!.id;
  choice.dispatchEvent(new Event("change", { bubbles: true }));
  await expect
    .poll(() => {
      download.click();
      return taken.length;
    })
    .toBeGreaterThan(0);
  const [[name, canvas]] = taken as [[string, HTMLCanvasElement]];
  expect(name).toBe("Blue Paperback");
  const [red, , blue] = context2D(canvas).getImageData(1000, 700, 1, 1).data;
  expect(blue).toBeGreaterThan(red!);
});
