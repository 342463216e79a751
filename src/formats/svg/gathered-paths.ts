import { isPlainSheet } from "./computed-looks.ts";

/** On the one path that stands for many in the drawing that the browser gets to read */
const mark = "data-gathered";

export interface GatheredPaths {
  /** Without the data of gathered paths */
  readonly markup: string;
  /** Gives a path its attributes back: the browser reads the markup in one go, and half as fast with them. */
  complete(element: Element): void;
  /** What one path stands for: the data of neighbours that are alike in all else; null for any other element */
  gatheredAt(element: Element): readonly string[] | null;
  /** Gives back the paths in this element, for whoever needs the browser to know them, or those that it stands for. */
  restore(element: Element): readonly Element[];
  /** Paths that the markup no longer holds */
  readonly missing: number;
}

/** What is used from elsewhere has to stay as it is, and of a switch only one part shows. */
const kept = "defs|clipPath|mask|pattern|marker|symbol|switch";
const parts = new RegExp(
  `<(/?)(?:${kept})\\b(?:"[^"]*"|'[^']*'|[^>"'])*?(/?)>|<path(\\s(?:"[^"<&]*"|'[^'<&]*'|[^>"'<])*?)(?:/>|>\\s*</path>)`,
  "g",
);
const data = /\sd\s*=\s*(?:"([^"]*)"|'([^']*)')/;
const identity = /\sid\s*=\s*(?:"([^"]*)"|'([^']*)')/;

/** Attributes that mean the same when they are set one by one */
const plain = /^(?:\s*(?!xmlns)[a-zA-Z-]+="[^"&<\n\r\t]*")*\s*$/;

/**
 * Maps have tens of thousands of paths, most of them like their neighbours. The browser takes seconds for them, so it
 * gets one for each such row.
 */
export async function gatherPaths(
  markup: string,
  pause: () => Promise<void> | undefined,
): Promise<GatheredPaths> {
  const rows: string[][] = [];
  /** What those rows look like whose paths have to be completed */
  const looks: (string | null)[] = [];
  const pieces: string[] = [];
  let missing = 0;
  await pause();
  const styles = Array.from(markup.matchAll(/<style[^>]*>(?:\s*<!\[CDATA\[)?([^<]*)/g), ([, text]) => text);
  await pause();
  // Styles may draw paths, too.
  if (isPlainSheet(styles.join(" ")) && !markup.includes("path(") && !markup.includes(mark)) {
    const referred = new Set<string | undefined>();
    for (const [, id] of markup.matchAll(/#([^"')\s;]+)/g)) {
      await pause();
      referred.add(id);
    }
    let [end, depth, look] = [0, 0, ""];
    for (const part of markup.matchAll(parts)) {
      await pause();
      const [whole, closing, selfClosing, attributes] = part;
      if (attributes === undefined) {
        if (!selfClosing) depth += closing ? -1 : 1;
        continue;
      }
      const found = data.exec(attributes);
      const text = found?.[1] ?? found?.[2];
      const id = identity.exec(attributes);
      if (!text || text.includes(":") || depth > 0 || (id && referred.has(id[1] ?? id[2]))) continue;
      const own = attributes.replace(data, "").replace(identity, "").trim();
      const between = markup.slice(end, part.index);
      end = part.index + whole.length;
      if (rows.length && own === look && !between.trim()) {
        rows.at(-1)!.push(text);
        missing++;
        continue;
      }
      const isPlain = plain.test(own);
      pieces.push(between, `<path ${isPlain ? "" : own} ${mark}="${rows.length}"/>`);
      rows.push([text]);
      looks.push(isPlain ? own : null);
      look = own;
    }
    pieces.push(markup.slice(end));
  }
  const gatheredAt = (element: Element) => rows[Number(element.getAttribute(mark) ?? -1)] ?? null;
  return {
    markup: rows.length ? pieces.join("") : markup,
    missing,
    complete(element) {
      const look = looks[Number(element.getAttribute(mark) ?? -1)];
      for (const [, name, value] of look?.matchAll(/([a-zA-Z-]+)="([^"]*)"/g) ?? [])
        element.setAttribute(name!, value!);
    },
    gatheredAt,
    restore(element) {
      const restored = [element, ...element.querySelectorAll(`[${mark}]`)].map((one) => {
        const row = gatheredAt(one);
        if (!row) return [one];
        one.removeAttribute(mark);
        const paths = row.map((text) => {
          const path = one.cloneNode() as Element;
          path.setAttribute("d", text);
          return path;
        });
        one.replaceWith(...paths);
        return paths;
      });
      return restored[0]!;
    },
  };
}
