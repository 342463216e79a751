/*
 * Tries the viewport in a real page: when it draws and when it rests, where its camera looks, and
 * how it gets over a lost graphics card. Frames come in their own time, so the tests poll for what
 * should happen, and count calls of `drawn` to see frames.
 */
import { afterEach, expect, test, vi } from "vitest";
import {
  defaultCamera,
  defaultLight,
  identityTransform,
  newScene,
  sceneObjectRecord,
  vec3,
} from "../model/records/index.ts";
import { SceneViewport } from "./viewport.ts";

const host = document.createElement("div");
host.style.cssText = "width: 320px; height: 200px; position: relative";
document.body.append(host);
let viewport: SceneViewport;
// Each test makes its own viewport in the shared host, so the last one has to go first.
afterEach(() => viewport.dispose());

const crate = sceneObjectRecord.make({ name: "Crate", assetID: "none", category: "prop" });

test("draws when something changes, refines at rest, and then does nothing", async () => {
  let goesOn = false;
  // Looks at `rests` only after the callback has returned; each frame overwrites the answer of the
  // one before.
  const drawn = vi.fn(() => queueMicrotask(() => (goesOn = !viewport.rests)));
  viewport = new SceneViewport(host, { drawn }, "low", () => "");
  viewport.show({ ...newScene(), objects: [crate] });
  await expect.poll(() => drawn.mock.calls.length).toBeGreaterThan(0);
  await expect.poll(() => viewport.rests).toBe(true);
  const frames = drawn.mock.calls.length;
  // A while in which nothing changes, so one more frame would be one too many.
  await new Promise((done) => setTimeout(done, 300));
  expect(drawn).toHaveBeenCalledTimes(frames);

  viewport.setOrbit({ target: [0, 0.3, 0], yaw: 0, pitch: 0, distance: 4 });
  await expect.poll(() => drawn.mock.calls.length).toBeGreaterThan(frames);
  // The quick frame isn't left as it is.
  expect(goesOn).toBe(true);
  const middle = viewport.project(vec3(0, 0.3, 0))!;
  // The host is 320 by 200 pixels, and the target of the orbit belongs in its middle.
  expect([Math.round(middle.x), Math.round(middle.y)]).toEqual([160, 100]);
  // The camera is only 4 from its target, so a point 9 further on its side lies behind it and has
  // no place in the picture.
  expect(viewport.project(vec3(0, 0.3, 9))).toBeNull();
  expect(viewport.boundsOf(crate.id).max.y).toBeCloseTo(0.6);
});

test("a lamp comes into the frame where it hangs, and nobody looks through a camera that is gone", async () => {
  viewport = new SceneViewport(host, {}, "low", () => "");
  const lamp = {
    ...defaultLight("Lamp", "lamp"),
    transform: { ...identityTransform(), position: vec3(6, 2, 1) },
  };
  const camera = defaultCamera("Camera 1");
  const scene = { ...newScene(), objects: [crate], lights: [lamp], cameras: [camera] };
  viewport.show(scene);
  viewport.frame([lamp.id]);
  // The destination is compared, as the camera may still be on its way there.
  expect(viewport.destination.target).toEqual([6, 2, 1]);
  viewport.lookThrough(camera);
  // The same scene without its camera, while the viewport still looks through it.
  viewport.show({ ...scene, cameras: [] });
  expect(viewport.lookingThrough).toBeNull();
});

test("says when the graphics card is lost, and draws all anew when it is back", async () => {
  const available = vi.fn();
  const drawn = vi.fn();
  viewport = new SceneViewport(host, { available, drawn }, "low", () => "");
  viewport.show({ ...newScene(), objects: [crate] });
  await expect.poll(() => drawn.mock.calls.length).toBeGreaterThan(0);
  // This WebGL extension loses and restores the context on demand, as a real loss would.
  const card = viewport.canvas.getContext("webgl2")!.getExtension("WEBGL_lose_context")!;
  card.loseContext();
  await expect.poll(() => available.mock.calls.at(-1)).toEqual([false]);
  // Forgets earlier frames, so that only those after the return count.
  drawn.mockClear();
  card.restoreContext();
  await expect.poll(() => available.mock.calls.at(-1)).toEqual([true]);
  await expect.poll(() => drawn.mock.calls.length).toBeGreaterThan(0);
  const picture = createImageBitmap(await viewport.snapshot(32, 20));
  const pen = new OffscreenCanvas(32, 20).getContext("2d")!;
  pen.drawImage(await picture, 0, 0);
  // Leaves out each fourth byte, the alpha: in an opaque picture it is 255 and would pass even if
  // all were black.
  expect(
    Math.max(...pen.getImageData(0, 0, 32, 20).data.filter((_, index) => index % 4 < 3)),
  ).toBeGreaterThan(90);
});
