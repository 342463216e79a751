/*
 * Runs the picture store on pictures painted in the browser itself and checks what it keeps in
 * memory, what it writes as files and what it lets go. Each test makes its own stores, so decoded
 * pictures and references held in memory don't pass from one test to the next. The archive
 * outlasts a store, which is how a second store can stand for a restart. Closing is judged by a
 * bitmap's width, which the platform sets to 0 once it is closed.
 */
import { expect, test } from "vitest";
import { createPictureStore, sizeBeforeCopying } from "./pictures.ts";

function painted(colour: string, width = 8, height = 8): OffscreenCanvas {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  context.fillStyle = colour;
  context.fillRect(0, 0, width, height);
  return canvas;
}

test("equal files are kept once and a painted canvas can be read back before it is encoded", async () => {
  const store = createPictureStore();
  const file = await painted("red").convertToBlob();
  // The slice is another Blob with the same bytes; the reference comes from their SHA-256 alone,
  // so both calls must agree.
  expect(await store.add(file)).toBe(await store.add(file.slice(0, file.size, file.type)));
  const reference = store.addCanvas(painted("blue"));
  expect(store.peek(reference)).not.toBeNull();
  expect((await store.blob(reference)).type).toBe("image/png");
});

test("what a stored record holds opens after a restart, the rest is forgotten", async () => {
  const first = createPictureStore();
  const kept = first.addCanvas(painted("green"));
  const dropped = first.addCanvas(painted("grey"));
  // Only pictures named in the record are written, and this waits for the encoding of the canvas.
  // The other one lives only in the first store's memory.
  await first.keep({ layers: [{ src: kept }] });
  const second = createPictureStore();
  expect((await second.blob(kept)).size).toBeGreaterThan(0);
  await expect(second.blob(dropped)).rejects.toThrow("missing");

  const design = { assets: { a: { src: kept } } };
  first.addHolder(() => [design]);
  // An entry starts with held at 0, so the first sweep only stamps it with 1000. The second comes
  // 99,000 ms later, past the limit of 60,000, and forgets what no holder names.
  first.sweep(1000);
  first.sweep(100_000);
  expect(first.peek(kept)).not.toBeNull();
  expect(first.peek(dropped)).toBeNull();
});

test("what only a closed design shows leaves the memory at once, and its files stay", async () => {
  const store = createPictureStore();
  const file = (colour: string) => painted(colour, 40, 30).convertToBlob();
  const [own, shared] = [await store.add(await file("red")), await store.add(await file("blue"))];
  // This photo has no file yet, so closing must spare its bitmap: it is the only source for the
  // file asked for at the end.
  const unwritten = store.addPhoto(painted("green").transferToImageBitmap());
  const [gone, kept] = [await store.decode(own), await store.decode(shared)];
  store.addHolder(() => [{ src: shared }]);
  store.closed([{ layers: [{ src: own }, { src: shared }, { src: unwritten }] }]);
  expect([gone.width, kept.width]).toEqual([0, 40]);
  expect(await store.decode(own)).toMatchObject({ width: 40 });
  expect((await store.blob(unwritten)).size).toBeGreaterThan(0);
});

test("where memory is short, a large picture that is drawn small is kept small", async () => {
  // Half of the 640,000 bytes counts as room. At four bytes a pixel the whole picture needs
  // 480,000, so a copy of a quarter of each side is kept instead.
  const store = createPictureStore({ budgets: { photos: 4 * 400 ** 2, paint: 0 } });
  const file = await painted("red", 400, 300).convertToBlob();
  const reference = await store.add(file);
  const small = () => 0.1;
  expect(store.peek(reference, small)).toBeNull();
  expect(await store.decode(reference, small)).toMatchObject({ width: 100, height: 75 });
  expect(store.peek(reference, small)).not.toBeNull();
  expect(store.peek(reference, () => 0.5)).toBeNull();
  expect(store.peek(reference)).toBeNull();
  expect(await store.decode(reference)).toMatchObject({ width: 400, height: 300 });
});

test("a picture that is only looked at is let go again, unless it was there before", async () => {
  const store = createPictureStore();
  const reference = await store.add(await painted("red", 40, 30).convertToBlob());
  const widthOf = ({ width }: { width: number }) => Promise.resolve(width);
  expect(await store.look(reference, widthOf)).toBe(40);
  expect(store.peek(reference)).toBeNull();
  // Now the bitmap belongs to the entry, so looking must not close it.
  const picture = await store.decode(reference);
  expect(await store.look(reference, widthOf)).toBe(40);
  expect(store.peek(reference)).toBe(picture);
  expect(picture.width).toBe(40);
});

test("a heavy picture shows the same as a light one, and a broken one is refused", async () => {
  const store = createPictureStore();
  const light = await painted("red", 40, 30).convertToBlob();
  // Zeros after the end of the PNG make the file heavy without changing what it shows.
  const behind = new Uint8Array(5 * 2 ** 20);
  const colourOf = async (file: Blob) =>
    store.look(await store.add(file), async (picture) => {
      const context = new OffscreenCanvas(1, 1).getContext("2d")!;
      context.drawImage(picture, 0, 0);
      return [picture.width, ...context.getImageData(0, 0, 1, 1).data];
    });
  const heavy = new Blob([light, behind], { type: light.type });
  expect(await colourOf(light)).toEqual([40, 255, 0, 0, 255]);
  expect(await colourOf(heavy)).toEqual([40, 255, 0, 0, 255]);
  // Twenty bytes reach only into the PNG header: its signature and width are there, its height is
  // not.
  const broken = new Blob([light.slice(0, 20), behind], { type: light.type });
  await expect(colourOf(broken)).rejects.toThrow();
});

test("a heavy photo shows small at once, as it is, and whole where memory allows", async () => {
  const sides = new OffscreenCanvas(2400, 1600);
  const context = sides.getContext("2d")!;
  for (const [place, colour] of ["red", "lime", "blue"].entries()) {
    context.fillStyle = colour;
    context.fillRect(800 * place, 0, 800, 1600);
  }
  const light = await sides.convertToBlob({ type: "image/jpeg" });
  const photo = new Blob([light, new Uint8Array(5 * 2 ** 20)], { type: light.type });
  const small = () => 0.1;

  const roomy = createPictureStore();
  const reference = await roomy.add(photo);
  const glimpsed: unknown[] = [];
  // The callback runs before the whole picture is decoded, so peek can find only the small copy
  // then.
  const whole = await roomy.decode(reference, small, () => glimpsed.push(roomy.peek(reference, small)));
  expect(glimpsed).toMatchObject([{ width: 600, height: 400 }]);
  expect(whole).toMatchObject({ width: 2400, height: 1600 });
  expect(roomy.peek(reference, small)).toBe(whole);
  expect(roomy.peek(reference, small, true)).toBe(glimpsed[0]);

  const short = createPictureStore({ budgets: { photos: 2400 * 1600, paint: 0 } });
  // Equal bytes give the same reference here, so the one from the other store is used below.
  await short.add(photo);
  const copy = await short.decode(reference, small, () => glimpsed.push("again"));
  expect(glimpsed).toHaveLength(1);
  expect(sizeBeforeCopying(copy)).toEqual({ w: 2400, h: 1600 });
  const read = new OffscreenCanvas(3, 1).getContext("2d")!;
  read.drawImage(copy, 0, 0, 3, 1);
  // Each stripe shrinks to one pixel of four values: red of the first is at 0, green of the second
  // at 5, blue of the third at 10.
  const [r, , , , , g, , , , , b] = read.getImageData(0, 0, 3, 1).data;
  expect(Math.min(r!, g!, b!)).toBeGreaterThan(250);
});
