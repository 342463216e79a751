import { createKeyedQueue } from "../../../base/queue.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { addressOf } from "../media/address.ts";
import { createStillCache } from "../media/still-cache.ts";
import type { PixelBytes } from "../pictures.ts";

/** Pictures that only the page can read; null when it can't either */
export interface PagePictures {
  still(media: MediaItem, longest: number): Promise<PixelBytes | null>;
  /** By a player that is moved to each picture: a last resort, since it takes many times as long as a decoder. */
  played(media: MediaItem, seconds: number): Promise<ImageBitmap | null>;
}

type Question =
  | { readonly id: number; readonly media: MediaItem; readonly longest: number }
  | { readonly id: number; readonly media: MediaItem; readonly seconds: number };

/** In the worker */
export function askForPictures(port: MessagePort): PagePictures {
  const waiting = new Map<number, (picture: unknown) => void>();
  const stills = new Map<string, Promise<PixelBytes | null>>();
  const unplayable = new Set<string>();
  let last = 0;
  port.onmessage = ({ data }: MessageEvent<{ id: number; picture: unknown }>) => {
    waiting.get(data.id)?.(data.picture);
    waiting.delete(data.id);
  };
  const ask = <Picture>(
    question: { media: MediaItem; longest: number } | { media: MediaItem; seconds: number },
  ) =>
    new Promise<Picture | null>((resolve) => {
      const id = ++last;
      waiting.set(id, resolve as (picture: unknown) => void);
      port.postMessage({ id, ...question } satisfies Question);
    });
  return {
    still(media, longest) {
      const key = addressOf(media);
      const known = stills.get(key);
      if (known !== undefined) return known;
      const coming = ask<PixelBytes>({ media, longest });
      stills.set(key, coming);
      return coming;
    },
    async played(media, seconds) {
      const key = addressOf(media);
      if (unplayable.has(key)) return null;
      const picture = await ask<ImageBitmap>({ media, seconds });
      if (!picture) unplayable.add(key);
      return picture;
    },
  };
}

/** On the page. Answers until the returned call. */
export function answerWithPictures(port: MessagePort): () => void {
  const stills = createStillCache();
  const inOrder = createKeyedQueue();
  const players = new Map<string, Promise<HTMLVideoElement | null>>();

  async function played(media: MediaItem, seconds: number): Promise<ImageBitmap | null> {
    const url = addressOf(media);
    const opening = players.get(url) ?? openPlayer(url);
    players.set(url, opening);
    const player = await opening;
    // Two clips may show the same file.
    return inOrder(url, async () =>
      player && (await moveTo(player, seconds))
        ? createImageBitmap(player, { imageOrientation: "flipY", premultiplyAlpha: "premultiply" })
        : null,
    );
  }

  port.onmessage = async ({ data }: MessageEvent<Question>) => {
    const { id, media } = data;
    const coming = "longest" in data ? stills.get(media, data.longest) : played(media, data.seconds);
    const picture = await coming.catch(() => null);
    const memory = picture && ("data" in picture ? picture.data.buffer : picture);
    port.postMessage({ id, picture }, memory ? [memory] : []);
  };
  return () => {
    port.close();
    for (const opening of players.values())
      void opening.then((player) => {
        player?.removeAttribute("src");
        player?.load();
      });
  };
}

/** Milliseconds that a player gets for its first picture, and for each further one */
const openingPatience = 8000;
const movingPatience = 4000;
const showingPatience = 120;

/** Resolves at the first of these events, or when time is up. */
const hear = (player: HTMLVideoElement, names: readonly string[], patience: number): Promise<void> =>
  new Promise((resolve) => {
    const done = () => {
      clearTimeout(timer);
      for (const name of names) player.removeEventListener(name, done);
      resolve();
    };
    const timer = setTimeout(done, patience);
    for (const name of names) player.addEventListener(name, done);
  });

async function openPlayer(url: string): Promise<HTMLVideoElement | null> {
  const player = document.createElement("video");
  player.muted = true;
  player.preload = "auto";
  player.playsInline = true;
  player.src = url;
  await hear(player, ["loadeddata", "error"], openingPatience);
  return player.readyState >= player.HAVE_CURRENT_DATA && player.videoWidth ? player : null;
}

async function moveTo(player: HTMLVideoElement, seconds: number): Promise<boolean> {
  if (Math.abs(player.currentTime - seconds) > 0.0005) {
    const there = hear(player, ["seeked", "error"], movingPatience);
    // The player says that it has arrived before it shows the picture. In a hidden window it never tells of that one.
    const shown = new Promise((resolve) => player.requestVideoFrameCallback(resolve));
    // Just behind the start of the picture: rounding may not show the one before.
    player.currentTime = seconds + 0.0001;
    await there;
    await Promise.race([shown, new Promise((resolve) => setTimeout(resolve, showingPatience))]);
  }
  return player.readyState >= player.HAVE_CURRENT_DATA;
}
