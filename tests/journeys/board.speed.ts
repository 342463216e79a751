import { readFileSync } from "node:fs";
import { layerBlendModes } from "../../src/design/blend-modes.ts";
import { designFromArtboards } from "../../src/design/document.ts";
import { defaultDropShadow, defaultStroke } from "../../src/design/layer-effects.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import type { BlendMode, Design, LayerPatch } from "../../src/design/records/index.ts";
import { defaultBevel } from "../../src/render/effects/bevel-options.ts";
import type { Figure } from "../bench/figure.ts";
import { frames, share } from "../hand/frames.ts";
import { openDesign } from "../hand/open-design.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

type Point = readonly [x: number, y: number];

async function withDesign<Result>(
  design: Design,
  work: (studio: Studio, at: (x: number, y: number) => Point) => Promise<Result>,
) {
  const studio = await openStudio();
  try {
    await openDesign(studio, design);
    const page = (await studio.page.locator(".vm3-page").first().boundingBox())!;
    return await work(studio, (x, y) => [page.x + page.width * x, page.y + page.height * y]);
  } finally {
    await studio.close();
  }
}

/** 200 layers on 10 artboards */
function catalogue(): Design {
  const colours = ["#c94a70", "#2f6f73", "#e8c15a"];
  const layers = (page: number) =>
    Array.from({ length: 20 }, (_, place) => {
      const box = { x: 5 + (place % 4) * 23, y: 4 + Math.floor(place / 4) * 19, w: 20, h: 15, z: place * 10 };
      const id = `${page}-${place}`;
      if (place % 5 === 4) return createLayer("text", { ...box, id, text: "Step inside", fontSize: 40 });
      const shape = (["rect", "ellipse", "star"] as const)[place % 3]!;
      return createLayer("shape", { ...box, id, shape, background: colours[place % 3]! });
    });
  return designFromArtboards(
    Array.from({ length: 10 }, (_, page) => ({
      name: `Page ${page + 1}`,
      width: 1080,
      height: 1350,
      background: "#f7efe4",
      layers: layers(page),
    })),
  );
}

const writing = (fields: LayerPatch): Design =>
  designFromArtboards([
    {
      name: "Page",
      width: 1600,
      height: 2000,
      background: "#f7efe4",
      layers: [createLayer("text", { id: "text", x: 10, y: 10, w: 80, h: 60, color: "#17313a", ...fields })],
    },
  ]);

const typing = (fields: LayerPatch) => () =>
  withDesign(writing(fields), async (studio, at) => {
    await studio.press(at(0.5, 0.12), { times: 2 });
    await studio.key("ArrowRight");
    const times = await frames(studio, ["keydown"], async () => {
      for (const letter of "and the lamps were lit one by one") {
        await studio.type(letter);
        await studio.page.waitForTimeout(30);
      }
    });
    return share(times, 0.5);
  });

/** A cover beside twelve pages that show it in four corners, or show as much of their own */
function besideMockups(live: boolean): Design {
  const [cover, ...others] = catalogue().artboards;
  const corners = [8, 12, 92, 4, 92, 96, 8, 88];
  const quad = [0, 2, 4, 6].map((place) => ({ x: corners[place]!, y: corners[place + 1]! }));
  const box = { x: 10, y: 10, w: 80, h: 80, fit: "fill", quad } as const;
  const mockup = createLayer("image", { ...box, smart: { boardID: cover!.id, part: "front" } });
  const pages = Array.from({ length: 12 }, (_, place) => ({
    ...others[0]!,
    name: `Mockup ${place + 1}`,
    layers: live ? [{ ...mockup, id: `mockup-${place}` }] : others[place % others.length]!.layers,
  }));
  const design = designFromArtboards([cover!, ...pages]);
  const [first] = design.artboards;
  const linked = (layer: Design["artboards"][0]["layers"][0]) =>
    layer.smart ? { ...layer, smart: { ...layer.smart, boardID: first!.id } } : layer;
  return {
    ...design,
    artboards: design.artboards.map((board) => ({ ...board, layers: board.layers.map(linked) })),
  };
}

/** Frames while one of 50 photos of 1800 × 1350, each in the next of these modes, is dragged at 100 % */
async function dragPhotos(modes: readonly BlendMode[]): Promise<number[]> {
  const studio = await openStudio();
  try {
    const picture = new Blob([readFileSync(await makePhoto(studio, 1800, 1350))], { type: "image/jpeg" });
    const layers = Array.from({ length: 50 }, (_, place) =>
      createLayer("image", {
        ...{ id: `photo-${place}`, assetID: "photo", fit: "cover", w: 90, h: 90, z: place * 10 },
        ...{ x: (place * 37) % 10, y: (place * 53) % 10, locked: place !== 25 },
        blendMode: modes[place % modes.length]!,
      }),
    );
    const design = {
      ...designFromArtboards([{ name: "Page", width: 2000, height: 1500, background: "#f7efe4", layers }]),
      assets: { photo: { id: "photo", src: `picture:${"0".repeat(32)}` } },
    };
    await openDesign(studio, design, "Photos", async () => picture);
    await studio.key("Control+1");
    // All 50 are drawn sharp first.
    await studio.page.waitForTimeout(3000);
    const { mouse } = studio.page;
    await mouse.move(800, 500);
    // Nobody presses sooner after coming there.
    await studio.page.waitForTimeout(300);
    const times = await frames(studio, ["pointermove"], async () => {
      await mouse.down();
      for (let step = 0; step < 100; step++) {
        await mouse.move(810 + 60 * Math.sin(step / 10), 510 + step / 4);
        await studio.page.waitForTimeout(12);
      }
    });
    await mouse.up();
    return times;
  } finally {
    await studio.close();
  }
}

/** Milliseconds from the end of a zoom to 100 % until 16 large layers with slow effects don't get sharper any more */
function sharpening(): Promise<number> {
  const effects = { dropShadow: defaultDropShadow, stroke: defaultStroke, bevel: defaultBevel };
  const layers = Array.from({ length: 16 }, (_, place) =>
    createLayer("shape", {
      ...{ id: `star-${place}`, x: (place * 37) % 60, y: (place * 53) % 70, w: 38, h: 26, z: place * 10 },
      ...{ shape: "star", background: "#c94a70", effects },
    }),
  );
  const page = { name: "Page", width: 3000, height: 2250, background: "#f7efe4", layers };
  return withDesign(designFromArtboards([page]), async (studio) => {
    await studio.page.waitForTimeout(3000);
    await studio.evaluate(() => {
      const seen = { last: 0 };
      Object.assign(globalThis, { seen });
      const { drawImage } = CanvasRenderingContext2D.prototype;
      CanvasRenderingContext2D.prototype.drawImage = function (...values: unknown[]) {
        if (this.canvas.closest(".vm3-page")) seen.last = performance.now();
        return Reflect.apply(drawImage, this, values);
      };
    });
    const start = await studio.evaluate(() => performance.now());
    await studio.key("Control+1");
    await studio.page.waitForTimeout(5000);
    const last = await studio.evaluate(() => (globalThis as unknown as { seen: { last: number } }).seen.last);
    if (last < start) throw new Error("Nothing got sharper.");
    return last - start;
  });
}

let [dragged, draggedPhotos]: (Promise<number[]> | null)[] = [null, null];

const draggingPhotos = () => (draggedPhotos ??= dragPhotos(["multiply", "screen"]));

const dragging = () => (dragged ??= dragOn(catalogue()));

const dragOn = (design: Design) =>
  withDesign(design, async (studio, at) => {
    const { mouse } = studio.page;
    await mouse.move(...at(0.38, 0.3));
    await mouse.down();
    await mouse.move(...at(0.4, 0.32), { steps: 10 });
    const times = await frames(studio, ["pointermove"], async () => {
      for (let step = 0; step < 150; step++) {
        await mouse.move(...at(0.4 + 0.2 * Math.sin(step / 20), 0.32 + step / 400));
        await studio.page.waitForTimeout(8);
      }
    });
    await mouse.up();
    return times;
  });

export default [
  {
    name: "Board: 95 % of frames while one of 200 layers is dragged",
    limit: 16,
    measure: async () => share(await dragging(), 0.95),
  },
  {
    name: "Board: the longest frame of that drag",
    limit: 50,
    measure: async () => share(await dragging(), 1),
  },
  {
    name: "Board: half of the frames while one of 50 multiplied and screened photos is dragged",
    limit: 16,
    measure: async () => share(await draggingPhotos(), 0.5),
  },
  {
    name: "Board: the longest frame of that drag among photos, which is one of the first",
    limit: 100,
    measure: async () => share(await draggingPhotos(), 1),
  },
  {
    name: "Board: half of the frames while one of 50 photos in 15 see-through blend modes is dragged",
    limit: 16,
    measure: async () => share(await dragPhotos(layerBlendModes.filter((mode) => mode !== "normal")), 0.5),
  },
  {
    name: "Board: until 16 large layers with shadow, stroke and bevel are sharp at another zoom",
    limit: 1000,
    measure: sharpening,
  },
  {
    name: "Board: 75 % of frames while a cover is changed beside 12 live mockups",
    // Beside plain pages, with what one mockup now and then may take
    limit: async () => 1.25 * share(await dragOn(besideMockups(false)), 0.75),
    measure: async () => share(await dragOn(besideMockups(true)), 0.75),
  },
  {
    name: "Board: a key press in a title to its picture",
    limit: 16,
    measure: typing({ text: "Glasshouse", fontSize: 120, fontFamily: "Playfair Display" }),
  },
  {
    name: "Board: a key press in 2,000 fitted characters to its picture",
    limit: 30,
    measure: typing({
      text: "The glasshouse stood at the foot of the garden. ".repeat(42),
      fontSize: 40,
      textFit: "fill",
    }),
  },
  {
    name: "Board: 95 % of frames while it pans and zooms",
    limit: 16,
    measure: () =>
      withDesign(catalogue(), async (studio, at) => {
        const times = await frames(studio, ["wheel"], async () => {
          for (let step = 0; step < 60; step++) {
            await studio.wheel(at(0.5, 0.5), [0, step < 30 ? -120 : 120]);
            await studio.wheel(at(0.5, 0.5), [0, 60], ["Control"]);
          }
        });
        return share(times, 0.95);
      }),
  },
  {
    name: "Board: frames with a blank page while it zooms out from 3200 %",
    unit: "frames",
    limit: 0,
    measure: () =>
      withDesign(catalogue(), async (studio, at) => {
        const zoom = async (steps: number, by: number) => {
          for (let step = 0; step < steps; step++) await studio.wheel(at(0.5, 0.5), [0, by]);
        };
        await zoom(25, -120);
        await studio.page.waitForTimeout(1000);
        await studio.evaluate(() => {
          const seen = { frames: 0, blank: 0 };
          Object.assign(globalThis, { seen });
          const board = document.querySelector(".vm3-viewport")!.getBoundingClientRect();
          const isBlank = (page: Element) => {
            const { left, right, top, bottom } = page.getBoundingClientRect();
            if (right < board.left || left > board.right || bottom < board.top || top > board.bottom)
              return false;
            const tiles = [...page.querySelectorAll<HTMLCanvasElement>(".vm3-base canvas")];
            const alpha = (tile: HTMLCanvasElement) =>
              tile.getContext("2d")!.getImageData(tile.width >> 1, tile.height >> 1, 1, 1).data[3];
            return !tiles.length || !tiles.every(alpha);
          };
          const look = () => {
            seen.frames += 1;
            if ([...document.querySelectorAll(".vm3-page")].some(isBlank)) seen.blank += 1;
            requestAnimationFrame(() => setTimeout(look));
          };
          look();
        });
        await zoom(30, 120);
        await studio.page.waitForTimeout(500);
        const seen = await studio.evaluate(
          () => (globalThis as unknown as { seen: { frames: number; blank: number } }).seen,
        );
        if (seen.frames < 10) throw new Error("Too few frames were seen.");
        return seen.blank;
      }),
  },
  {
    name: "Board: changes in the panels while it pans",
    unit: "changes",
    limit: 0,
    measure: () =>
      withDesign(catalogue(), async (studio, at) => {
        await studio.wheel(at(0.5, 0.5), [0, 60], ["Control"]);
        await studio.evaluate(() => {
          const seen = { panels: 0 };
          Object.assign(globalThis, { seen });
          const watch = new MutationObserver((changes) => void (seen.panels += changes.length));
          const everything = { subtree: true, childList: true, attributes: true, characterData: true };
          watch.observe(document.querySelector(".vemble-column")!, everything);
        });
        for (let step = 0; step < 30; step++) await studio.wheel(at(0.5, 0.5), [0, 60], ["Control"]);
        return studio.evaluate(() => (globalThis as unknown as { seen: { panels: number } }).seen.panels);
      }),
  },
] satisfies readonly Figure[];
