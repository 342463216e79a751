import { expect, test } from "vitest";
import { show } from "../../../tests/page/show.tsx";
import { pictures } from "../../store/pictures.ts";
import { UploadPicture } from "./upload-picture.tsx";

test("an upload that is scrolled to late shows, though the store has forgotten it meanwhile", async () => {
  const canvas = new OffscreenCanvas(20, 30);
  canvas.getContext("2d")!.fillRect(0, 0, 20, 30);
  const src = await pictures.add(await canvas.convertToBlob());
  await pictures.keep([src]);
  const list = show(
    <div style={{ height: 100, overflow: "auto" }}>
      <div style={{ height: 20_000 }} />
      <UploadPicture src={src} />
    </div>,
  );
  const picture = list.querySelector("img")!;
  await expect.poll(() => picture.src).toMatch(/^blob:/);
  expect(picture.complete && picture.naturalWidth > 0).toBe(false);
  const now = performance.now();
  for (const later of [0, 61_000]) pictures.sweep(now + later);
  picture.scrollIntoView();
  await expect.poll(() => picture.naturalWidth).toBe(20);
});
