import { designCredits, troubleText } from "../design/design-summary.ts";
import type { Artboard, Design } from "../design/records/index.ts";
import { countdownsAt } from "../design/text/bound-text.ts";
import { onPaper, type RenderOptions, renderArtboard } from "../render/artboard/render-artboard.ts";
import type { ImageCache } from "../render/image-cache.ts";
import { encodePicture } from "../store/encode-picture.ts";
import { account } from "./account.ts";
import { plimsaApi } from "./api/plimsa-api.ts";
import type { PostDraft } from "./api/records.ts";
import { PlimsaApiError } from "./api/request.ts";
import { shrinkImageForUpload } from "./api/upload-pictures.ts";

export const mostPictures = 10;
export const longestCaption = 2200;
/** Pixels */
const longestSide = 2048;
const quality = 0.92;

/** What somebody wants to post */
export interface Post {
  readonly design: Design;
  readonly title: string;
  /** In posting order */
  readonly boardIDs: readonly string[];
  readonly draft: Omit<PostDraft, "idempotencyKey">;
}

/** Null for a draft that is finished on the service */
export type PostTime = Date | "now" | null;

export interface PostStep {
  /** "Uploading 2 of 3…" */
  readonly text: string;
  /** Pictures that the service has */
  readonly sent: number;
}

export function fullCaption(design: Design, boardIDs: readonly string[], typed: string, madeWith: boolean) {
  const credits = boardIDs.length ? designCredits(design, boardIDs).map(({ text }) => text) : [];
  const parts = [typed.trim(), credits.join("\n"), madeWith ? "Made in Vemble ✦" : ""];
  return { caption: parts.filter(Boolean).join("\n\n"), credits };
}

export const readTags = (text: string): string[] =>
  text
    .split(",")
    .map((tag) => tag.trim().replace(/^#/, ""))
    .filter(Boolean)
    .slice(0, 10);

/** How the service will cut a picture of this shape, or nothing */
export function cropNote({ width, height }: Pick<Artboard, "width" | "height">): string {
  const ratio = width / height;
  if (ratio < 0.79) return "Taller than 4:5 — Plimsa shows the middle 4:5 in the pellow.";
  return ratio > 1.92 ? "Wider than 1.91:1 — Plimsa crops the sides in the pellow." : "";
}

export const oneKivo = "A Kivo is one picture. Pick a single artboard.";

export function formatWarning(format: PostDraft["format"], boards: readonly Artboard[]): string {
  if (format === "post") return "";
  if (boards.length !== 1) return oneKivo;
  const [{ width, height }] = boards;
  return Math.abs(width / height - 9 / 16) > 0.01
    ? "Kivos are 9:16 (1080 × 1920). This artboard is a different shape, so it will be letterboxed."
    : "";
}

interface PostPicture {
  readonly file: File;
  readonly width: number;
  readonly height: number;
}

interface PictureOptions extends Pick<RenderOptions, "onProblem"> {
  readonly tell?: (text: string) => void;
  /** When they will be seen */
  readonly now?: number;
}

/** Drawn one after another, while those before are encoded on the other cores. */
export async function makePostPictures(
  { design, title, boardIDs }: Post,
  images: ImageCache,
  { tell, ...options }: PictureOptions = {},
): Promise<PostPicture[]> {
  const name = (title || "vemble").replace(/[^\p{L}\p{N}]+/gu, "-").toLowerCase();
  const made: Promise<PostPicture>[] = [];
  for (const [index, id] of boardIDs.entries()) {
    const board = design.artboards.find((artboard) => artboard.id === id);
    if (!board) throw new Error("An artboard of this post was deleted. Pick the artboards again.");
    tell?.(`Rendering ${index + 1} of ${boardIDs.length}…`);
    const scale = Math.min(1, longestSide / Math.max(board.width, board.height));
    const canvas = await renderArtboard(design, board, images, { ...options, scale, ...onPaper(board) });
    const { width, height } = canvas;
    const picture = encodePicture(canvas, { type: "image/jpeg", quality }).then(async (blob) => {
      const file = new File([blob], `${name}-${index + 1}.jpg`, { type: blob.type });
      return { file: await shrinkImageForUpload(file), width, height };
    });
    // Told when all are awaited
    picture.catch(() => undefined);
    made.push(picture);
  }
  return Promise.all(made);
}

interface Attempt {
  readonly post: Post;
  /** Whose post it is: nobody else can go on with it. */
  readonly handle: string | null;
  readonly idempotencyKey: string;
  /** What the countdowns in its pictures say */
  readonly countdowns: string;
  pictures?: readonly PostPicture[];
  made?: { readonly id: string; readonly status: string };
  sent: number;
}

const isSame = (a: Post, b: Post): boolean =>
  a.design === b.design &&
  a.boardIDs.join() === b.boardIDs.join() &&
  JSON.stringify(a.draft) === JSON.stringify(b.draft);

/**
 * Sends posts. One that broke off goes on from there when it is sent again: the service gets no second post, and no
 * picture twice.
 */
export function createPosting(images: ImageCache, tell: (step: PostStep) => void) {
  let attempt: Attempt | null = null;

  return async function submitPost(post: Post, time: PostTime): Promise<void> {
    if (time instanceof Date && !(time.getTime() > Date.now())) throw new Error("Pick a time in the future.");
    const seen = time instanceof Date ? time.getTime() : Date.now();
    const countdowns = countdownsAt(post.design, seen);
    const { handle } = account.get();
    const isOthers = handle !== null && attempt?.handle !== handle;
    if (!attempt || isOthers || attempt.countdowns !== countdowns || !isSame(attempt.post, post)) {
      const idempotencyKey = `vemble_${crypto.randomUUID().replaceAll("-", "")}`;
      attempt = { post, handle, idempotencyKey, countdowns, sent: 0 };
    }
    const running = attempt;
    const say = (text: string) => tell({ text, sent: running.sent });
    say("Getting your artboards ready…");
    if (!running.pictures) {
      const troubled = new Set<string>();
      running.pictures = await makePostPictures(post, images, {
        ...{ tell: say, now: seen },
        // A font that is missing was told of when the design was opened.
        onProblem: ({ kind, layerID }) => kind !== "missing-font" && troubled.add(layerID),
      });
      // Nobody wants her readers to be the first to see it.
      if (troubled.size)
        throw new Error(`${troubleText(post.design, troubled)} Press again to post it as it is.`);
    }
    try {
      await send(running, running.pictures, time, say);
      attempt = null;
    } catch (error) {
      // A post that the service has forgotten can't go on.
      if (error instanceof PlimsaApiError && error.status === 404) attempt = null;
      throw error;
    }
  };
}

async function send(
  running: Attempt,
  pictures: readonly PostPicture[],
  time: PostTime,
  say: (text: string) => void,
): Promise<void> {
  const { post, idempotencyKey } = running;
  say("Writing your post…");
  running.made ??= await plimsaApi.createPost({ ...post.draft, idempotencyKey });
  const { id, status } = running.made;
  for (const [index, { file, width, height }] of pictures.entries()) {
    if (index < running.sent) continue;
    say(`Uploading ${index + 1} of ${pictures.length}…`);
    await plimsaApi.uploadPostMedia(id, file, index, { width, height });
    running.sent = index + 1;
  }
  if (time instanceof Date) {
    say("Scheduling…");
    const zone = Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC";
    await plimsaApi.publishPost(id, time.toISOString(), zone);
  } else if (time === "now") {
    say("Posting…");
    if (status !== "published") await plimsaApi.publishPost(id);
  }
}
