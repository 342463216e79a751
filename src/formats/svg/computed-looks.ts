/** What the browser has worked out of all styles for an element */
export type ComputedLook = Readonly<Pick<CSSStyleDeclaration, (typeof wanted)[number]>>;

const wanted = [
  "display",
  "visibility",
  "opacity",
  "mixBlendMode",
  "isolation",
  "filter",
  "mask",
  "markerStart",
  "markerMid",
  "markerEnd",
  "clipPath",
  "fill",
  "fillOpacity",
  "fillRule",
  "stroke",
  "strokeOpacity",
  "strokeWidth",
  "strokeDasharray",
  "strokeDashoffset",
  "strokeLinecap",
  "strokeLinejoin",
  "strokeMiterlimit",
  "vectorEffect",
  "paintOrder",
] as const;

/** Attributes that never change how others of the same parent look */
const own = new Set("id d points x y width height cx cy r rx ry x1 y1 x2 y2 transform".split(" "));

/** Whether styles go by classes and names alone, so that neighbours with the same attributes look the same */
export const isPlainSheet = (styles: string): boolean => !/[#:+~[@]/.test(styles.replace(/\{[^}]*\}/g, ""));

/**
 * Asks the browser once for all neighbours with the same attributes: a map has tens of thousands of them. With any
 * other sheet each is asked for.
 */
export function computedLooks(root: SVGSVGElement): (element: Element) => ComputedLook {
  const isShared = isPlainSheet(
    [...root.querySelectorAll("style")].map(({ textContent }) => textContent).join(" "),
  );
  const known = new WeakMap<Element, Map<string, ComputedLook>>();
  return (element) => {
    const parent = element.parentElement;
    if (!isShared || !parent) return lookOf(element);
    let siblings = known.get(parent);
    if (!siblings) known.set(parent, (siblings = new Map()));
    let key = element.localName;
    for (const name of element.getAttributeNames())
      if (!own.has(name)) key += `\n${name}=${element.getAttribute(name)}`;
    let look = siblings.get(key);
    if (!look) siblings.set(key, (look = lookOf(element)));
    return look;
  };
}

function lookOf(element: Element): ComputedLook {
  const style = getComputedStyle(element);
  return Object.fromEntries(wanted.map((name) => [name, style[name]])) as ComputedLook;
}
