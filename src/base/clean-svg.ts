import { isUnsafeAttribute, isUnsafeElement } from "./svg-safety.ts";
import { isEndlessSvg } from "./svg-weight.ts";

/**
 * The markup without anything that could run or fetch. Every SVG passes here before it becomes a picture of a
 * design; what comes out always passes the check of project files.
 */
export const cleanSvg = (markup: string): string =>
  new XMLSerializer().serializeToString(cleanDrawing(markup));

function cleanDrawing(markup: string): Element {
  const steps = cleaning(markup);
  for (;;) {
    const { done, value } = steps.next();
    if (done) return value;
  }
}

/**
 * The same step by step, for whoever goes on with its elements: a map has tens of thousands. `complete` adds to an element
 * what the markup lacks, before it is looked at.
 */
export function* cleaning(markup: string, complete?: (element: Element) => void): Generator<void, Element> {
  if (isEndlessSvg(markup)) throw new Error("That SVG repeats its parts more often than can be drawn.");
  const root = parse(markup);
  yield;
  for (const element of [root, ...root.querySelectorAll("*")]) {
    complete?.(element);
    if (isUnsafeElement(element.localName)) element.remove();
    // Asking for the names alone is many times as fast as going through the attributes.
    else
      for (const name of element.getAttributeNames())
        if (isUnsafeAttribute(name, element.getAttribute(name) ?? "")) element.removeAttribute(name);
    yield;
  }
  giveSize(root);
  return root;
}

function parse(markup: string): Element {
  const root = new DOMParser().parseFromString(markup, "image/svg+xml").documentElement;
  if (root.localName !== "svg" || root.querySelector("parsererror"))
    throw new Error("This SVG couldn't be read — it may be damaged.");
  return root;
}

/** Without a size of its own a drawing would come out 150 pixels high, whatever it was drawn for. */
function giveSize(root: Element): void {
  const [, , width, height] = (root.getAttribute("viewBox") ?? "")
    .trim()
    .split(/[\s,]+/)
    .map(Number);
  if (!(width > 0 && height > 0)) return;
  const isLength = (name: string) => /^\s*[\d.]+(?!.*%)/.test(root.getAttribute(name) ?? "");
  if (isLength("width") || isLength("height")) return;
  root.setAttribute("width", String(width));
  root.setAttribute("height", String(height));
}

/** Markup names its encoding by its first two bytes or in its first line, else it is UTF-8. */
export function markupDecoder(bytes: Uint8Array): TextDecoder {
  const [first, second] = bytes;
  if (first === 0xff && second === 0xfe) return new TextDecoder("utf-16le");
  if (first === 0xfe && second === 0xff) return new TextDecoder("utf-16be");
  const start = new TextDecoder("latin1").decode(bytes.subarray(0, 200));
  const named = /^<\?xml[^>]*\sencoding\s*=\s*["']([\w.:-]+)/.exec(start)?.[1];
  // A line that can be read like this is in no wide encoding, whatever it says.
  if (named && !/^(?:utf|ucs|iso-10646)/i.test(named))
    try {
      return new TextDecoder(named);
    } catch {
      // Unknown names are most often mistakes.
    }
  return new TextDecoder();
}

export const decodeMarkup = (bytes: Uint8Array): string => markupDecoder(bytes).decode(bytes);
