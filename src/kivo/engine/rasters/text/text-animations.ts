import { clamp } from "../../../../base/maths.ts";
import { applyEase } from "../../../model/evaluation/easing.ts";
import type { TextContent } from "../../../model/records/contents.ts";
import { unitHash } from "../unit-hash.ts";

interface TextAnimation {
  readonly id: string;
  readonly name: string;
}

export const textAnimationsIn: readonly TextAnimation[] = [
  { id: "none", name: "None" },
  { id: "fade", name: "Fade" },
  { id: "typewriter", name: "Typewriter" },
  { id: "slideUp", name: "Slide up" },
  { id: "reveal", name: "Mask reveal" },
  { id: "wordPop", name: "Word pop" },
  { id: "letterRise", name: "Letters rise" },
  { id: "blurIn", name: "Blur in" },
  { id: "scramble", name: "Decode" },
  { id: "trackIn", name: "Tracking in" },
  { id: "bounce", name: "Bounce" },
  { id: "drop", name: "Drop in" },
  { id: "glitch", name: "Glitch" },
  { id: "highlight", name: "Highlighter" },
  { id: "punch", name: "Punch" },
  { id: "wave", name: "Wave (loops)" },
];

export const textAnimationsOut: readonly TextAnimation[] = [
  { id: "none", name: "None" },
  { id: "fade", name: "Fade" },
  { id: "typeBack", name: "Backspace" },
  { id: "slideDown", name: "Slide down" },
  { id: "blurOut", name: "Blur out" },
  { id: "letterFall", name: "Letters fall" },
  { id: "scaleOut", name: "Shrink" },
  { id: "scramble", name: "Encode" },
];

/** A clip's text at one moment */
export interface TextMoment {
  readonly content: TextContent;
  /** Counted from the clip's first */
  readonly frame: number;
  readonly fps: number;
  /** How far it has come in, and gone out: 0..1 */
  readonly into: number;
  readonly out: number;
}

const unit = (value: number): number => clamp(value, 0, 1);

/** "Wave" has no way in: it moves all the time. A way of no length was gone before a cut. */
export const comesIn = ({ animIn, animInLen }: TextContent): boolean =>
  animIn !== "none" && animIn !== "wave" && animInLen > 0;

export function textMoment(content: TextContent, frame: number, length: number, fps: number): TextMoment {
  const { animInLen, animOut, animOutLen } = content;
  return {
    content,
    frame,
    fps,
    into: comesIn(content) ? unit(frame / Math.max(1, animInLen)) : 1,
    out: animOut === "none" ? 0 : unit((frame - (length - animOutLen)) / Math.max(1, animOutLen)),
  };
}

/** Blinks with this many seconds between */
const blink = 0.45;

const caretPhase = ({ frame, fps }: TextMoment): number => Math.floor(frame / (fps * blink));

/** Stays the same for as long as the text looks the same. */
export function momentKey(moment: TextMoment): string | number {
  const { content, frame, into, out } = moment;
  if (content.animIn === "wave" || into < 1 || out > 0) return frame;
  return content.animIn === "typewriter" ? `caret ${caretPhase(moment) % 2}` : "still";
}

/** How one letter stands out from its place; lengths in project pixels */
export interface LetterState {
  x: number;
  y: number;
  scale: number;
  opacity: number;
  blur: number;
  /** Radians */
  turn: number;
  /** Which of `scrambleSigns` is shown in place of the letter */
  sign: number | null;
}

/** Where a letter stands in its text */
export interface LetterPlace {
  /** In reading order, of `count` */
  readonly index: number;
  readonly count: number;
  readonly word: number;
  /** Project pixels, as the next ones */
  readonly wordWidth: number;
  /** From the middle of its word, and of the whole text */
  readonly inWord: number;
  readonly inText: readonly [x: number, y: number];
  /** From the middle of its line, in letters */
  readonly inLine: number;
}

export const scrambleSigns: readonly string[] = Array.from(
  "!<>-_\\/[]{}—=+*^?#$%&@ABCDEFGHJKLMNPQRSTUVWXYZ0123456789",
);

const randomSign = (seed: number): number => Math.floor(unitHash(seed) * scrambleSigns.length);

/** Grows a letter with what stands around the same middle: each by itself, they would run into each other. */
function grow(state: LetterState, by: number, [x, y]: readonly [x: number, y: number]): void {
  state.scale *= by;
  state.x = (x + state.x) * by - x;
  state.y = (y + state.y) * by - y;
}

/** Blur of letters that are far from sharp */
const mostBlur = 18;

interface TextExtent {
  /** Of the font */
  readonly size: number;
  readonly width: number;
  readonly height: number;
  /** In the longest line */
  readonly letters: number;
}

/** What an animation does to a letter, and how far that takes it from its place */
interface LetterMove {
  move(state: LetterState, moment: TextMoment, letter: LetterPlace): void;
  /** Project pixels */
  reach?: (text: TextExtent) => readonly [across: number, down: number];
  /** Project pixels on all sides */
  blur?: number;
}

/** Later letters start later, and all have arrived in the end. */
const staggered = (progress: number, { index, count }: LetterPlace, strength: number): number =>
  unit(progress * (1 + strength) - (index / Math.max(1, count)) * strength);

const waysIn: { readonly [id: string]: LetterMove } = {
  fade: {
    move(state, { into }) {
      state.opacity = applyEase("smooth", into);
    },
  },
  slideUp: {
    reach: ({ size }) => [0, 0.6 * size],
    move(state, { content, into }) {
      const there = applyEase("out", into);
      state.y = (1 - there) * 0.6 * content.size;
      state.opacity = there;
    },
  },
  wordPop: {
    reach: ({ size }) => [0.1 * size, 0.1 * size],
    move(state, { content, into }, { word, inWord, wordWidth }) {
      const own = unit(into * (1 + 0.35 * word) - 0.35 * word);
      const scale = applyEase("back", own);
      // Long words overshoot less, or they would close the gap between them.
      const over = Math.max(0, scale - 1) * Math.max(0, 1 - (0.8 * content.size) / wordWidth);
      grow(state, scale - over, [inWord, 0]);
      state.opacity = unit(3 * own);
    },
  },
  letterRise: {
    reach: ({ size }) => [0, 0.8 * size],
    move(state, { content, into }, letter) {
      const there = applyEase("out", staggered(into, letter, 1.6));
      state.y = (1 - there) * 0.8 * content.size;
      state.opacity = there;
    },
  },
  blurIn: {
    blur: mostBlur,
    move(state, { into }, letter) {
      const own = staggered(into, letter, 0.8);
      state.blur = (1 - applyEase("out", own)) * mostBlur;
      state.opacity = applyEase("smooth", own);
    },
  },
  scramble: {
    move(state, { frame, into }, letter) {
      const own = staggered(into, letter, 1.5);
      if (own < 1) state.sign = randomSign(31 * letter.index + Math.floor(frame / 2));
      state.opacity = unit(3 * own);
    },
  },
  trackIn: {
    reach: ({ size, letters }) => [0.09 * letters * size, 0],
    move(state, { content, into }, { inLine }) {
      const there = applyEase("out", into);
      state.x = inLine * 0.18 * content.size * (1 - there);
      state.opacity = there;
    },
  },
  bounce: {
    reach: ({ size }) => [0, 1.2 * size],
    move(state, { content, into }, letter) {
      const own = staggered(into, letter, 1.2);
      state.y = -(1 - applyEase("bounce", own)) * 1.2 * content.size;
      state.opacity = unit(4 * own);
    },
  },
  drop: {
    reach: ({ size }) => [0.2 * size, 2.2 * size],
    move(state, { content, into }, letter) {
      const own = staggered(into, letter, 1.4);
      state.y = -(1 - applyEase("out", own)) * 2 * content.size;
      state.turn = (1 - own) * (unitHash(letter.index) - 0.5) * 0.8;
      state.opacity = unit(2 * own);
    },
  },
  glitch: {
    reach: ({ size }) => [0.15 * size, 0],
    move(state, { content, frame, into }, { index }) {
      if (into >= 1) return;
      state.x = (unitHash(index + Math.floor(frame)) - 0.5) * 0.3 * content.size * (1 - into);
      state.opacity = unitHash(7 * index + Math.floor(frame / 2)) < into + 0.2 ? 1 : 0;
    },
  },
  punch: {
    reach: ({ width, height }) => [0.14 * width, 0.14 * height],
    move(state, { into }, { inText }) {
      grow(state, 0.3 + 0.7 * applyEase("elastic", into), inText);
      state.opacity = unit(4 * into);
    },
  },
  wave: {
    reach: ({ size }) => [0, 0.12 * size],
    move(state, { content, frame, fps }, { index }) {
      state.y = Math.sin((frame / fps) * 5 + 0.45 * index) * 0.12 * content.size;
    },
  },
};

const waysOut: { readonly [id: string]: LetterMove } = {
  fade: {
    move(state, { out }) {
      state.opacity *= 1 - applyEase("smooth", out);
    },
  },
  slideDown: {
    reach: ({ size }) => [0, 0.6 * size],
    move(state, { content, out }) {
      state.y += applyEase("in", out) * 0.6 * content.size;
      state.opacity *= 1 - out;
    },
  },
  blurOut: {
    blur: mostBlur,
    move(state, { out }) {
      state.blur += applyEase("in", out) * mostBlur;
      state.opacity *= 1 - out;
    },
  },
  letterFall: {
    reach: ({ size }) => [0.2 * size, 2.2 * size],
    move(state, { content, out }, letter) {
      const own = unit(out * 1.8 - (letter.index / Math.max(1, letter.count)) * 0.8);
      state.y += applyEase("in", own) * 2 * content.size;
      state.turn += own * (unitHash(3 * letter.index) - 0.5);
      state.opacity *= 1 - own;
    },
  },
  scaleOut: {
    move(state, { out }, { inText }) {
      grow(state, 1 - applyEase("in", out), inText);
    },
  },
  scramble: {
    move(state, { frame, out }, letter) {
      const own = unit(out * 1.5 - (letter.index / Math.max(1, letter.count)) * 0.5);
      if (own > 0) state.sign = randomSign(17 * letter.index + Math.floor(frame / 2));
      state.opacity *= 1 - unit(1.4 * own - 0.4);
    },
  },
};

const waysOf = ({ animIn, animOut }: TextContent): (LetterMove | undefined)[] => [
  Object.hasOwn(waysIn, animIn) ? waysIn[animIn] : undefined,
  Object.hasOwn(waysOut, animOut) ? waysOut[animOut] : undefined,
];

export function letterAt(moment: TextMoment, letter: LetterPlace): LetterState {
  const state: LetterState = { x: 0, y: 0, scale: 1, opacity: 1, blur: 0, turn: 0, sign: null };
  for (const way of waysOf(moment.content)) way?.move(state, moment, letter);
  return state;
}

/** How far letters go from their places over the whole clip, in project pixels */
export function animationReach(
  content: TextContent,
  length: number,
  text: TextExtent,
): [across: number, down: number] {
  const [into, out] = waysOf(content).map((way) => {
    const [across, down] = way?.reach?.(text) ?? [0, 0];
    // To the eye a blur ends at three times its radius.
    const soft = 3 * (way?.blur ?? 0);
    return [across + soft, down + soft] as const;
  });
  // In a short clip letters go while they still arrive.
  const both = length < content.animInLen + content.animOutLen;
  const join = (one: number, other: number) => (both ? one + other : Math.max(one, other));
  return [join(into[0], out[0]), join(into[1], out[1])];
}

/** How many letters are typed */
export function typedCount({ content, into, out }: TextMoment, count: number): number {
  const typed = content.animIn === "typewriter" ? Math.floor(count * into) : count;
  const left = content.animOut === "typeBack" ? Math.ceil(count * (1 - out)) : count;
  return Math.min(typed, left);
}

export function hasCaret(moment: TextMoment): boolean {
  const { content, into, out } = moment;
  const types = content.animIn === "typewriter";
  if (types && into < 1) return true;
  if (out > 0) return content.animOut === "typeBack";
  return types && caretPhase(moment) % 2 === 0;
}

/** How much of the plate is there */
export const plateGrowth = ({ content, into, out }: TextMoment): number =>
  content.animIn === "none" ? 1 : applyEase("out", into) * (1 - applyEase("in", out));
