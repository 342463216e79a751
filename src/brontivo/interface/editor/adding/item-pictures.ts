import { vec3 } from "../../../model/mesh/vectors.ts";
import {
  defaultEnvironment,
  identityTransform,
  lightRecord,
  newScene,
  type SceneDocument,
  type StarterSet,
} from "../../../model/records/index.ts";
import type { CaptureWish, Eye } from "../../../stage/capture/capture-request.ts";
import { createPhotographer, type Photographer } from "../../../stage/capture/photographer.ts";
import type { LibraryItem } from "./catalogue.ts";
import drawn from "./drawn-pictures.json";

/** Where the pictures that come with the studio lie: `npm run art -- items` draws them. */
const addressOf = (key: string): string => `/brontivo-art/items/${pictureFile(key)}`;

/** "char:Elf ranger" is in "char-Elf-ranger.webp". */
export const pictureFile = (key: string): string => `${key.replace(/\W+/g, "-")}.webp`;

/** Addresses of the pictures that are there, by item, for as long as the studio runs */
const ready = new Map<string, string>(drawn.map((key) => [key, addressOf(key)]));
/** What is in sight and has no picture yet, the longest waiting first */
const waiting = new Map<string, { readonly item: LibraryItem; readonly tell: (address: string) => void }>();
let photographer: Photographer | null = null;
let isTaking = false;

/** Twice as many pixels as a card shows */
const size = { width: 144, height: 176 };

export const readyPicture = (key: string): string | undefined => ready.get(key);

export const roomPicture = (set: StarterSet): string => `/brontivo-art/set-${set}.webp`;

/** Pictures are taken one by one, beside the page. Gives the call for a card that is out of sight again. */
export function askForPicture(item: LibraryItem, tell: (address: string) => void): () => void {
  waiting.set(item.key, { item, tell });
  void takeWaiting();
  return () => waiting.delete(item.key);
}

async function takeWaiting(): Promise<void> {
  if (isTaking) return;
  isTaking = true;
  for (const [key, { item, tell }] of waiting) {
    waiting.delete(key);
    try {
      const address = URL.createObjectURL(await takePicture(item, { tier: "low", samples: 8 }));
      ready.set(key, address);
      tell(address);
    } catch {
      // Its card keeps the icon, and asks again when it is next shown.
    }
  }
  isTaking = false;
}

export async function takePicture(
  item: LibraryItem,
  quality: Pick<CaptureWish, "tier" | "samples">,
): Promise<Blob> {
  photographer ??= createPhotographer();
  const posed = portrait(item);
  if (!posed) throw new Error("There is nothing to see of it.");
  const { scene, eye } = posed;
  return photographer.take(scene, { ...size, ...quality, eye, time: 1.3, type: "image/webp" });
}

const studio: SceneDocument = {
  ...newScene("Pictures"),
  environment: {
    ...defaultEnvironment(),
    sky: "custom",
    skyTopHex: "6B5F55",
    skyHorizonHex: "4A4038",
    groundHex: "40372F",
    timeOfDay: 10,
    exposure: 0.9,
    skyLight: 0.9,
    vignette: 0.3,
    fogStart: 100,
    fogEnd: 300,
  },
};

/** From the front left, so that faces don't lie in the shade */
const lamp = lightRecord.make({
  kind: "sun",
  colorHex: "FFE6C6",
  brightness: 0.8,
  transform: { ...identityTransform(), rotation: vec3(-40, -25, 0) },
});

function portrait(item: LibraryItem): { readonly scene: SceneDocument; readonly eye: Eye } | undefined {
  const effect = item.effect?.();
  if (effect) {
    const placed = { ...effect, transform: { ...identityTransform(), position: vec3(0, 1) } };
    const distance = 1.2 + effect.effect.size * 2.6;
    const orbit = { target: [0, 1, 0], yaw: 0.6, pitch: 0.3, distance } as const;
    return { scene: { ...studio, effects: [placed] }, eye: { orbit, field: 28 } };
  }
  const made = item.make?.();
  if (!made) return undefined;
  // From as far as a whole landscape or a sea asks for, it would be lost in the haze.
  const wide = made.terrain?.size ?? Math.max(made.water?.width ?? 0, made.water?.length ?? 0);
  const share = Math.min(1, 16 / wide);
  const scale = wide ? vec3(share, share, share) : made.transform.scale;
  const object = { ...made, transform: { ...made.transform, scale } };
  if (made.character && !item.whole) {
    // A portrait from the knees up: faces tell people apart.
    const tall = made.character.heightCm / 100;
    const orbit = { target: [0, 0.64 * tall, 0], yaw: 0.35, pitch: 0.04, distance: 1.72 * tall } as const;
    return { scene: { ...studio, objects: [object], lights: [lamp] }, eye: { orbit, field: 28 } };
  }
  return { scene: { ...studio, objects: [object] }, eye: { around: object.id } };
}
