/** What an SVG picture may not hold. The cleaner and the check of project files share these two questions. */
const unsafeElements = new Set(["script", "foreignobject", "iframe", "object", "embed"]);

const localName = (name: string): string => name.slice(name.indexOf(":") + 1).toLowerCase();

export const isUnsafeElement = (name: string): boolean => unsafeElements.has(localName(name));

export function isUnsafeAttribute(name: string, value: string): boolean {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: addresses are read without white space and controls
  const address = value.replace(/[\u0000-\u0020]/g, "").toLowerCase();
  return (
    localName(name).startsWith("on") ||
    address.includes("javascript:") ||
    (/(?:href|src)$/i.test(name) && /^(?:https?:|\/\/)/.test(address))
  );
}

const markup =
  /<!--[\s\S]*?(?:-->|$)|<!\[CDATA\[[\s\S]*?(?:\]\]>|$)|<!(?:"[^"]*"|'[^']*'|\[[\s\S]*?\]\s*(?=>)|[^>"'[])*|<\?[\s\S]*?(?:\?>|$)|<\s*(?<element>[^\s/>!?]+)(?<attributes>(?:"[^"]*"|'[^']*'|[^>"'])*)/g;
const attribute =
  /(?<name>[^\s=/>"']+)\s*(?:=\s*(?:"(?<double>[^"]*)"|'(?<single>[^']*)'|(?<bare>[^\s"'>]+)))?/g;

/** Judges markup without a page around it, so that workers can. */
export function isSafeSvg(text: string): boolean {
  for (const { 0: whole, groups } of text.matchAll(markup)) {
    if (!groups?.element) {
      // An entity could hide any of them.
      if (/^<!(?!--|\[CDATA).*<!ENTITY/is.test(whole)) return false;
      continue;
    }
    if (isUnsafeElement(groups.element)) return false;
    for (const { groups: found } of (groups.attributes ?? "").matchAll(attribute)) {
      const value = found!.double ?? found!.single ?? found!.bare ?? "";
      if (isUnsafeAttribute(found!.name, decodeEntities(value))) return false;
    }
  }
  return true;
}

const namedEntities: Readonly<Record<string, string>> = { amp: "&", lt: "<", gt: ">", quot: '"', apos: "'" };

function decodeEntities(text: string): string {
  return text.replace(/&(?:#x([0-9a-f]+)|#(\d+)|(\w+));/gi, (whole, hex, decimal, name) => {
    if (name) return namedEntities[name] ?? whole;
    const code = hex ? Number.parseInt(hex, 16) : Number(decimal);
    return code <= 0x10ffff ? String.fromCodePoint(code) : "";
  });
}
