import { type ClipKind, type KivoClip, newClip } from "../records/clip.ts";
import { defaultText, type TextContent } from "../records/contents.ts";
import { type ClipTransform, createTransform } from "../records/transform.ts";

/** Clip fields that a template sets; a transform needs only what differs. */
export type PartFields = Partial<
  Omit<KivoClip, "id" | "track" | "kind" | "start" | "length" | "transform">
> & {
  readonly transform?: Partial<ClipTransform>;
};

/** A clip of a template, from the point where the template begins */
export interface TemplatePart {
  readonly kind: ClipKind;
  /** 0 is the lowest track that the template takes. */
  readonly layer: number;
  readonly start: number;
  readonly length: number;
  readonly extra: PartFields;
}

export const makeTemplatePart = (
  kind: ClipKind,
  layer: number,
  start: number,
  length: number,
  extra: PartFields = {},
): TemplatePart => ({ kind, layer, start, length, extra });

/** A title's clip is called by the first line of its text. */
export const nameOfWords = (text: string): string =>
  text.trimStart().split("\n", 1)[0].slice(0, 28) || "Title";

export const textPart = (fields: Partial<TextContent>): PartFields => ({
  text: { ...defaultText(), ...fields },
  name: nameOfWords(fields.text ?? ""),
});

export const atPosition = (x: number, y: number): PartFields => ({ transform: { x, y } });

/** A text at a place, in pixels from the middle of the frame */
export const makeTextPart = (
  layer: number,
  start: number,
  length: number,
  { x = 0, y = 0, ...fields }: Partial<TextContent> & { readonly x?: number; readonly y?: number },
): TemplatePart =>
  makeTemplatePart("text", layer, start, length, { ...textPart(fields), ...atPosition(x, y) });

export const layersOf = (parts: readonly TemplatePart[]): number =>
  Math.max(...parts.map((part) => part.layer)) + 1;

export const clipOfPart = ({ kind, start, length, extra }: TemplatePart, track: string, from = 0): KivoClip =>
  newClip(kind, track, from + start, length, {
    ...extra,
    transform: { ...createTransform(), ...extra.transform },
  });
