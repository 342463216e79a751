/*
 * Sends an image layer out with its picture inside and takes it back through JSON text, then
 * checks which references come in empty and what is refused.
 */
import { expect, test } from "vitest";
import { pictures } from "../../store/pictures.ts";
import { takeInForeignData, withPicturesInside } from "./foreign-data.ts";

test("copied layers carry their pictures; nothing of elsewhere comes in with them", async () => {
  const canvas = new OffscreenCanvas(5, 5);
  canvas.getContext("2d")!.fillRect(0, 0, 3, 3);
  const layer = { kind: "image", src: pictures.addCanvas(canvas), text: "picture: a cat" };
  const text = JSON.stringify(await withPicturesInside([layer]));
  expect(text).toContain('"src":"data:image/png;base64,');

  const [pasted] = (await takeInForeignData(JSON.parse(text))) as (typeof layer)[];
  expect(pasted.text).toBe(layer.text);
  expect((await pictures.decode(pasted.src)).width).toBe(5);
  expect(await takeInForeignData({ src: "https://example.org/a.png" })).toEqual({ src: "" });
  // References of this page mean nothing to others, and others must not use ours.
  expect(await takeInForeignData({ src: layer.src })).toEqual({ src: "" });
  // `JSON.parse` makes `__proto__` an ordinary member; in an object literal it would mean the
  // prototype and leave no such key to find.
  await expect(takeInForeignData(JSON.parse('{"__proto__": 1}'))).rejects.toThrow("unsafe property");
});
