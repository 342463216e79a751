/** What the element draws, as path data in its own space; the browser has worked out units and styles. */
export function shapePath(element: Element): string | null {
  const shape = element as SVGElement;
  const length = (name: string): number => {
    const found = (shape as unknown as Record<string, SVGAnimatedLength | undefined>)[name];
    return found?.baseVal?.value ?? 0;
  };
  switch (shape.localName) {
    case "path":
      return pathText(shape);
    case "rect": {
      const [x, y, w, h] = [length("x"), length("y"), length("width"), length("height")];
      if (w <= 0 || h <= 0) return null;
      const given = (name: string) => (shape.hasAttribute(name) && length(name) >= 0 ? length(name) : null);
      const rx = Math.min(given("rx") ?? given("ry") ?? 0, w / 2);
      const ry = Math.min(given("ry") ?? given("rx") ?? 0, h / 2);
      if (!rx || !ry) return `M${x} ${y}h${w}v${h}h${-w}z`;
      const corner = (dx: number, dy: number) => `a${rx} ${ry} 0 0 1 ${dx} ${dy}`;
      return `M${x + rx} ${y}h${w - 2 * rx}${corner(rx, ry)}v${h - 2 * ry}${corner(-rx, ry)}h${2 * rx - w}${corner(-rx, -ry)}v${2 * ry - h}${corner(rx, -ry)}z`;
    }
    case "circle":
    case "ellipse": {
      const [cx, cy] = [length("cx"), length("cy")];
      const radius = (name: string, twin: string) =>
        shape.localName === "circle"
          ? length("r")
          : length(shape.hasAttribute(name) && length(name) >= 0 ? name : twin);
      const [rx, ry] = [radius("rx", "ry"), radius("ry", "rx")];
      if (rx <= 0 || ry <= 0) return null;
      return `M${cx + rx} ${cy}A${rx} ${ry} 0 0 1 ${cx - rx} ${cy}A${rx} ${ry} 0 0 1 ${cx + rx} ${cy}z`;
    }
    case "line":
      return `M${length("x1")} ${length("y1")}L${length("x2")} ${length("y2")}`;
    case "polyline":
    case "polygon": {
      const points = [...(shape as SVGPolygonElement).points].map(({ x, y }) => `${x} ${y}`);
      return points.length < 2 ? null : `M${points.join("L")}${shape.localName === "polygon" ? "z" : ""}`;
    }
    default:
      return null;
  }
}

const styledRoots = new WeakMap<Node, boolean>();

/** Whether styles may draw paths: asking for them takes longer than all else. */
function isStyled(shape: SVGElement): boolean {
  if (shape.getAttribute("style")?.includes("path(")) return true;
  const root = shape.getRootNode() as ParentNode & Node;
  let found = styledRoots.get(root);
  if (found === undefined) {
    found = [...root.querySelectorAll("style")].some(({ textContent }) => textContent?.includes("path("));
    styledRoots.set(root, found);
  }
  return found;
}

/** A style sheet may set it, too. */
function pathText(shape: SVGElement): string | null {
  if (!isStyled(shape)) return shape.getAttribute("d");
  const styled = /^path\((?:\w+,\s*)?"([^"]+)"\)$/.exec(getComputedStyle(shape).getPropertyValue("d"))?.[1];
  return styled ?? shape.getAttribute("d");
}
