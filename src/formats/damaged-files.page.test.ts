import { expect, test } from "vitest";
import { damaged } from "../../tests/soak/damage.ts";
import { seededRandom } from "../base/random.ts";
import { renderArtboard } from "../render/artboard/render-artboard.ts";
import { ImageCache } from "../render/image-cache.ts";
import { picturesIn } from "../store/picture-references.ts";
import { pictures } from "../store/pictures.ts";
import { readDesignFile } from "./design-files.ts";

const files = import.meta.glob<string>(
  [
    "../../../shared/corpora/**/*.{svg,psd,psb,pdf}",
    "../../../shared/samples/{odd,broken}/*.{png,jpg,gif,webp,avif,svg,vemble}",
    "../../.build/copies/*",
    "!**/*#*",
  ],
  { query: "?url", import: "default" },
);

const count = Number(import.meta.env.VITE_DAMAGED ?? 0);
const largest = 2 ** 20;
/** Milliseconds for one file, also where others share the processor */
const longest = 30_000;

/** Thousands of damaged files in one page, faster than in the window: VITE_DAMAGED=2000 npm test -- src/formats/damaged */
test.skipIf(!count)(
  "damaged files open and can be drawn, or are refused by a sentence",
  async () => {
    const random = seededRandom(Number(import.meta.env.VITE_SEED ?? 1));
    const kinds = new Map<string, string[]>();
    for (const path of Object.keys(files)) {
      const ending = path.split(".").at(-1)!;
      kinds.set(ending, [...(kinds.get(ending) ?? []), path]);
    }
    const faults: string[] = [];
    let opened = 0;
    const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!;
    for (let number = 0; number < count; number++) {
      const path = pick(pick([...kinds.values()]));
      const whole = new Uint8Array(await (await fetch(await files[path]!())).arrayBuffer());
      if (whole.length > largest) continue;
      const bytes = damaged(whole, random);
      const name = `${number} ${path.split("/").at(-1)}`;
      const begin = performance.now();
      try {
        const { doc } = await readDesignFile(name, new File([bytes as Uint8Array<ArrayBuffer>], name));
        const [board] = doc.artboards;
        const scale = 300 / Math.max(board!.width, board!.height);
        await renderArtboard(doc, board!, new ImageCache(), {
          scale,
          onProblem: ({ kind, message }) => kind === "error" && faults.push(`${name}: ${message}`),
        });
        opened++;
        pictures.giveBack(picturesIn(doc));
      } catch (error) {
        const { message } = error as Error;
        if (!/^[“A-Z0-9].*\.$/.test(message) || error instanceof TypeError || error instanceof RangeError)
          faults.push(`${name}: ${(error as Error).stack?.slice(0, 400)}`);
      }
      const time = performance.now() - begin;
      if (time > longest) faults.push(`${name}: takes ${(time / 1000).toFixed(1)} s`);
      if (number % 50 === 49) console.log(`${number + 1} files, ${opened} opened\n${faults.join("\n")}`);
    }
    expect(faults).toEqual([]);
  },
  3_000_000,
);
