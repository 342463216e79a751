const namespace = "http://www.w3.org/2000/svg";

/** On references that stay: their copies take on paints that only the browser can lay over all of them at once. */
const keptMark = "data-kept";

/** A copy of a part stands where it is used, so that it can be changed by itself. Cycles end after six rounds. */
export function expandUses(root: SVGSVGElement): void {
  const open = `use:not([${keptMark}])`;
  for (let round = 0; round < 6; round++) {
    const uses = [...root.querySelectorAll<SVGUseElement>(open)];
    if (!uses.length) return;
    for (const use of uses) expandUse(root, use);
  }
  for (const use of root.querySelectorAll(open)) use.remove();
}

const cutting = /^(?:path|rect|circle|ellipse|line|polyline|polygon|text)$/;

function expandUse(root: SVGSVGElement, use: SVGUseElement): void {
  const id = (use.getAttribute("href") ?? use.getAttribute("xlink:href") ?? "").slice(1);
  const target = id ? root.querySelector(`#${CSS.escape(id)}`) : null;
  if (!target || target.contains(use)) {
    use.remove();
    return;
  }
  let copy = target.cloneNode(true) as Element;
  copy.removeAttribute("id");
  if (!givePaints(copy, getComputedStyle(use))) {
    use.setAttribute(keptMark, "");
    return;
  }
  const [x, y] = [use.x.baseVal.value, use.y.baseVal.value];
  const move = `${use.getAttribute("transform") ?? ""} translate(${x} ${y})`;
  const own = [...use.attributes].filter(
    ({ name }) => !/^(?:xlink:)?href$|^(?:x|y|width|height|transform)$/.test(name),
  );
  if (use.parentElement?.localName === "clipPath") {
    // Only shapes cut, groups never do.
    copy.setAttribute("transform", `${move} ${copy.getAttribute("transform") ?? ""}`);
    for (const { name, value } of own) if (!copy.hasAttribute(name)) copy.setAttribute(name, value);
    use.replaceWith(...(cutting.test(target.localName) ? [copy] : []));
    return;
  }
  const group = document.createElementNS(namespace, "g");
  for (const { name, value } of own) group.setAttribute(name, value);
  group.setAttribute("transform", move);
  if (target.localName === "symbol") {
    const inner = document.createElementNS(namespace, "svg");
    for (const { name, value } of target.attributes) if (name !== "id") inner.setAttribute(name, value);
    inner.setAttribute("width", use.getAttribute("width") ?? "100%");
    inner.setAttribute("height", use.getAttribute("height") ?? "100%");
    inner.append(...copy.childNodes);
    copy = inner;
  } else if (target.localName === "svg")
    for (const side of ["width", "height"])
      if (use.hasAttribute(side)) copy.setAttribute(side, use.getAttribute(side)!);
  group.append(copy);
  use.replaceWith(group);
}

/** Parts may ask for the paints of whatever uses them. False where these are gradients or patterns over the whole copy. */
export function givePaints(copy: Element, { fill, stroke }: { fill: string; stroke: string }): boolean {
  const asking = "[fill^='context-'], [stroke^='context-'], [style*='context-']";
  const parts = [...copy.querySelectorAll(asking), ...(copy.matches(asking) ? [copy] : [])];
  if (!parts.length) return true;
  if (/^url/.test(fill) || /^url/.test(stroke)) return false;
  const given = (text: string) => text.replace(/context-fill/g, fill).replace(/context-stroke/g, stroke);
  for (const part of parts)
    for (const name of ["fill", "stroke", "style"]) {
      const text = part.getAttribute(name);
      // Markers ask the line that they stand on.
      if (text?.includes("context-") && !part.closest("marker")) part.setAttribute(name, given(text));
    }
  return true;
}
