import { clipEnd, type KivoClip } from "../records/clip.ts";
import type { TextContent } from "../records/contents.ts";
import { newKivoId } from "../records/ids.ts";
import { crosses, isBefore, isLongEnough, overlaps, trimHead, trimTail } from "./edges.ts";

type Optional = "transIn" | "link" | "parent" | "anim" | "reverse" | "label";

/** The same record when it has none of the fields. */
export function without(clip: KivoClip, ...fields: readonly Optional[]): KivoClip {
  if (!fields.some((field) => field in clip)) return clip;
  const left = { ...clip };
  for (const field of fields) delete left[field];
  return left;
}

/**
 * The rest of a clip that was cut open, so many frames behind its start. It doesn't enter again; what is being typed or
 * drawn goes on, so do snow, waves and turns: `in` tells how long they have been there. Several bursts are spread over
 * each piece anew.
 */
function restOf(clip: KivoClip, frames: number, fps: number): KivoClip {
  const rest = withoutEntrance(trimHead(without(clip, "transIn"), frames, fps));
  const { text, shape, title3d, particles } = clip;
  const seconds = clip.in + frames / fps;
  if (text) return { ...rest, in: seconds, ...(isBefore(seconds * fps, text.animInLen) && { text }) };
  if (shape)
    return isBefore(seconds * fps, shape.drawIn) ? { ...rest, in: seconds, shape } : { ...rest, in: 0 };
  const bursts = particles?.emitter?.burst ? particles.emitter.bursts : 1;
  return title3d || (particles && bursts <= 1) ? { ...rest, in: seconds } : rest;
}

/** A piece that begins with a cut doesn't enter again. */
export function withoutEntrance(clip: KivoClip): KivoClip {
  const { anim, text, shape } = clip;
  return {
    ...clip,
    ...(anim && { anim: { ...anim, in: "none" } }),
    ...(text && { text: textWithoutEntrance(text) }),
    ...(shape && { shape: { ...shape, drawIn: 0 } }),
  };
}

/** "Wave" is no entrance. Some others leave a caret or a marker, or a plate that closes again: these have come in. */
function textWithoutEntrance(text: TextContent): TextContent {
  const { animIn, animOut, bgColor } = text;
  if (animIn === "none" || animIn === "wave") return text;
  const leavesSomething =
    animIn === "typewriter" || animIn === "highlight" || (bgColor && animOut !== "none");
  return leavesSomething ? { ...text, animInLen: 0 } : { ...text, animIn: "none" };
}

/** A piece that ends with a cut doesn't leave there. */
export function withoutExit(clip: KivoClip): KivoClip {
  const { anim, text, shape } = clip;
  return {
    ...clip,
    ...(anim && { anim: { ...anim, out: "none" } }),
    ...(text && { text: { ...text, animOut: "none" } }),
    ...(shape && { shape: { ...shape, drawOut: 0 } }),
  };
}

/** For a piece or a copy. The third character stays: a scribble's lines hang on it. */
export function newPieceId({ id }: KivoClip): string {
  const fresh = newKivoId("c");
  return fresh.slice(0, 2) + (id[2] ?? fresh[2]) + fresh.slice(3);
}

/**
 * Cuts every clip that `isCut` picks and that has a frame on both sides. Pieces stand where the clip stood. The left
 * ones keep id and link; what is linked with a right one and lies behind the cut goes with it. Of a child that is cut
 * with its parent, the right piece follows the right one.
 */
export function cutClips(
  clips: readonly KivoClip[],
  isCut: (clip: KivoClip) => boolean,
  frame: number,
  fps: number,
): readonly KivoClip[] {
  const isOpened = (clip: KivoClip) =>
    crosses(clip, frame) &&
    isCut(clip) &&
    isLongEnough(frame - clip.start) &&
    isLongEnough(clipEnd(clip) - frame);
  const rightIds = new Map(clips.filter(isOpened).map((clip) => [clip.id, newPieceId(clip)]));
  const rightLinks = new Map<string, string>();
  const pieces = clips.flatMap((clip) => {
    const id = rightIds.get(clip.id);
    if (id === undefined) return [clip];
    const left = withoutExit({ ...trimTail(clip, frame - clipEnd(clip), fps), fadeOut: 0 });
    const head = frame - clip.start;
    const right = { ...restOf(clip, head, fps), fadeIn: 0 };
    const parent = clip.parent !== undefined && rightIds.get(clip.parent);
    if (clip.link !== undefined && !rightLinks.has(clip.link)) rightLinks.set(clip.link, newKivoId("l"));
    return [left, { ...right, id, ...(parent && { parent }) }];
  });
  if (rightLinks.size === 0) return pieces;
  return pieces.map((clip) => {
    const link = clip.link !== undefined && !isBefore(clip.start, frame) && rightLinks.get(clip.link);
    return link ? { ...clip, link } : clip;
  });
}

/** What is left of a clip once a range is taken out of it: nothing, one piece or two. */
export function takeOut(clip: KivoClip, from: number, to: number, fps: number): readonly KivoClip[] {
  if (!overlaps(clip, from, to)) return [clip];
  const before = from - clip.start;
  const after = clipEnd(clip) - to;
  const head = isLongEnough(before) && trimTail(clip, from - clipEnd(clip), fps);
  const tail = isLongEnough(after) && trimHead(without(clip, "transIn"), to - clip.start, fps);
  if (head && tail)
    return [
      withoutExit({ ...head, fadeOut: 0 }),
      { ...restOf(clip, to - clip.start, fps), id: newPieceId(clip) },
    ];
  return [head || tail || []].flat();
}
