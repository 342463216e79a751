/**
 * The size of the interface is the `zoom` of the page's root. Pointer positions come in window pixels: divide them
 * by this before they set a `left`, `top`, `width` or `height`.
 */
export function interfaceScale(): number {
  return Number(document.documentElement?.style.zoom) || 1;
}

/** Also before the page has a root element */
export function applyInterfaceScale(scale: number): void {
  const root = document.documentElement;
  if (root) {
    root.style.zoom = scale === 1 ? "" : String(scale);
    return;
  }
  new MutationObserver((_, observer) => {
    if (!document.documentElement) return;
    observer.disconnect();
    applyInterfaceScale(scale);
  }).observe(document, { childList: true });
}
