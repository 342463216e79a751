import { clipEnd, type KivoClip } from "../records/clip.ts";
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

/** A piece that begins with a cut doesn't enter again. */
export function withoutEntrance(clip: KivoClip): KivoClip {
  const { anim, text, shape } = clip;
  return {
    ...clip,
    ...(anim && { anim: { ...anim, in: "none" } }),
    ...(text && { text: { ...text, animIn: "none" } }),
    ...(shape && { shape: { ...shape, drawIn: 0 } }),
  };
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

/**
 * Cuts every clip that `isCut` picks and that has a frame on both sides. Pieces stand where the clip stood. The left
 * ones keep id and link; what is linked with a right one and lies behind the cut goes with it.
 */
export function cutClips(
  clips: readonly KivoClip[],
  isCut: (clip: KivoClip) => boolean,
  frame: number,
  fps: number,
): readonly KivoClip[] {
  const rightLinks = new Map<string, string>();
  const pieces = clips.flatMap((clip) => {
    if (!crosses(clip, frame) || !isCut(clip)) return [clip];
    const [before, after] = [frame - clip.start, clipEnd(clip) - frame];
    if (!isLongEnough(before) || !isLongEnough(after)) return [clip];
    const left = withoutExit({ ...trimTail(clip, -after, fps), fadeOut: 0 });
    const right = withoutEntrance({ ...trimHead(without(clip, "transIn"), before, fps), fadeIn: 0 });
    if (clip.link !== undefined && !rightLinks.has(clip.link)) rightLinks.set(clip.link, newKivoId("l"));
    return [left, { ...right, id: newKivoId("c") }];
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
    return [withoutExit({ ...head, fadeOut: 0 }), { ...withoutEntrance(tail), id: newKivoId("c") }];
  return [head || tail || []].flat();
}
