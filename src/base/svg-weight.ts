/** Copies that a browser draws in some seconds; a few lines of markup can ask for millions. */
const mostElements = 400_000;

interface Part {
  readonly children: Part[];
  /** What a <use> copies, by id */
  readonly copies: string;
}

const tag =
  /<!--[\s\S]*?(?:-->|$)|<!\[CDATA\[[\s\S]*?(?:\]\]>|$)|<(\/?)([a-z][^\s/>]*)((?:"[^"]*"|'[^']*'|[^>"'])*)>/gi;
const link = /\s(?:xlink:)?href\s*=\s*(?:"\s*#([^"]*)"|'\s*#([^']*)')/i;
const identity = /\sid\s*=\s*(?:"([^"]*)"|'([^']*)')/i;

/** Whether the drawing, with all copies that it makes of its own parts, would hold the window for longer than anybody waits. */
export function isEndlessSvg(markup: string): boolean {
  if (!/<(?:\w+:)?use[\s/>]/i.test(markup)) return false;
  const root: Part = { children: [], copies: "" };
  const named = new Map<string, Part>();
  const open = [root];
  for (const [, end, name, attributes = ""] of markup.matchAll(tag)) {
    if (!name) continue;
    if (end) {
      if (open.length > 1) open.pop();
      continue;
    }
    const target = /(?:^|:)use$/i.test(name) ? link.exec(attributes) : null;
    const part: Part = { children: [], copies: target?.[1] ?? target?.[2] ?? "" };
    const id = identity.exec(attributes);
    if (id) named.set(id[1] ?? id[2], part);
    open.at(-1)!.children.push(part);
    if (!attributes.endsWith("/")) open.push(part);
  }
  const counted = new Map<Part, number>();
  const count = (part: Part): number => {
    const known = counted.get(part);
    if (known !== undefined) return known;
    // A part that copies itself is drawn once: browsers leave the inner copy out.
    counted.set(part, 0);
    const copied = named.get(part.copies);
    const sum =
      part.children.reduce((total, child) => total + count(child), 1) + (copied ? count(copied) : 0);
    counted.set(part, sum);
    return sum;
  };
  return count(root) > mostElements;
}
