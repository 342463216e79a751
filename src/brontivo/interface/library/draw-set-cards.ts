import { bytesToBase64 } from "../../../base/data-url.ts";
import { type StarterSet, starterSetOptions } from "../../model/records/index.ts";
import { starterSetView } from "../../model/sets/starter-sets.ts";
import { createPhotographer } from "../../stage/capture/photographer.ts";
import { startScene } from "./open-scene.ts";

/** Twice as many pixels as a card shows */
const size = { width: 300, height: 208 };

/** What `npm run art -- sets` writes into files: each set as it opens */
export async function drawSetCards(): Promise<[name: StarterSet, webp: string][]> {
  const photographer = createPhotographer();
  const cards: [StarterSet, string][] = [];
  for (const { value } of starterSetOptions.slice(1)) {
    const { scene } = startScene(value);
    const orbit = starterSetView(value)!;
    const wish = {
      ...size,
      eye: { orbit },
      time: 1.3,
      tier: "high",
      samples: 32,
      type: "image/webp",
    } as const;
    const picture = await photographer.take(scene, wish);
    cards.push([value, bytesToBase64(new Uint8Array(await picture.arrayBuffer()))]);
  }
  photographer.dispose();
  return cards;
}
